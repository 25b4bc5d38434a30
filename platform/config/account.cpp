#include "platform/config/account.h"

#include "platform/base/values.h"

std::vector<CJTUserInfo> CJTUserAccount::users() const
{
    std::vector<CJTUserInfo> all;
    for (const CJTGroupInfo& group : groups)
        all.insert(all.end(), group.users.begin(), group.users.end());
    return all;
}

const CJTGroupInfo* CJTUserAccount::groupOf(int userId) const
{
    const auto holds = [userId](const CJTGroupInfo& group) { return findBy(group.users, &CJTUserInfo::id, userId); };
    const auto found = std::find_if(groups.begin(), groups.end(), holds);
    return found == groups.end() ? nullptr : &*found;
}
