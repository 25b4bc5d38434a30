#include "simulator/contents.h"

#include "platform/config/account.h"
#include "platform/device/context.h"

static CJTUserInfo user(int id, const QString& name, const std::vector<QString>& rights)
{
    CJTUserInfo info;
    info.id = id;
    info.name = name;
    for (const QString& right : rights)
        info.rights.push_back({int(info.rights.size()), right});
    return info;
}

void putAccount(SimulatedDevice& device, bool)
{
    CJTUserAuth auth;
    for (int right = 0; right <= int(UserRight::Ai); ++right)
        auth.SetUserAuth(UserRight(right));
    device.put(JTDeviceIoCode::GetUserAuth, auth);

    const std::vector<QString> everything = {"Account", "SysInfo", "GeneralConfig", "NetConfig", "EventConfig",
                                             "EncodeConfig", "RecordConfig", "DeviceMaintain", "Log"};
    CJTGroupInfo admins;
    admins.id = 1;
    admins.name = "admin";
    admins.users = {user(1, "admin", everything)};
    CJTGroupInfo guests;
    guests.id = 2;
    guests.name = "user";
    guests.users = {user(2, "guard", {"SysInfo", "Log"})};
    CJTUserAccount account;
    account.groups = {admins, guests};
    device.put(JTDeviceIoCode::GetUserAccount, account);
}
