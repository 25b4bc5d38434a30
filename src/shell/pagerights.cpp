#include "shell/pagerights.h"

#include <QDir>

PageRights::PageRights(const CJTDeviceInfo& device, const CJTUserAccount& accounts, const QString& userName)
{
    const char* family = device.isCamera() ? "I" : device.bIsUvr() ? "U" : "N";
    file_ = std::make_unique<QSettings>(QString("%1/UA/%2.ini").arg(QDir::currentPath(), family),
                                        QSettings::IniFormat);
    file_->setIniCodec("UTF-8");

    const std::vector<CJTUserInfo> users = accounts.users();
    if (const CJTUserInfo* user = userName.isEmpty() ? nullptr : findBy(users, &CJTUserInfo::name, userName)) {
        userIsKnown_ = true;
        user_ = *user;
    }
}

bool PageRights::allows(int page) const
{
    if (!userIsKnown_)
        return true;
    const QStringList names = file_->value(QString("Page/%1").arg(page)).toString().split('|');
    return std::any_of(names.begin(), names.end(), [this](const QString& name) {
        return name.isEmpty() || findBy(user_.rights, &CJTRightInfo::name, name);
    });
}
