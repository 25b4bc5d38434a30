#pragma once

#include "page/channels.h"
#include "page/liveview.h"
#include "page/settingspage.h"

// Settings that the user draws on a channel's live view.
template <class Record>
class PicturePage : public RecordPage<Record> {
protected:
    static constexpr int AnyChannel = -1;

    // Channels of fish-eye cameras say by the function's number whether they have the settings.
    PicturePage(const RecordPlace& place, int function, QWidget* parent)
        : RecordPage<Record>(place, parent)
        , function_(function)
    {
    }

    void showPicture(QWidget* host, QComboBox* channels)
    {
        this->createVideoPanel(host);
        this->selectWith(channels, channelChoices());
    }

    bool load() override
    {
        // Another channel's figures have no business on this one's picture.
        if (!this->isLoaded())
            this->drawRegion(nullptr);
        return (function_ == AnyChannel || isFishEyeChannelShown(this->deviceHandle, this->channel, function_))
            && RecordPage<Record>::load();
    }

    // Figures that the user has left alone are not taken back, so that they stay in the record as they were read.
    struct Figure {
        explicit Figure(int type)
            : region(type)
        {
        }
        DrawRegion region;
        std::vector<QPoint> drawn;
    };

    void draw(Figure& figure)
    {
        this->drawRegion(&figure.region);
        this->readRegion(&figure.region);
        figure.drawn = figure.region.points;
    }

    // Whether the figure is another one than was drawn; its region then says which.
    bool isEdited(Figure& figure)
    {
        this->readRegion(&figure.region);
        return figure.region.points != figure.drawn;
    }

private:
    const int function_;
};
