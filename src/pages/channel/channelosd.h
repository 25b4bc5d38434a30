#pragma once

#include "page/picturepage.h"
#include "platform/config/picture.h"
#include "ui_channelosd.h"

// A channel's name, and where the picture shows it and the time.
class ChannelOSDCfg : public PicturePage<CJTChnOSDCfg> {
    Q_OBJECT

public:
    explicit ChannelOSDCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTChnOSDCfg& edited) override;

private:
    // A text on the picture, which the user can move while it is on.
    struct Title {
        QCheckBox* box;
        CJTOSDWidget CJTChnOSDCfg::*widget;
        bool CJTChnOSDCfg::*offered;
        bool CJTChnOSDCfg::*movable;
        Figure marker;
    };

    bool isMarked(const Title& title) const
    {
        return record().*title.offered && record().*title.movable && title.box->isChecked();
    }
    void showMarker(Title& title);

    Ui::ChannelOSDCfg ui_;
    std::vector<Title> titles_;
};
