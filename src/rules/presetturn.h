#pragma once

#include "page/background.h"

#include <optional>

// Turns the camera of a page's channel to presets. A camera may keep a rule for each, and answers with that of the
// old view until it reports the new one. So all pages of the channel wait for it, whichever has sent it.
class PresetTurn {
public:
    // A preset's number, 0 for a place that is none, or nothing when the device doesn't say.
    using View = std::optional<int>;

    // `arrived` gets the view that the camera has in the end, also when it isn't the one that was chosen.
    PresetTurn(CommonWidget* page, std::function<void(const View&)> arrived);

    bool start(int preset); // false when the camera refuses
    // For the channel that the page shows now.
    void follow();
    bool isAwaited() const { return poller_.isRunning() || target(); }
    std::optional<int> target() const;
    View view() const;

private:
    bool goesOn(const View& view);

    CommonWidget* page_;
    const std::function<void(const View&)> arrived_;
    Poller poller_;
};
