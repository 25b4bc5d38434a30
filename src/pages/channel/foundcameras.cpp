#include "pages/channel/foundcameras.h"

#include <set>

void FoundCameras::replace(std::vector<CJTIPCInfo> found)
{
    found_ = std::move(found);
    listed_.clear();
    logins_.clear();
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
    const auto found = logins_.find({camera.ip, camera.port});
    return found == logins_.end() ? CameraLogin() : found->second;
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
