#include "pages/storage/uploadchoices.h"

void chooseUpload(CJTCloudChannelInfo& channel, bool CJTCloudChannelInfo::*upload, bool on, bool dualStream)
{
    using Info = CJTCloudChannelInfo;
    const std::pair<bool Info::*, bool Info::*> pairs[] = {{&Info::recGeneral, &Info::recEvent},
                                                          {&Info::recMain, &Info::recSub}};
    channel.*upload = on;
    for (const auto& [first, second] : pairs) {
        if (upload != first && upload != second)
            continue;
        bool& other = channel.*(upload == first ? second : first);
        if (first == &Info::recMain && !dualStream)
            other = !on;
        else if (!other)
            channel.*upload = true;
    }
}
