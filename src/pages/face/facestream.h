#pragma once

#include "page/background.h"
#include "page/settingspage.h"
#include "platform/config/face.h"
#include "ui_facestream.h"

// Which channels send videos or pictures of faces, within what the device can do at once.
class FaceStreamSetting : public RecordPage<FaceDetectionStream> {
    Q_OBJECT

public:
    explicit FaceStreamSetting(QWidget* parent = nullptr);

    int writeRecord(int channel, FaceDetectionStream& streams) override;

protected:
    bool load() override;
    void fill() override;
    bool check(FaceDetectionStream& edited) override;
    void saved() override { noteSuccess("K2355_SaveSuccessfully"); }
    void sendFailed(int) override { noteError("K2357_SaveFailed"); }

private:
    void showState(const FaceDetectionStreamState& state);
    void updateLimit();
    quint64 chosen(int column) const;

    Ui::FaceStreamSetting ui_;
    FaceDetectionStreamState state_;
    Poller poller_{this, 2000};
};
