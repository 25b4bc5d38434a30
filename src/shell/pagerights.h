#pragma once

#include "platform/config/account.h"
#include "platform/device/context.h"

#include <QSettings>

#include <memory>

// The client's own list of who may open a page: one file for each device family, in its
// current directory. It can only narrow what the device allows.
class PageRights {
public:
    PageRights(const CJTDeviceInfo& device, const CJTUserAccount& accounts, const QString& userName);

    bool allows(int page) const;

private:
    std::unique_ptr<QSettings> file_;
    bool userIsKnown_ = false;
    CJTUserInfo user_;
};
