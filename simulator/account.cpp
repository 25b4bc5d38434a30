#include "simulator/contents.h"

#include "platform/config/account.h"
#include "platform/device/context.h"

#include <QDateTime>
#include <QUrl>

namespace {

constexpr int Refused = -1;

std::vector<CJTRightInfo> allRights(bool camera)
{
    std::vector<CJTRightInfo> rights;
    const auto add = [&](const QString& name) { rights.push_back({int(rights.size()) + 1, name}); };
    for (const char* name :
         {"Account", "SysInfo", "GeneralConfig", "NetConfig", "EncodeConfig", "RecordConfig", "AlarmConfig",
          "ImageConfig", "PtzConfig", "PTZControl", "SnapConfig", "SmartConfig", "StorageManager", "AutoMaintain",
          "DefaultConfig", "SysUpgrade", "QueryLog", "DelLog", "ShutDown"})
        add(name);
    for (const char* name : {"Monitor", "Replay", "Backup"}) {
        for (int channel = 1; channel <= (camera ? 1 : 8); ++channel)
            add(QString("%1_%2").arg(name).arg(channel, 2, 10, QChar('0')));
    }
    return rights;
}

std::vector<CJTRightInfo> rightsNamed(const std::vector<CJTRightInfo>& all, const QStringList& starts)
{
    std::vector<CJTRightInfo> rights;
    std::copy_if(all.begin(), all.end(), std::back_inserter(rights), [&](const CJTRightInfo& right) {
        return std::any_of(starts.begin(), starts.end(),
                           [&](const QString& start) { return right.name.startsWith(start); });
    });
    return rights;
}

CJTUserInfo user(int id, const QString& name, const char* memo, const std::vector<CJTRightInfo>& rights)
{
    CJTUserInfo info;
    info.id = id;
    info.name = name;
    info.password = passwordDigest(name);
    info.memo = memo;
    info.reusable = true;
    info.rights = rights;
    return info;
}

CJTGroupInfo group(int id, const QString& name, const char* memo, const std::vector<CJTRightInfo>& rights,
                   const std::vector<CJTUserInfo>& users)
{
    CJTGroupInfo info;
    info.id = id;
    info.name = name;
    info.memo = memo;
    info.rights = rights;
    info.users = users;
    return info;
}

bool hasUserNamed(const CJTUserAccount& account, const QString& name)
{
    const std::vector<CJTUserInfo> users = account.users();
    return findBy(users, &CJTUserInfo::name, name) != nullptr;
}

bool removeUser(CJTUserAccount& account, int id)
{
    for (CJTGroupInfo& group : account.groups) {
        if (const CJTUserInfo* found = findBy(group.users, &CJTUserInfo::id, id)) {
            group.users.erase(group.users.begin() + (found - group.users.data()));
            return true;
        }
    }
    return false;
}

// Both take a group with the one user that they concern.
bool addUser(CJTUserAccount& account, const CJTGroupInfo& request, const CJTGroupInfo*)
{
    CJTGroupInfo* group = findBy(account.groups, &CJTGroupInfo::id, request.id);
    if (!group || request.users.size() != 1)
        return false;
    CJTUserInfo added = request.users.front();
    if (added.id <= 0 || account.groupOf(added.id) || hasUserNamed(account, added.name))
        return false;
    added.password = passwordDigest(added.password);
    group->users.push_back(added);
    return true;
}

bool changeUser(CJTUserAccount& account, const CJTGroupInfo& request, const CJTGroupInfo* before)
{
    CJTGroupInfo* group = findBy(account.groups, &CJTGroupInfo::id, request.id);
    if (!group || request.users.size() != 1 || before->users.size() != 1)
        return false;
    CJTUserInfo changed = request.users.front();
    const CJTUserInfo old = before->users.front();
    if (changed.password != old.password)
        changed.password = passwordDigest(changed.password);
    if (!removeUser(account, old.id) || hasUserNamed(account, changed.name))
        return false;
    group->users.push_back(changed);
    std::sort(group->users.begin(), group->users.end(),
              [](const CJTUserInfo& a, const CJTUserInfo& b) { return a.id < b.id; });
    return true;
}

bool changePassword(CJTUserAccount& account, const CJTGroupInfo& request, const CJTGroupInfo* before)
{
    CJTGroupInfo* group = findBy(account.groups, &CJTGroupInfo::id, request.id);
    if (!group || request.users.size() != 1 || before->users.size() != 1)
        return false;
    CJTUserInfo* found = findBy(group->users, &CJTUserInfo::id, request.users.front().id);
    if (!found || found->password != passwordDigest(before->users.front().password))
        return false;
    found->password = passwordDigest(request.users.front().password);
    return true;
}

bool addGroup(CJTUserAccount& account, const CJTGroupInfo& request, const CJTGroupInfo*)
{
    if (request.id <= 0 || findBy(account.groups, &CJTGroupInfo::id, request.id)
        || findBy(account.groups, &CJTGroupInfo::name, request.name))
        return false;
    account.groups.push_back(request);
    return true;
}

bool changeGroup(CJTUserAccount& account, const CJTGroupInfo& request, const CJTGroupInfo*)
{
    CJTGroupInfo* group = findBy(account.groups, &CJTGroupInfo::id, request.id);
    if (!group)
        return false;
    group->name = request.name;
    group->memo = request.memo;
    group->rights = request.rights;
    return true;
}

bool deleteGroup(CJTUserAccount& account, const CJTGroupInfo& request, const CJTGroupInfo*)
{
    const CJTGroupInfo* group = findBy(account.groups, &CJTGroupInfo::id, request.id);
    if (!group || !group->users.empty())
        return false;
    account.groups.erase(account.groups.begin() + (group - account.groups.data()));
    return true;
}

void handleAccounts(SimulatedDevice& device)
{
    using Change = bool (*)(CJTUserAccount&, const CJTGroupInfo&, const CJTGroupInfo*);
    const auto handle = [&device](quint32 code, Change change) {
        device.handle(code, [&device, change](const DeviceCall&, IJTConfig* in, IJTConfig* out) {
            auto account = device.stored<CJTUserAccount>(JTDeviceIoCode::GetUserAccount);
            const auto* request = dynamic_cast<const CJTGroupInfo*>(in);
            if (!request || !change(account, *request, dynamic_cast<const CJTGroupInfo*>(out)))
                return Refused;
            device.put(JTDeviceIoCode::GetUserAccount, account);
            return int(DeviceResult::Ok);
        });
    };
    handle(JTDeviceIoCode::AddGroup, addGroup);
    handle(JTDeviceIoCode::ModifyGroup, changeGroup);
    handle(JTDeviceIoCode::DeleteGroup, deleteGroup);
    handle(JTDeviceIoCode::AddUser, addUser);
    handle(JTDeviceIoCode::ModifyUser, changeUser);
    handle(JTDeviceIoCode::ModifyUserPassword, changePassword);
    handle(JTDeviceIoCode::DeleteUser, [](CJTUserAccount& account, const CJTGroupInfo& request, const CJTGroupInfo*) {
        return request.users.size() == 1 && removeUser(account, request.users.front().id);
    });

    // Whoever names a password has to know it. Others come by a key of their own.
    device.handle("Open", [&device](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const QUrl url(call.sent<LoginOrder>().url.text());
        const auto users = device.stored<CJTUserAccount>(JTDeviceIoCode::GetUserAccount).users();
        const CJTUserInfo* user = findBy(users, &CJTUserInfo::name, url.userName());
        const bool mayPass = !url.userInfo().contains(u':') || url.path().contains("authen=")
            || (user && user->password == passwordDigest(url.password(QUrl::FullyDecoded)));
        return mayPass ? int(DeviceResult::Ok) : Refused;
    });
}

void putOnlineUsers(SimulatedDevice& device)
{
    const qint64 now = startTime().toSecsSinceEpoch();
    const auto online = [now](const char* name, const char* address, const char* type, int minutesAgo) {
        CJTSingleOnlineUser user;
        user.userName = name;
        user.address = address;
        user.loginType = type;
        user.loginTime = now - minutesAgo * 60;
        user.longSeconds = 60;
        user.usesLongSeconds = true;
        return user;
    };
    CJTOnlineUserCfg all;
    all.users = {online("admin", "192.168.1.20", "Client", 2), online("guard", "192.168.1.34", "Web", 95),
                 online("lisa", "10.8.0.6", "Mobile", 411)};
    device.put(JTDeviceIoCode::GetOnlineUserCfg, all);

    // Who is disconnected or blocked is no longer online.
    device.handle(JTDeviceIoCode::SetOnlineUserCfg, [&device](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        auto users = dynamic_cast<const CJTOnlineUserCfg&>(*out);
        users.users.erase(std::remove_if(users.users.begin(), users.users.end(),
                                         [](const CJTSingleOnlineUser& user) { return user.action != 0; }),
                          users.users.end());
        device.put(JTDeviceIoCode::GetOnlineUserCfg, users);
        return int(DeviceResult::Ok);
    });
}

}

void putAccount(SimulatedDevice& device, bool camera)
{
    CJTUserAuth auth;
    for (int right = 0; right <= int(UserRight::Ai); ++right)
        auth.SetUserAuth(UserRight(right));
    device.put(JTDeviceIoCode::GetUserAuth, auth);

    CJTUserAccount account;
    account.rights = allRights(camera);
    const auto watching = rightsNamed(account.rights, {"SysInfo", "QueryLog", "PTZControl", "Monitor", "Replay"});
    const auto looking = rightsNamed(account.rights, {"Monitor"});
    account.groups = {
        group(1, "admin", "Look after the device", account.rights,
              {user(1, "admin", {}, account.rights), user(3, "lisa", "IT", account.rights)}),
        group(2, "user", "Watch and play back", watching, {user(2, "guard", "Front desk", watching)}),
        group(3, "visitors", {}, looking, {}),
    };
    device.put(JTDeviceIoCode::GetUserAccount, account);
    CJTPasswordRule rule;
    rule.present = true;
    rule.minUserNameLength = 3;
    rule.minPasswordLength = 8;
    rule.minCharacterClasses = 2;
    device.put(JTDeviceIoCode::GetPasswordRule, rule);
    handleAccounts(device);
    putOnlineUsers(device);
}
