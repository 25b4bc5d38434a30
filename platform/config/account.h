#pragma once

#include "platform/base/config.h"

#include <QString>

#include <vector>

struct CJTRightInfo {
    int id = 0;
    QString name;
};

struct CJTUserInfo {
    int id = 0;
    QString name;
    QString password;
    QString memo;
    bool reusable = false;
    std::vector<CJTRightInfo> rights;
};

struct CJTGroupInfo : ConfigRecord<CJTGroupInfo> {
    int id = 0;
    QString name;
    QString memo;
    std::vector<CJTUserInfo> users;
    std::vector<CJTRightInfo> rights;
};

struct CJTUserAccount : ConfigRecord<CJTUserAccount> {
    std::vector<CJTGroupInfo> groups;
    std::vector<CJTRightInfo> rights;

    // All users, in the order of their groups.
    std::vector<CJTUserInfo> users() const;
};
