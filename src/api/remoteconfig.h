#pragma once

#include <QWidget>

#if defined(__GNUC__)
#define REMOTE_CONFIG_API __attribute__((visibility("default")))
#else
#define REMOTE_CONFIG_API
#endif

// The login of one device. Texts are UTF-8; fill the record with zeros first.
struct LoginRecord {
    // A connection that the client has open, as the device library gave it; 0: the panel opens one itself. It ends when
    // the device restarts: open a new one then, and log in with a new record.
    quint64 deviceHandle;
    // "bavo://user:password@host:port" for recorders and cameras; with "http://" or "https://" a device that is
    // configured as a web device, on fewer pages. Also needed with a connection of the client's: for the live view, and
    // to know the user.
    char url[256];
    // What the device library connects to for the newer configuration interface and the face databases, beginning with
    // a text such as "192.168.1.108:80"; empty: the device has neither.
    char cgiConnection[512];
    // 1 for each function that the device offers there: 0 RAID, 1 human bodies, 2 vehicles, 3 lists of licence plates,
    // 4 comparison with them, 5 snapshots of plates, 7 deterrence by light. 8 and 9 hide the pages of 1 and 2.
    quint8 cgiAbilities[10];
    quint8 reserved[118];
    char openParam[256]; // handed to the device library with the url, as it is; zeros where it needs nothing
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
// Setting a callback and deleting the panel wait for one that runs: a callback that may meet them must not wait for
// the user interface.
using RemoteConfigCallback = void (*)(quint64 user, int message, int result, qint64, qint64);

// All of these are called on the user-interface thread, the first one first.
extern "C" {
// The one panel; the client destroys it.
REMOTE_CONFIG_API remoteConfigWidget* CreateRemoteConfigWidget();
REMOTE_CONFIG_API int RemoteConfigSetCallback(RemoteConfigCallback callback, quint64 user);
// Starts logging in to the device, again with the record given before when this one is null.
// The callback tells the outcome, unless the client starts anew or closes the device before.
REMOTE_CONFIG_API bool initRemoteConfig(const LoginRecord* record);
// Builds the page tree and opens its first page, after a start-up that succeeded.
REMOTE_CONFIG_API int RemoteConfigShow();
// Closes the page and the device connection, whoever opened it.
REMOTE_CONFIG_API int RemoteConfigDeviceClose();
}
