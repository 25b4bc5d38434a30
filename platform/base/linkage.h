#pragma once

#include "platform/base/schedule.h"
#include "platform/base/values.h"

#include <vector>

inline namespace brindle {

// What an alarm does to the camera of one channel.
struct CJTPTZLink {
    enum Action { None, Preset, Tour, Pattern };

    int action = None;
    int number = 0;  // of the preset, tour or pattern, up to 255
    int channel = 1; // counted from 1
    // Otherwise the link's position in its list is the channel. The first link speaks for all.
    bool channelNamed = true;

    auto tie() const { return std::tie(action, number, channel, channelNamed); }
};

// What an alarm sets off. Bit n of a mask stands for channel or output n; times are in seconds.
struct CJTAlarmLinkCfg {
    int alarmInterval = 0;

    bool recordEnable = false;
    quint64 recordMask = 0;
    int recordDelay = 0;
    bool tourEnable = false;
    quint64 tourMask = 0;
    bool snapEnable = false;
    quint64 snapMask = 0;
    int snapInterval = 0;
    bool alarmOutEnable = false;
    quint32 alarmOutMask = 0;
    int alarmOutDelay = 0;
    bool ptzEnable = false;
    std::vector<CJTPTZLink> ptzLinks;

    bool screenTipEnable = false;
    bool emailEnable = false;
    bool buzzerEnable = false;
    int buzzerTime = 0;

    int whiteLightMode = 0;  // cameras: 0 off, 1 on; others: 0 not offered, 1 off, 2 on
    int whiteLightDelay = 0; // 0: not offered
    int whiteLightDeterrence = 0; // 0 steady, 1 low, 2 middle, 3 high
    int warmLightDeterrence = 0;
    bool smartFillEnable = false;
    int smartFillDuration = 0;
    bool warningLightEnable = false;
    int flickerFreq = 0; // 0 not offered, 1 low, 2 middle, 3 high
    int warningLightDuration = 0;
    bool whistleEnable = false;
    int whistleTimes = 0;
    bool autoTrack = false; // the camera follows what set off the alarm
    int autoTrackTime = 0;

    auto tie() const
    {
        return std::tie(alarmInterval, recordEnable, recordMask, recordDelay, tourEnable, tourMask, snapEnable, snapMask,
                        snapInterval, alarmOutEnable, alarmOutMask, alarmOutDelay, ptzEnable, ptzLinks, screenTipEnable,
                        emailEnable, buzzerEnable, buzzerTime, whiteLightMode, whiteLightDelay, whiteLightDeterrence,
                        warmLightDeterrence, smartFillEnable, smartFillDuration, warningLightEnable, flickerFreq,
                        warningLightDuration, whistleEnable, whistleTimes, autoTrack, autoTrackTime);
    }
};

// Which of these a device offers for an alarm, and within which limits.
struct LinkageAbility {
    bool record = false;
    bool ptz = false;
    bool email = false;
    bool tour = false;
    bool screenTip = false;
    bool alarmOut = false;
    bool buzzer = false;
    bool snap = false;
    bool schedule = false;
    bool interval = false;
    bool smartFill = false;
    bool warningLight = false;
    bool warningLightSchedule = true; // where there is a warning light
    bool whistle = false;
    bool whistleSchedule = false;
    bool whiteLightDeterrence = false;
    bool portName = false;
    bool digitalOcclusion = false;
    bool whiteLight = false;
    bool digitalRecord = true; // network channels can be recorded, too
    bool autoTrack = false;

    int maxRecordChannels = 64;
    int maxSnapChannels = 64; // 0: channels can't be chosen
    int alarmOutCount = 32;   // that the linkage can name; the device may have less

    // Without a range the number is not offered.
    Range intervalRange;
    Range alarmOutDelayRange{10, 300};
    Range recordDelayRange{10, 300};
    Range whiteLightDelayRange{10, 300};
    Range buzzerTimeRange{1, 30};
    Range snapIntervalRange{2, 5};
    Range smartFillRange{10, 300};
    Range warningLightRange{5, 30};
    Range whistleRange{1, 10};
    Range autoTrackRange{0, 300};

    // Bit n: offered for the alarm kind n.
    quint32 smartFillKinds = 0;
    quint32 warningLightKinds = 0;
    quint32 whistleKinds = 0;
};

// A sound that a whistle can play. Files are named by their place in the device's list.
struct AudioFile {
    QString name;
    bool listed = false; // offered to the user

    auto tie() const { return std::tie(name, listed); }
};

// What every alarm record and smart rule says of its actions.
struct AlarmActions {
    CJTAlarmLinkCfg link;
    CJTAlarmScheduleCfg schedule;
    CJTAlarmScheduleCfg warningLightSchedule;
    CJTAlarmScheduleCfg whistleSchedule;
    std::vector<AudioFile> audioFiles;
    int audioFileId = -1;
};

// All that an editor of a linkage shows, whichever record carries it. Records that speak CGI hold one whole, with their
// PTZ links in the form of cgiPtzLinks(), and keep its schedule beside it as a CgiWeekSchedule.
struct Linkage : AlarmActions {
    LinkageAbility ability;
    bool whiteLightOnOff = true; // the white light's mode is just 0 or 1

    bool isWhiteLightOn() const { return link.whiteLightMode != (whiteLightOnOff ? 0 : 1); }
    void setWhiteLight(bool on) { link.whiteLightMode = whiteLightOnOff ? on : on ? 2 : 1; }
};

// One link for each channel whose camera does something, in the order of the channels; of several for one channel the
// last. Without any there is one link that does nothing, for an editor has to see how links name their channel.
std::vector<CJTPTZLink> cgiPtzLinks(const std::vector<CJTPTZLink>& links);

// Copies a channel's linkage to another channel. What names the channel itself, and no other,
// names the new one then.
void copyAlarmLinkToChannel(const CJTAlarmLinkCfg& source, CJTAlarmLinkCfg& target, int fromChannel, int toChannel,
                            int channelCount);

}
