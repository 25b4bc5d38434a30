#include "api/remoteconfig.h"

#include "shell/remoteconfigcontainer.h"

remoteConfigWidget::remoteConfigWidget(QWidget* parent)
    : QWidget(parent)
{
}

remoteConfigWidget::~remoteConfigWidget() = default;

static QPointer<RemoteConfigContainer> container;

remoteConfigWidget* CreateRemoteConfigWidget()
{
    if (!container)
        container = new RemoteConfigContainer;
    return container;
}

int RemoteConfigSetCallback(RemoteConfigCallback callback, quint64 user)
{
    if (!container)
        return -1;
    container->setCallback(callback, user);
    return 0;
}

bool initRemoteConfig(const LoginRecord* record)
{
    if (!container)
        return false;
    container->startInit(record);
    return true;
}

int RemoteConfigShow()
{
    if (!container)
        return -1;
    // Clients tend to call this straight from the callback, which runs on another thread.
    QMetaObject::invokeMethod(container, &RemoteConfigContainer::showPages);
    return 0;
}

int RemoteConfigDeviceClose()
{
    if (container)
        container->closeDevice();
    return 0;
}
