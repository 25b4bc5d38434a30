#include "shell/login.h"

#include "platform/device/device.h"

int DeviceConnection::open(const LoginRecord& record)
{
    quint64 handle = 0;
    const QByteArray param(record.openParam, sizeof record.openParam);
    const int result = JTDeviceOpen(&handle, CJTUrl(boundedText(record.url)), param, boundedText(record.accessKey));
    if (result == DeviceResult::Ok) {
        owned_ = true;
        handle_ = handle;
    }
    return result;
}

void DeviceConnection::close()
{
    const quint64 handle = handle_.exchange(0);
    if (handle && owned_)
        JTDeviceClose(handle);
}

LoginRun::LoginRun(const LoginRecord& record, std::vector<Opening> before, Report report)
    : record_(record)
    , before_(std::move(before))
    , report_(std::move(report))
    , connection_(record.deviceHandle)
{
}

// One address may lead to many devices, told apart by port, or by the number that a cloud gives them.
static QString deviceOfUrl(const char (&text)[256])
{
    const CJTUrl url(boundedText(text));
    const QString cloudId = url.text().section("cloudid=", 1).section('/', 0, 0);
    return QString("%1 %2 %3").arg(url.host()).arg(url.port()).arg(cloudId);
}

bool LoginRun::isTo(const LoginRecord& device) const
{
    return deviceOfUrl(record_.url) == deviceOfUrl(device.url);
}

void LoginRun::cancel()
{
    state_ = Cancelled;
    requestStop();
    connection_.close();
}

bool LoginRun::finish()
{
    State running = Running;
    return state_.compare_exchange_strong(running, Finished);
}

void LoginRun::run()
{
    const bool isConnected = connectDevice();
    if (stopRequested())
        connection_.close();
    opened_.set_value();
    result_.webDevice = boundedText(record_.url).startsWith("http");
    result_.succeeded = isConnected && queryDevice();
    if (!stopRequested())
        report_(*this);
}

bool LoginRun::connectDevice()
{
    if (record_.deviceHandle)
        return true;
    for (const Opening& opening : before_)
        opening.wait();
    return !stopRequested() && connection_.open(record_) == DeviceResult::Ok;
}

bool LoginRun::queryDevice()
{
    if (stopRequested())
        return false;
    result_.userName = userOfUrl(boundedText(record_.url));
    // Without accounts every page right passes.
    JTDeviceIoControl(connection_.handle(), JTDeviceIoCode::GetUserAccount, nullptr, &result_.accounts);
    DeviceContext& context = result_.context;
    if (result_.webDevice) {
        context.ability.alarms.set(AlarmOption::Motion);
        context.deviceInfo.deviceType = CJTDeviceInfo::Camera;
        context.deviceInfo.analogChannelCount = 1;
        for (const UserRight right : {UserRight::Network, UserRight::Encoding, UserRight::Image, UserRight::Events})
            context.userAuth.SetUserAuth(right);
        context.abilityValid = context.deviceInfoValid = context.userAuthValid = true;
    } else {
        const auto query = [this](quint32 code, IJTConfig& object) {
            return !stopRequested()
                && JTDeviceIoControl(connection_.handle(), code, nullptr, &object, 2000) == DeviceResult::Ok;
        };
        context.abilityValid = query(JTDeviceIoCode::GetAbilityFunctionOption, context.ability);
        context.deviceInfoValid = context.abilityValid && query(JTDeviceIoCode::GetDeviceInfo, context.deviceInfo);
        context.deviceInfo.boundCounts();
        context.userAuthValid = context.deviceInfoValid && query(JTDeviceIoCode::GetUserAuth, context.userAuth);
    }
    if (!context.userAuthValid)
        return false;
    for (int i = 0; i < int(sizeof record_.cgiAbilities); ++i)
        context.ability.cgiAbilities.set(CgiOption(i), record_.cgiAbilities[i] != 0);
    return true;
}

QString userOfUrl(const QString& url)
{
    const QString marker = "authen=";
    const int start = url.indexOf(marker);
    if (start < 0)
        return CJTUrl(url).user();
    return url.mid(start + marker.size()).section("/cloudid=", 0, 0).section('&', 0, 0);
}
