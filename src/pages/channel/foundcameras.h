#pragma once

#include "pages/channel/channellimits.h"
#include "platform/config/channels.h"

#include <map>
#include <optional>
#include <tuple>

struct CameraLogin {
    static constexpr int MaxLength = 63;

    QString userName = "admin";
    QString password;

    bool operator==(const CameraLogin& other) const
    {
        return userName == other.userName && password == other.password;
    }
};

// The cameras that the device found, as far as the user wants to see them, with what the user typed for them.
class FoundCameras {
public:
    static constexpr int AllProtocols = -1;

    // The result of a new search.
    void replace(std::vector<CJTIPCInfo> found);
    // Among all protocols, several cameras at one address show as one.
    void list(int protocol);
    const std::vector<CJTIPCInfo>& listed() const { return listed_; }

    // Logins outlast a search: they belong to the cameras, not to their places in the list.
    CameraLogin login(const CJTIPCInfo& camera) const;
    void setLogin(const CJTIPCInfo& camera, const CameraLogin& login) { logins_[keyOf(camera, camera.ip)] = login; }
    // The cameras get other addresses. Their logins go with them.
    void readdress(const std::vector<CJTIPCInfo>& cameras);

private:
    using Key = std::tuple<QString, int, QString>;
    static Key keyOf(const CJTIPCInfo& camera, const QString& address)
    {
        return {camera.deviceName, camera.port, address};
    }

    std::vector<CJTIPCInfo> found_;
    std::vector<CJTIPCInfo> listed_;
    std::map<Key, CameraLogin> logins_; // without an address for a camera that has yet to be found at its new one
};

void bindCamera(CJTSingleChnSetting& channel, const CJTIPCInfo& camera, const CameraLogin& login);

// The first of the channels without a camera, null when there is none.
CJTSingleChnSetting* freeChannel(CJTChannelSetting& table, const std::vector<int>& channels);
bool hasCamera(const CJTChannelSetting& table, const std::vector<int>& channels, const QString& address);

// How the camera's streams and other cameras lie on the channels.
StreamChannels streamChannels(const CJTChannelSetting& table, const std::vector<int>& channels,
                              const CJTIPCInfo& camera);
// The lowest stream of the camera that no channel shows.
std::optional<int> freeStream(const CJTChannelSetting& table, const CJTIPCInfo& camera);
