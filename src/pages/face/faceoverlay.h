#pragma once

#include "page/picturepage.h"
#include "platform/config/face.h"
#include "ui_faceoverlay.h"

class LineEditByLimit;
class QCheckBox;

// What a channel's face snapshots carry, and where they go.
class faceosd : public PicturePage<FaceDetectionOverlay> {
    Q_OBJECT

public:
    explicit faceosd(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool check(FaceDetectionOverlay& edited) override;
    void sendFailed(int) override { noteError("K2357_SaveFailed"); }

private:
    struct Item {
        QCheckBox* box;
        LineEditByLimit* place;
    };

    std::array<int, 3> chosenOrder() const;
    void clearCounters();

    Ui::faceosd ui_;
    std::vector<Item> items_; // by their numbers, from 1
    std::array<int, 3> shownOrder_{};
    bool clearing_ = false;
};
