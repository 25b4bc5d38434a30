#include "pages/admin/onlineusers.h"

#include "page/form.h"
#include "page/readonlytable.h"

namespace {

constexpr int LongestTime = 65535;
constexpr int LongestShortTime = 255;

QString timeText(const std::optional<qint64>& seconds)
{
    return seconds ? CJTTime::fromUnix(*seconds).text().replace(u'-', u'/') : QString();
}

}

OnlineUserCfg::OnlineUserCfg(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    setUpReadOnlyTable(ui_.tableWidget, {"K0001_Username", "K4552_HvIP", "K0061_LoginType", "K0061_LoginTime"});
    finishForm(this);
    ui_.lineEdit_time->setRange(0, LongestTime);
    enableWithRow(ui_.tableWidget, {ui_.btn_disconnect, ui_.btn_mask});
    connect(ui_.btn_disconnect, &QPushButton::clicked, this, [this] { act(CJTSingleOnlineUser::Disconnect); });
    connect(ui_.btn_mask, &QPushButton::clicked, this, [this] { act(CJTSingleOnlineUser::Block); });
    connect(ui_.btn_refresh, &QPushButton::clicked, this, [this] { refreshData(); });
}

void OnlineUserCfg::refreshData()
{
    CJTOnlineUserCfg fresh;
    if (read(JTDeviceIoCode::GetOnlineUserCfg, fresh) != DeviceResult::Ok)
        return;
    online_ = fresh;
    // Emptied first: who comes next must not take over the selection.
    ui_.tableWidget->setRowCount(0);
    if (online_.users.empty())
        return;

    const bool knowsTimes = std::all_of(online_.users.begin(), online_.users.end(),
                                        [](const CJTSingleOnlineUser& user) { return user.loginTime.has_value(); });
    // The column stays away then.
    if (!knowsTimes)
        ui_.tableWidget->setColumnCount(3);
    std::vector<std::vector<TableCell>> rows;
    for (const CJTSingleOnlineUser& user : online_.users) {
        rows.push_back({user.userName, user.address, user.loginType});
        if (ui_.tableWidget->columnCount() > 3)
            rows.back().push_back(timeText(user.loginTime));
    }
    showRows(ui_.tableWidget, rows);
    const CJTSingleOnlineUser& first = online_.users.front();
    ui_.lineEdit_time->setText(QString::number(first.usesLongSeconds ? first.longSeconds : first.seconds));
}

void OnlineUserCfg::act(CJTSingleOnlineUser::Action action)
{
    // A copy, so that an action that failed doesn't go along with the next.
    CJTOnlineUserCfg order = online_;
    CJTSingleOnlineUser* user = elementAt(order.users, selectedRow(ui_.tableWidget));
    if (!user)
        return;
    const int seconds = ui_.lineEdit_time->text().toInt();
    user->action = action;
    if (action == CJTSingleOnlineUser::Block && user->usesLongSeconds)
        user->longSeconds = seconds;
    else
        user->seconds = std::min(seconds, LongestShortTime);
    if (write(JTDeviceIoCode::SetOnlineUserCfg, order) == DeviceResult::Ok)
        refreshData();
    else
        inform("K4705_Message", "K6404_OperationFail");
}
