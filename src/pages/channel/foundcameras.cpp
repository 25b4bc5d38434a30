#include "pages/channel/foundcameras.h"

#include <set>

void FoundCameras::replace(std::vector<CJTIPCInfo> found)
{
    found_ = std::move(found);
    listed_.clear();
    for (const CJTIPCInfo& camera : found_)
        setLogin(camera, login(camera));
}

void FoundCameras::list(int protocol)
{
    listed_.clear();
    std::set<QString> addresses;
    for (const CJTIPCInfo& camera : found_) {
        if (protocol == AllProtocols ? addresses.insert(camera.ip).second : camera.protocol == protocol)
            listed_.push_back(camera);
    }
}

CameraLogin FoundCameras::login(const CJTIPCInfo& camera) const
{
    for (const QString& address : {camera.ip, QString()}) {
        const auto found = logins_.find(keyOf(camera, address));
        if (found != logins_.end())
            return found->second;
    }
    return {};
}

void FoundCameras::readdress(const std::vector<CJTIPCInfo>& cameras)
{
    std::map<Key, CameraLogin> moved;
    for (const CJTIPCInfo& camera : cameras) {
        const auto [alike, isFirst] = moved.insert({keyOf(camera, {}), login(camera)});
        // Nothing will tell these two apart, and no camera may get another's password.
        if (!isFirst && !(alike->second == login(camera)))
            alike->second = {};
    }
    for (const CJTIPCInfo& camera : cameras)
        logins_.erase(keyOf(camera, camera.ip));
    for (const auto& [key, login] : moved)
        logins_[key] = login;
}

void bindCamera(CJTSingleChnSetting& channel, const CJTIPCInfo& camera, const CameraLogin& login)
{
    channel.ip = camera.ip;
    channel.port = camera.port;
    channel.protocol = camera.protocol;
    channel.userName = login.userName;
    channel.password = login.password;
}

CJTSingleChnSetting* freeChannel(CJTChannelSetting& table, const std::vector<int>& channels)
{
    for (const int channel : channels) {
        CJTSingleChnSetting* setting = table.find(channel);
        if (setting && setting->isFree())
            return setting;
    }
    return nullptr;
}

bool hasCamera(const CJTChannelSetting& table, const std::vector<int>& channels, const QString& address)
{
    return std::any_of(channels.begin(), channels.end(), [&](int channel) {
        const CJTSingleChnSetting* setting = table.find(channel);
        return setting && setting->ip == address;
    });
}

StreamChannels streamChannels(const CJTChannelSetting& table, const std::vector<int>& channels,
                              const CJTIPCInfo& camera)
{
    StreamChannels result;
    result.count = int(channels.size());
    result.streams = camera.fishEyeStreams;
    for (int i = 0; i < result.count; ++i) {
        const CJTSingleChnSetting* setting = table.find(channels[std::size_t(i)]);
        // Without a record, nothing could be written to the channel.
        setBit(result.used, i, !setting || !setting->isFree());
        setBit(result.own, i, setting && setting->ip == camera.ip);
    }
    return result;
}

std::optional<int> freeStream(const CJTChannelSetting& table, const CJTIPCInfo& camera)
{
    for (int stream = 0; stream < camera.fishEyeStreams; ++stream) {
        const bool taken = std::any_of(table.records.begin(), table.records.end(), [&](const auto& each) {
            return each.second.ip == camera.ip && each.second.channelId == stream;
        });
        if (!taken)
            return stream;
    }
    return {};
}
