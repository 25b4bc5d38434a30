#include "pages/channel/cameradialog.h"

#include "page/form.h"
#include "page/widgetvalue.h"

NetSettingDlg::NetSettingDlg(const CJTIPCInfo& camera, const CameraLogin& login, QWidget* parent)
    : CustomFrame(parent)
{
    ui_.setupUi(this);
    setWindowTitle("K6568_Connection");
    finishForm(this);
    showAll({ui_.label_Channels, ui_.widgetChannels}, false);
    ui_.MyIpAddr->setText(camera.ip);
    ui_.MyIpAddr->setEnabled(false);
    for (QLineEdit* edit : {ui_.lineEdit_UserName, ui_.lineEdit_Password})
        edit->setMaxLength(CameraLogin::MaxLength);
    ui_.lineEdit_UserName->setText(login.userName);
    ui_.lineEdit_Password->setText(login.password);
    ui_.lineEdit_Password->setFocus();

    connect(ui_.widgetChannels, &channelsPanel::btnClicked, this, [this] {
        const ChannelMask before = std::exchange(chosen_, widgetValue(ui_.widgetChannels).toULongLong());
        showChannels(int(qCountTrailingZeroBits(before ^ chosen_)));
    });
    connect(ui_.pushButton_Save, &QPushButton::clicked, this, &QDialog::accept);
    connect(ui_.pushButton_Cancel, &QPushButton::clicked, this, &QDialog::reject);
}

void NetSettingDlg::offerChannels(const StreamChannels& channels, const std::vector<int>& numbers)
{
    channels_ = channels;
    chosen_ = channels.own;
    ui_.widgetChannels->setShowChannels(channels.count);
    for (int i = 0; i < ui_.widgetChannels->showChannels(); ++i)
        ui_.widgetChannels->setBtnText(i, QString::number(numbers[std::size_t(i)] + 1));
    showAll({ui_.label_Channels, ui_.widgetChannels}, true);
    setWidgetValue(ui_.widgetChannels, chosen_);
    showChannels(-1);
}

void NetSettingDlg::showChannels(int lastClicked)
{
    const ChannelMask open = channels_.changeable(chosen_, lastClicked);
    for (int i = 0; i < channels_.count; ++i)
        ui_.widgetChannels->setBtnEnable(i, testBit(open, i));
}
