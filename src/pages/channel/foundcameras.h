#pragma once

#include "pages/channel/channellimits.h"
#include "platform/config/channels.h"

#include <map>
#include <optional>

struct CameraLogin {
    static constexpr int MaxLength = 63;

    QString userName = "admin";
    QString password;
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

    CameraLogin login(const CJTIPCInfo& camera) const;
    void setLogin(const CJTIPCInfo& camera, const CameraLogin& login) { logins_[{camera.ip, camera.port}] = login; }

private:
    std::vector<CJTIPCInfo> found_;
    std::vector<CJTIPCInfo> listed_;
    std::map<std::pair<QString, int>, CameraLogin> logins_;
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
