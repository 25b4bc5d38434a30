#pragma once

#include "page/liveview.h"
#include "pages/alarm/alarmpage.h"
#include "platform/config/smart.h"
#include "ui_videoalarm.h"

// What tells the alarms of video channels apart.
struct VideoAlarmKind {
    JTEmAlarmType alarm;
    int fishEyeFunction = -1; // asked of channels of fish-eye cameras; -1: never
    int deterrence = -1;      // this alarm's bit where the device says which alarms may deter; -1: none may
};

// The alarm of one video channel: its sensitivity, the part of the picture that counts, and what it sets off.
class VideoAlarmPage : public AlarmPage {
protected:
    VideoAlarmPage(const VideoAlarmKind& kind, QWidget* parent);

    Linkage linkage() const override;
    bool load() override;
    void fill() override;
    bool check(CJTAlarmChannelInfo& edited) override;

    Ui::VideoAlarm ui_;

private:
    void showRegion();
    void setAllCells(bool on);

    const VideoAlarmKind kind_;
    std::optional<SmartReject> running_; // of devices that say with it what may deter
    DrawRegion region_{DrawRegion::MotionGrid};
};

class videoLossEvent : public VideoAlarmPage {
    Q_OBJECT

public:
    explicit videoLossEvent(QWidget* parent = nullptr)
        : VideoAlarmPage({JTEmAlarmType::VideoLoss}, parent)
    {
    }
};

class videoOcclusion : public VideoAlarmPage {
    Q_OBJECT

public:
    explicit videoOcclusion(QWidget* parent = nullptr)
        : VideoAlarmPage({JTEmAlarmType::Occlusion, 1, 17}, parent)
    {
    }

protected:
    bool load() override;
};
