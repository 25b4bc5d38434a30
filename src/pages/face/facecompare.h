#pragma once

#include "page/picturepage.h"
#include "platform/config/face.h"
#include "ui_facecompare.h"

// What a channel does when it sees a face that is, or is not, in one of the databases.
class smarteventfacecompare : public PicturePage<FaceCompareRecord> {
    Q_OBJECT

public:
    explicit smarteventfacecompare(QWidget* parent = nullptr);

    // To channels that the user chooses.
    void copy();

protected:
    void fill() override;
    bool check(FaceCompareRecord& edited) override;

private:
    void updateSubtype();
    void chooseDatabases();

    Ui::smarteventfacecompare ui_;
};
