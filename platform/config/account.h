#pragma once

#include "platform/base/config.h"

#include <QString>

#include <optional>
#include <vector>

inline namespace brindle {

// Devices hold memos as GBK or UTF-8, and don't say which.
QString memoText(const QByteArray& memo);
// GBK, or UTF-8 for a text that would not come back from that.
QByteArray memoBytes(const QString& text);

struct CJTRightInfo {
    int id = 0;
    QString name;
};

struct CJTUserInfo {
    int id = 0;
    QString name;
    QString password; // may be its digest
    QByteArray memo;  // see memoText()
    bool reusable = false;
    std::vector<CJTRightInfo> rights;
};

struct CJTGroupInfo : ConfigRecord<CJTGroupInfo> {
    int id = 0;
    QString name;
    QByteArray memo; // see memoText()
    std::vector<CJTUserInfo> users;
    std::vector<CJTRightInfo> rights;
};

struct CJTUserAccount : ConfigRecord<CJTUserAccount> {
    std::vector<CJTGroupInfo> groups;
    std::vector<CJTRightInfo> rights;

    // All users, in the order of their groups.
    std::vector<CJTUserInfo> users() const;
    // The group of a user, or null.
    const CJTGroupInfo* groupOf(int userId) const;
};

// What a new password has to be; all 0 without a rule.
struct CJTPasswordRule : ConfigRecord<CJTPasswordRule> {
    bool present = false;
    int minUserNameLength = 0;
    int minPasswordLength = 0;
    int minCharacterClasses = 0;
};

struct CJTSingleOnlineUser {
    enum Action { Disconnect = 1, Block = 2 };

    QString userName;
    QString address;
    QString loginType;
    std::optional<qint64> loginTime; // Unix seconds
    int action = 0;
    // How long the action lasts. A device that uses the long field ignores the short one, which holds up to 255.
    int seconds = 0;
    int longSeconds = 0;
    bool usesLongSeconds = false;
};

struct CJTOnlineUserCfg : ConfigRecord<CJTOnlineUserCfg> {
    std::vector<CJTSingleOnlineUser> users;
};

}
