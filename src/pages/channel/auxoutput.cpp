#include "pages/channel/auxoutput.h"

CVBSCfg::CVBSCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetCVBSCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.groupBox, ui_.btn_save});
    ui_.lineEdit_interval->setRange(5, 120);
    ui_.widget_channel->setShowChannels(deviceContext().deviceInfo.channelCount());

    outputFields_.bind(ui_.lineEdit_interval, &CJTAAuxoutInfo::interval);
    outputFields_.bindValue(
        ui_.widget_channel, [](const CJTAAuxoutInfo& output) { return quint64(output.selectMask); },
        [](CJTAAuxoutInfo& output, const QVariant& chosen) {
            output.selectMask &= ~output.availableMask;
            output.selectMask |= quint32(chosen.toULongLong()) & output.availableMask;
        });
    outputFields_.showWhen(&CJTAAuxoutInfo::enable,
                           {ui_.label_interval, ui_.lineEdit_interval, ui_.label_range, ui_.label_sec,
                            ui_.label_single, ui_.cb_all, ui_.widget_channel});

    connect(ui_.cb_outpt, qOverload<int>(&QComboBox::currentIndexChanged), this, &CVBSCfg::showOutput);
    connect(ui_.cb_all, &QCheckBox::clicked, this, &CVBSCfg::checkAll);
    connect(ui_.widget_channel, &channelsPanel::btnClicked, this, &CVBSCfg::showWhetherAll);
}

void CVBSCfg::fill()
{
    RecordPage::fill();
    {
        const QSignalBlocker quiet(ui_.cb_outpt);
        ui_.cb_outpt->clear();
        for (const CJTAAuxoutInfo& output : record().outputs)
            ui_.cb_outpt->addItem(output.name, output.outType);
        setWidgetValue(ui_.cb_outpt, record().currentOutType);
    }
    showOutput();
}

void CVBSCfg::showOutput()
{
    const QVariant type = ui_.cb_outpt->currentData();
    outputFields_.showPart(
        draft(),
        [type](CJTCVBSCfg& cvbs) {
            return type.isValid() ? findBy(cvbs.outputs, &CJTAAuxoutInfo::outType, type.toInt()) : nullptr;
        },
        [this](const CJTAAuxoutInfo& output) {
            for (int channel = 0; channel < ui_.widget_channel->showChannels(); ++channel)
                ui_.widget_channel->setBtnVisible(channel, testBit(output.availableMask, channel));
        });
    showWhetherAll();
}

void CVBSCfg::checkAll(bool on)
{
    for (int channel = 0; channel < ui_.widget_channel->showChannels(); ++channel) {
        if (ui_.widget_channel->isBtnVisible(channel))
            ui_.widget_channel->setBtnCheck(channel, on);
    }
}

void CVBSCfg::showWhetherAll()
{
    bool all = true;
    for (int channel = 0; channel < ui_.widget_channel->showChannels(); ++channel)
        all &= !ui_.widget_channel->isBtnVisible(channel) || ui_.widget_channel->getBtnCheck(channel);
    ui_.cb_all->setChecked(all);
}

bool CVBSCfg::check(CJTCVBSCfg& edited)
{
    const QVariant type = ui_.cb_outpt->currentData();
    if (!type.isValid()) {
        noteError("K0645_SaveFailed");
        return false;
    }
    edited.currentOutType = type.toInt();
    return true;
}
