#pragma once

#include "page/settingspage.h"
#include "platform/config/face.h"
#include "ui_faceadvance.h"

// When and how a channel takes snapshots of faces.
class FaceDetectAdvance : public RecordPage<CJTFaceDetectAdvance> {
    Q_OBJECT

public:
    explicit FaceDetectAdvance(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool check(CJTFaceDetectAdvance& edited) override;

private:
    void showModeRows();

    Ui::FaceDetectAdvance ui_;
};
