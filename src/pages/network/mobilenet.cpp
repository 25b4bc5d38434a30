/*
 * Edits the dial-up settings of one network type at a time. fill() lists the types, puts the
 * settings in use into the draft's entry of their type, and calls showNetwork(), which ties the
 * fields to the entry of the type chosen. Choosing another type calls it again. On saving, check()
 * copies the chosen entry into the settings in use.
 */
#include "pages/network/mobilenet.h"

#include "pages/network/adapterstate.h"

#include <QRegularExpressionValidator>

// The type is an index into the table: 5 gives "TD-LTE". Both 0 and a type outside the table give
// an empty name.
static QString typeName(int type)
{
    constexpr const char* names[] = {"", "WCDMA", "CDMA2000", "TD-SCDMA", "WiMAX", "TD-LTE", "FDD-LTE"};
    const auto* name = elementAt(names, type);
    return name ? *name : "";
}

// Null if the type isn't listed, or if the box is empty and so has no valid current data.
static CJTMobileNet* findListed(CJTMobileNetCfg& mobile, const QVariant& type)
{
    return type.isValid() ? findBy(mobile.networks, &CJTMobileNet::netType, type.toInt()) : nullptr;
}

MobileNetCfg::MobileNetCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetMobileNetCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.PushButton_Save, ui_.PushButton_Refresh);
    for (LineEditByLimit* edit : {ui_.LineEdit_AP, ui_.LineEdit_Number, ui_.LineEdit_UserName, ui_.LineEdit_Password})
        edit->setCharLength(15);
    // Digits, *, # and + may be entered, and the field may stay empty.
    ui_.LineEdit_Number->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9*#+]*"), this));
    for (LineEditByLimit* edit : {ui_.LineEdit_Number, ui_.LineEdit_Password})
        edit->setAttribute(Qt::WA_InputMethodEnabled, false);

    fields.bind(ui_.CheckBox_Enable, &CJTMobileNetCfg::mobileEnable);
    networkFields_.bind(ui_.LineEdit_AP, &CJTMobileNet::apn);
    networkFields_.bind(ui_.LineEdit_Number, &CJTMobileNet::dialNumber);
    networkFields_.bind(ui_.LineEdit_UserName, &CJTMobileNet::userName);
    networkFields_.bind(ui_.LineEdit_Password, &CJTMobileNet::password);
    networkFields_.bindAddress(ui_.MyAddrIp_IP, &CJTMobileNet::ipAddress);

    connect(ui_.ComboBox_Type, qOverload<int>(&QComboBox::currentIndexChanged), this, &MobileNetCfg::showNetwork);
}

void MobileNetCfg::fill()
{
    RecordPage::fill();
    ui_.LineEdit_AP->setReadOnly(!record().apnEditable);
    setTextKey(ui_.Label_CurState, adapterStateKey(record().netState));

    std::vector<Choice> types;
    for (const CJTMobileNet& network : record().networks)
        types.push_back({typeName(network.netType), network.netType});
    setChoices(ui_.ComboBox_Type, types);
    // Selecting a type would call showNetwork() before the draft has the settings in use. It's
    // called once at the end instead.
    const QSignalBlocker quiet(ui_.ComboBox_Type);
    if (record().current)
        setWidgetValue(ui_.ComboBox_Type, record().current->netType);
    else
        ui_.ComboBox_Type->setCurrentIndex(0);
    // The settings in use count more than those listed for their type.
    CJTMobileNet* listed = findListed(draft(), ui_.ComboBox_Type->currentData());
    if (listed && record().current)
        *listed = *record().current;
    showNetwork();
}

void MobileNetCfg::showNetwork()
{
    networkFields_.showPart(draft(), [type = ui_.ComboBox_Type->currentData()](CJTMobileNetCfg& mobile) {
        // The settings in use may be of a type that isn't listed.
        CJTMobileNet* listed = findListed(mobile, type);
        // Null only if the type isn't listed and no settings are in use either.
        return listed || !mobile.current ? listed : &*mobile.current;
    });
}

// What is shown becomes the settings in use.
bool MobileNetCfg::check(CJTMobileNetCfg& edited)
{
    if (edited.networks.empty()) {
        noteError("K0645_SaveFailed");
        return false;
    }
    // If the type isn't listed, the fields were tied to the settings in use themselves, so there
    // is nothing to copy.
    if (const CJTMobileNet* listed = findListed(edited, ui_.ComboBox_Type->currentData()))
        edited.current = *listed;
    return true;
}
