#include "pages/channel/fisheyetexts.h"

#include "platform/base/values.h"

const std::vector<Choice>& fishEyeMounts()
{
    static const std::vector<Choice> mounts = {{"K6727_Desktop", 0}, {"K6728_Ceiling", 1}, {"K6729_Wall", 2}};
    return mounts;
}

const std::vector<Choice>& fishEyeModes()
{
    static const std::vector<Choice> modes = {{"K6730_FishEye", 0},
                                              {"K6731_Panoramic", 1},
                                              {"PTZ1+PTZ2+PTZ3+PTZ4", 2},
                                              {"{K6730_FishEye}+{K6731_Panoramic}+PTZ1+PTZ2+PTZ3", 3},
                                              {"{K6730_FishEye}+PTZ1+PTZ2+PTZ3+PTZ4", 4},
                                              {"{K6731_Panoramic}+PTZ1+PTZ2+PTZ3+PTZ4", 5}};
    return modes;
}

quint32 fishEyeViews(int mode)
{
    constexpr quint32 views[] = {0b000001, 0b000010, 0b111100, 0b011111, 0b111101, 0b111110};
    const quint32* found = elementAt(views, mode);
    return found ? *found : 0;
}
