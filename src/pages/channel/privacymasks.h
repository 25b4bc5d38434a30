#pragma once

#include "page/picturepage.h"
#include "platform/config/picture.h"
#include "ui_privacymasks.h"

// The rectangles of a channel's picture that nobody gets to see.
class areaCover : public PicturePage<CJTChannelAreaCover> {
    Q_OBJECT

public:
    explicit areaCover(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTChannelAreaCover& edited) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void deleteSelected() { showDrawItem(DrawRegion::Covers, 0, 0, false); }

    Ui::areaCover ui_;
    Figure masks_{DrawRegion::Covers};
};
