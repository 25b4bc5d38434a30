/*
 * Edits the SNMP versions, communities, trap target and the two users of version 3. The version
 * boxes are bits of one mask, and updateEnabled() enables the fields that the ticked versions use.
 * Before saving, check() puts back the record's values for parts that are switched off, then tests
 * the length of the passwords still in use.
 */
#include "pages/network/snmp.h"

namespace {

// Bits 0 and 1 of the mask are versions 1 and 2, bit 2 is version 3, in the order of the boxes in
// the constructor.
constexpr quint32 Version1or2 = 0b011;
constexpr quint32 Version3 = 0b100;

// Takes back what was edited and then switched off.
void keepUnused(SnmpUser& user, const SnmpUser& before)
{
    // Without security the second condition holds too, so all four values are restored. With
    // authentication alone only the privacy pair is.
    if (user.level == SnmpUser::NoSecurity) {
        user.authAlgorithm = before.authAlgorithm;
        user.authPassword = before.authPassword;
    }
    if (user.level != SnmpUser::AuthenticationAndPrivacy) {
        user.privAlgorithm = before.privAlgorithm;
        user.privPassword = before.privPassword;
    }
}

// A level that we don't know has no fields to mend a password in.
QStringList usedPasswords(const SnmpUser& user)
{
    // Lists just the passwords that the level uses, so that a hidden or disabled one can't block
    // saving.
    switch (user.level) {
    case SnmpUser::Authentication:
        return {user.authPassword};
    case SnmpUser::AuthenticationAndPrivacy:
        return {user.authPassword, user.privPassword};
    }
    return {};
}

}

snmpCfg::snmpCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetSNMPCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    ui_.writeUser->useNamesOfWriteUser();
    for (LineEditByLimit* port : {ui_.lineEdit_trapport, ui_.lineEdit_port})
        port->setRange(1, 65535);
    for (LineEditByLimit* name : {ui_.lineEdit_readcomname, ui_.lineEdit_writecomname, ui_.lineEdit_trapname})
        name->setCharLength(31);
    enableWhenRead({ui_.groupBox, ui_.groupBox_2, ui_.groupBox_3, ui_.btn_save});

    // The position in this array is the bit in the mask: versions 1 and 3 ticked give 0b101.
    QCheckBox* const versions[] = {ui_.cb_startsnmpv1, ui_.cb_startsnmpv2, ui_.cb_startsnmpv3};
    for (int bit = 0; bit < 3; ++bit) {
        fields.bindValue(versions[bit], [bit](const CJTSNMPCfg& snmp) { return testBit(snmp.versionMask, bit); },
                         [bit](CJTSNMPCfg& snmp, const QVariant& on) { setBit(snmp.versionMask, bit, on.toBool()); });
        connect(versions[bit], &QCheckBox::toggled, this, &snmpCfg::updateEnabled);
    }
    fields.bind(ui_.lineEdit_readcomname, &CJTSNMPCfg::readCommunity);
    fields.bind(ui_.lineEdit_writecomname, &CJTSNMPCfg::writeCommunity);
    fields.bindAddress(ui_.MyIpAddr_IP, &CJTSNMPCfg::trapAddress);
    fields.bind(ui_.lineEdit_trapport, &CJTSNMPCfg::trapPort);
    fields.bind(ui_.lineEdit_trapname, &CJTSNMPCfg::trapCommunity);
    ui_.readUser->bind(fields, &CJTSNMPCfg::readUser);
    ui_.writeUser->bind(fields, &CJTSNMPCfg::writeUser);
    fields.bind(ui_.lineEdit_port, &CJTSNMPCfg::snmpPort);
    updateEnabled();
}

void snmpCfg::fill()
{
    RecordPage::fill();
    // Needed even if no box has changed, as toggled doesn't come then.
    updateEnabled();
}

void snmpCfg::updateEnabled()
{
    // Versions 1 and 2 share the community and trap fields, so either is enough to enable them.
    const bool on = ui_.cb_startsnmpv1->isChecked() || ui_.cb_startsnmpv2->isChecked();
    enableAll({ui_.lineEdit_readcomname, ui_.lineEdit_writecomname, ui_.MyIpAddr_IP, ui_.lineEdit_trapport,
               ui_.lineEdit_trapname}, on);
    ui_.readUser->setUsed(ui_.cb_startsnmpv3->isChecked());
    ui_.writeUser->setUsed(ui_.cb_startsnmpv3->isChecked());
}

bool snmpCfg::check(CJTSNMPCfg& edited)
{
    if (!(edited.versionMask & Version1or2)) {
        edited.readCommunity = record().readCommunity;
        edited.writeCommunity = record().writeCommunity;
        edited.trapPort = record().trapPort;
        edited.trapCommunity = record().trapCommunity;
    }
    // With version 3 off its users go back to the record's values, and their passwords aren't
    // tested.
    if (!(edited.versionMask & Version3)) {
        edited.readUser = record().readUser;
        edited.writeUser = record().writeUser;
        return true;
    }
    // Must come before the length test, which would otherwise see edits that are being taken back.
    keepUnused(edited.readUser, record().readUser);
    keepUnused(edited.writeUser, record().writeUser);
    return passwordsAreLongEnough(edited);
}

// Tests both users, each against its own passwords from before.
bool snmpCfg::passwordsAreLongEnough(const CJTSNMPCfg& edited)
{
    for (SnmpUser CJTSNMPCfg::*user : {&CJTSNMPCfg::readUser, &CJTSNMPCfg::writeUser}) {
        // Old passwords excuse short ones only if version 3 was on already. When it's being
        // switched on, the list is empty and each password used must have 8 characters.
        const QStringList before = record().versionMask & Version3 ? usedPasswords(record().*user) : QStringList();
        for (const QString& password : usedPasswords(edited.*user)) {
            // A new password of 7 characters is refused, but one that this user had before may
            // stay.
            if (password.size() < 8 && !before.contains(password))
                return !refuse("K6637_PasswordLengthMustGreaterThan7");
        }
    }
    return true;
}
