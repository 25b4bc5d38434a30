/*
 * Edits how a channel's camera drive is reached: the type of connection, the protocol, the address
 * and the serial line settings. fill() first offers the types and protocols that the record names,
 * then lets the base class select the values, and last enables the line's fields by the type.
 * Devices with a power-off memory also show its setting, which is read apart from the record. The
 * saved line settings can be copied to other channels.
 */
#include "pages/ptz/serial.h"

#include "dialogs/copychannels.h"
#include "page/numberchoices.h"

namespace {

using Line = CJTChannelPTZCfg;

const std::vector<Choice> types = {{"K3511_Local", Line::Local},
                                   {"K6033_Network", Line::Network},
                                   {"K6655_RS485", Line::Rs485},
                                   {"K6656_Coaxial", Line::Coaxial},
                                   {"RS485_2", Line::SecondRs485}};
const std::vector<Choice> parities = {
    {"K6329_None", 0}, {"K6397_Odd", 1}, {"K6398_Even", 2}, {"K6399_Mark", 3}, {"K6400_Space", 4}};

// The rate itself is both text and value, so the record holds 9600 and not a place in this list.
std::vector<Choice> baudRates()
{
    std::vector<Choice> choices;
    for (const int rate : {1200, 2400, 4800, 9600, 19200, 38400, 57600, 115200})
        choices.push_back({QString::number(rate), rate});
    return choices;
}

}

channelPTZConfig::channelPTZConfig(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetChannelPTZCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.cb_ptztype, ui_.cb_protocol, ui_.lineEdit_address, ui_.cb_baudrate, ui_.cb_databit,
                    ui_.cb_stopbit, ui_.cb_parity, ui_.btn_save, ui_.btn_copy});
    ui_.lineEdit_address->setRange(0, 255);
    // The page only tells how the device is set.
    ui_.cb_powerlost->setEnabled(false);
    showAll({ui_.label_base, ui_.label_powerlost, ui_.label_powerlostmode, ui_.cb_powerlost},
            deviceContext().offers(CustomOption::PtzPowerOffMemory));
    setChoices(ui_.cb_baudrate, baudRates());
    setChoices(ui_.cb_databit, numberChoices({5, 8}));
    setChoices(ui_.cb_stopbit, numberChoices({1, 2}));
    setChoices(ui_.cb_parity, parities);
    selectWith(ui_.cb_channel, channelChoices());

    fields.bind(ui_.cb_ptztype, &Line::type);
    fields.bind(ui_.cb_protocol, &Line::protocol);
    fields.bind(ui_.lineEdit_address, &Line::address);
    fields.bind(ui_.cb_baudrate, &Line::baudRate);
    fields.bind(ui_.cb_databit, &Line::dataBits);
    fields.bind(ui_.cb_stopbit, &Line::stopBits);
    fields.bind(ui_.cb_parity, &Line::parity);

    // Also fires while the page is filled, but not when the index stays the same, so fill() calls
    // updateSerialLine() itself.
    connect(ui_.cb_ptztype, qOverload<int>(&QComboBox::currentIndexChanged), this, &channelPTZConfig::updateSerialLine);
    connect(ui_.btn_copy, &QPushButton::clicked, this, &channelPTZConfig::copy);
}

void channelPTZConfig::fill()
{
    // The lists must be there before the base fill selects in them.
    offerChoices();
    RecordPage::fill();
    updateSerialLine();
    if (deviceContext().offers(CustomOption::PtzPowerOffMemory))
        showPowerOffMemory();
}

void channelPTZConfig::offerChoices()
{
    // Without any type on offer the selector goes away and the copy button is shown; with types it
    // is the other way round.
    const std::vector<Choice> offeredTypes = offered(types, record().typeMask);
    setChoices(ui_.cb_ptztype, offeredTypes);
    showAll({ui_.label_type, ui_.cb_ptztype}, !offeredTypes.empty());
    ui_.btn_copy->setVisible(offeredTypes.empty());

    // The names are the device's, and no keys.
    const QSignalBlocker quiet(ui_.cb_protocol);
    ui_.cb_protocol->clear();
    // The value of an entry is its place in the device's list: count() is taken before the entry
    // is added, so the first protocol gets 0 and the third gets 2.
    for (const CJTPTZProtocol& protocol : record().protocols)
        ui_.cb_protocol->addItem(protocol.name, ui_.cb_protocol->count());
}

// A camera on the network or a coaxial cable has no serial line to set.
void channelPTZConfig::updateSerialLine()
{
    // With nothing selected, currentData() is invalid and the type becomes 0.
    const int type = ui_.cb_ptztype->currentData().toInt();
    enableAll({ui_.label_protocol, ui_.cb_protocol, ui_.label_address, ui_.lineEdit_address, ui_.label_addressrange,
               ui_.label_baudrate, ui_.cb_baudrate, ui_.label_databit, ui_.cb_databit, ui_.label_stopbit,
               ui_.cb_stopbit, ui_.label_parity, ui_.cb_parity},
              type != Line::Network && type != Line::Coaxial);
}

void channelPTZConfig::showPowerOffMemory()
{
    PtzPowerLostMemory memory;
    cgi().get(CgiItem::PowerLostMemory, channel, memory);
    std::vector<Choice> times;
    // The seconds are the value and the text adds the unit, so 30 reads "30s". The current setting
    // is then selected by its seconds.
    for (const int seconds : memory.values)
        times.push_back({QString::number(seconds) + "s", seconds});
    setChoices(ui_.cb_powerlost, times);
    setWidgetValue(ui_.cb_powerlost, memory.current);
}

bool channelPTZConfig::check(CJTChannelPTZCfg&)
{
    // An empty address matters only where the field is enabled: a network or coaxial camera is
    // saved without one.
    const bool lacksAddress = ui_.lineEdit_address->isEnabled() && ui_.lineEdit_address->text().isEmpty();
    if (lacksAddress)
        noteError("K0645_SaveFailed");
    return !lacksAddress;
}

void channelPTZConfig::copy()
{
    // The values come from record() and not from the controls. The type isn't among the copied
    // fields, so each target keeps its own.
    copySaved(*this, channel, {}, copyRecord(*this, [this](Line& target, int) {
        for (const auto field : {&Line::protocol, &Line::dataBits, &Line::stopBits, &Line::parity, &Line::baudRate,
                                 &Line::address})
            target.*field = record().*field;
    }));
}
