#pragma once

#include "page/commonwidget.h"
#include "ui_steering.h"

#include <map>
#include <optional>

// Steers the camera of one channel beside its live picture. The page around it lends it the device.
class PTZCommon : public CommonWidget {
    Q_OBJECT

public:
    explicit PTZCommon(QWidget* parent = nullptr);
    ~PTZCommon() override;

    void setChannel(int number) { showChannel(number); }
    void refreshData() override {}

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    // With the device and channel on which it has to end, whatever the panel shows by then.
    struct Movement {
        DeviceHandle device;
        int channel;
        JTPtzCommand command;
        int speed;
    };

    void takeSpeed();
    void startMoving(JTPtzCommand command);
    void stopMoving();

    Ui::PTZCommon ui_;
    std::map<QObject*, JTPtzCommand> commands_;
    std::optional<Movement> movement_;
    int step_ = 5;
};
