#pragma once

#include <QWidget>

#if defined(__GNUC__)
#define REMOTE_CONFIG_API __attribute__((visibility("default")))
#else
#define REMOTE_CONFIG_API
#endif

// The login of one device. Texts are UTF-8; fill the record with zeros first.
struct LoginRecord {
    quint64 deviceHandle; // a connection that the client has open; 0: the panel opens one itself
    char url[256];
    char cgiConnection[512]; // for the newer configuration interface; empty: the device has none
    quint8 cgiAbilities[10]; // 1 for each function that it offers there
    quint8 reserved[118];
    char openParam[256];
    char accessKey[256]; // of the video streams
};

// The panel as the client sees it: a widget to embed, and its notices.
class REMOTE_CONFIG_API remoteConfigWidget : public QWidget {
    Q_OBJECT

public:
    explicit remoteConfigWidget(QWidget* parent = nullptr);
    ~remoteConfigWidget() override;

Q_SIGNALS:
    // A page has saved settings that the device applies by restarting.
    void configReboot();
    void configRebootDevice();
    void remotePreviw(quint64 channel); // for older clients, which connect to it: never sent
};

constexpr int RemoteConfigInitFinished = 10;

// Called on a thread of the panel: (user value, RemoteConfigInitFinished, 1 or 0 for success, 0, 0).
// It may wait for the user-interface thread to show the panel; all other calls below wait for its end.
using RemoteConfigCallback = void (*)(quint64 user, int message, int result, qint64, qint64);

// All of these are called on the user-interface thread, the first one first.
extern "C" {
// The one panel; the client destroys it.
REMOTE_CONFIG_API remoteConfigWidget* CreateRemoteConfigWidget();
REMOTE_CONFIG_API int RemoteConfigSetCallback(RemoteConfigCallback callback, quint64 user);
// Starts logging in to the device, again with the record given before when this one is null.
// The callback tells the outcome.
REMOTE_CONFIG_API bool initRemoteConfig(const LoginRecord* record);
// Builds the page tree and opens its first page, after a start-up that succeeded.
REMOTE_CONFIG_API int RemoteConfigShow();
// Closes the page and the device connection, whoever opened it.
REMOTE_CONFIG_API int RemoteConfigDeviceClose();
}
