/*
 * Gives clients plain functions around a single panel. CreateRemoteConfigWidget makes the panel or
 * returns the one that still lives. The other calls act on that panel and make none themselves:
 * without it they return -1 or false, except for the close call, which returns 0 all the same.
 */
#include "api/remoteconfig.h"

#include "shell/remoteconfigcontainer.h"

#include <cstddef>

// Clients in other languages, and older ones, rely on the layout.
static_assert(sizeof(LoginRecord) == 1416);
// A field that grows moves those behind it: url has the 256 bytes from 8 up to 264.
static_assert(offsetof(LoginRecord, url) == 8);
static_assert(offsetof(LoginRecord, cgiConnection) == 264);
static_assert(offsetof(LoginRecord, cgiAbilities) == 776);
static_assert(offsetof(LoginRecord, openParam) == 904);
static_assert(offsetof(LoginRecord, accessKey) == 1160);

remoteConfigWidget::remoteConfigWidget(QWidget* parent)
    : QWidget(parent)
{
}

remoteConfigWidget::~remoteConfigWidget() = default;

// Becomes null by itself when the client deletes the panel, so the next create call makes a new
// one.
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
