#include "pages/network/snmpuser.h"

#include "page/texts.h"

#include <QRegularExpressionValidator>

static const std::vector<Choice> levels = {{"auth,no", SnmpUser::Authentication},
                                           {"auth,priv", SnmpUser::AuthenticationAndPrivacy},
                                           {"no", SnmpUser::NoSecurity}};

SnmpUserBox::SnmpUserBox(QWidget* parent)
    : QWidget(parent)
{
    ui_.setupUi(this);
    setChoices(ui_.cb_safegrade, levels);
    ui_.cb_safegrade->setCurrentIndex(0);
    for (LineEditByLimit* edit : {ui_.lineEdit_readsafename, ui_.lineEdit_authpass, ui_.lineEdit_encryptpass})
        edit->setCharLength(31);
    const auto* noHanCharacters =
        new QRegularExpressionValidator(QRegularExpression("[^\\x{4E00}-\\x{9FA5}]*"), this);
    ui_.lineEdit_authpass->setValidator(noHanCharacters);
    ui_.lineEdit_encryptpass->setValidator(noHanCharacters);
    connect(ui_.cb_safegrade, qOverload<int>(&QComboBox::currentIndexChanged), this, &SnmpUserBox::updateEnabled);
}

void SnmpUserBox::bind(Bindings<CJTSNMPCfg>& fields, SnmpUser CJTSNMPCfg::*user)
{
    const auto of = [user](auto member) { return [=](auto& snmp) -> auto& { return snmp.*user.*member; }; };
    fields.bind(ui_.lineEdit_readsafename, of(&SnmpUser::name));
    fields.bind(ui_.cb_safegrade, of(&SnmpUser::level));
    fields.bind(ui_.lineEdit_authpass, of(&SnmpUser::authPassword));
    fields.bind(ui_.lineEdit_encryptpass, of(&SnmpUser::privPassword));

    // Any number but 0 means the second algorithm.
    const auto bindAlgorithm = [&](QRadioButton* first, QRadioButton* second, int SnmpUser::*algorithm) {
        for (const int number : {0, 1}) {
            fields.bindValue(number ? second : first,
                             [=](const CJTSNMPCfg& snmp) { return bool(snmp.*user.*algorithm) == bool(number); },
                             [=](CJTSNMPCfg& snmp, const QVariant& chosen) {
                                 if (chosen.toBool())
                                     snmp.*user.*algorithm = number;
                             });
        }
    };
    bindAlgorithm(ui_.rbtn_md5, ui_.rbtn_sha, &SnmpUser::authAlgorithm);
    bindAlgorithm(ui_.rbtn_des, ui_.rbtn_aes, &SnmpUser::privAlgorithm);
}

void SnmpUserBox::useNamesOfWriteUser()
{
    const std::pair<QWidget*, const char*> names[] = {
        {ui_.label_readsafename, "label_writesafename"}, {ui_.lineEdit_readsafename, "lineEdit_writesafename"},
        {ui_.label_safegrade, "label_safelevel"},        {ui_.cb_safegrade, "cb_safelevel"},
        {ui_.label_authalg, "label_authalg2"},           {ui_.groupBox_4, "groupBox_6"},
        {ui_.rbtn_md5, "rbtn_md5_1"},                    {ui_.rbtn_sha, "rbtn_sha_1"},
        {ui_.label_authpass, "label_pass"},              {ui_.lineEdit_authpass, "lineEdit_pass"},
        {ui_.label_encryptalg, "label_encryptalg2"},     {ui_.groupBox_5, "groupBox_7"},
        {ui_.rbtn_des, "rbtn_des_1"},                    {ui_.rbtn_aes, "rbtn_aes_1"},
        {ui_.label_encryptpass, "label_pass2"},          {ui_.lineEdit_encryptpass, "lineEdit_pass2"},
    };
    for (const auto& [widget, name] : names)
        widget->setObjectName(name);
    setTextKey(ui_.label_readsafename, "K6633_WriteSecurityName");
}

void SnmpUserBox::setUsed(bool on)
{
    used_ = on;
    updateEnabled();
}

void SnmpUserBox::updateEnabled()
{
    const QVariant level = ui_.cb_safegrade->currentData();
    enableAll({ui_.lineEdit_readsafename, ui_.cb_safegrade}, used_);
    enableAll({ui_.groupBox_4, ui_.lineEdit_authpass}, used_ && level.toInt() >= SnmpUser::Authentication);
    enableAll({ui_.groupBox_5, ui_.lineEdit_encryptpass}, used_ && level.toInt() == SnmpUser::AuthenticationAndPrivacy);
}
