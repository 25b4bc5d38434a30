#include "platform/config/account.h"

std::vector<CJTUserInfo> CJTUserAccount::users() const
{
    std::vector<CJTUserInfo> all;
    for (const CJTGroupInfo& group : groups)
        all.insert(all.end(), group.users.begin(), group.users.end());
    return all;
}
