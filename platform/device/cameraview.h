#pragma once

#include "platform/base/values.h"

#include <functional>

inline namespace brindle {

// Where a camera looks, as long as a test picture stands for its stream: turned by so many widths and heights of
// the picture to the right and up.
struct CameraView {
    double pan = 0;
    double tilt = 0;
    double zoom = 1;
};

// What its image settings make of the picture. Colours go from 0 to 100; 50 leaves them as they are.
struct CameraLook {
    int brightness = 50;
    int contrast = 50;
    int saturation = 50;
    bool isUpsideDown = false;
    bool isMirrored = false;
    int quarterTurns = 0;

    auto tie() const { return std::tie(brightness, contrast, saturation, isUpsideDown, isMirrored, quarterTurns); }
};

// Asked for each frame, with the channel counted from 0. All are for the user-interface thread.
void setCameraViews(std::function<CameraView(int channel)> views);
CameraView cameraView(int channel);
void setCameraLooks(std::function<CameraLook(int channel)> looks);
CameraLook cameraLook(int channel);

}
