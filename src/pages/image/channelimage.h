#pragma once

#include "page/settingspage.h"
#include "pages/image/imagecontrols.h"
#include "pages/image/lightweek.h"
#include "ui_channelimage.h"

#include <QButtonGroup>

class ImageForm;

// The picture of a camera, by day and by night. Each choice is stored at once, as one section of the settings, so that
// the user sees on the live view what it does.
class ChannelImageCfg : public ChannelRecordPage<CJTCameraImageCfg> {
    Q_OBJECT

public:
    explicit ChannelImageCfg(QWidget* parent = nullptr);

public Q_SLOTS:
    // The user has drawn the area for backlight compensation.
    void slotLButtonUp();

protected:
    bool load() override;
    void fill() override;

private:
    void addSection(int id, QAbstractButton* button, const std::vector<ImageControl>& controls);
    void openSection(int id);
    void showSettings();
    void arrangeSections();
    void showDayTimes();
    void showArea();

    void modeChosen();
    void dayPartChosen(int part);
    void dayTimeEdited(QTimeEdit* edit);
    void controlEdited(const ImageControl& control, int value);
    bool confirmWideRange();
    void editSchedule();
    bool editWeek(LightWeek& week);
    void restoreDefaults();

    // Stores a change of the settings with the operation of its section. What the device refuses stays as it was read.
    bool apply(quint32 section, const std::function<void(ImageView&)>& change);

    Ui::ChannelImageCfg ui_;
    QButtonGroup sections_;
    QButtonGroup dayParts_;
    std::vector<ImageForm*> forms_; // by section
    ImageView view_;
    bool mayDiffer_ = false; // what the device has, after a change without an answer
    CJTPosition area_; // as drawn
    bool isAreaShown_ = false;
};
