#pragma once

#include <functional>

// Where a camera looks, as long as a test picture stands for its stream: turned by so many widths and heights of
// the picture to the right and up.
struct CameraView {
    double pan = 0;
    double tilt = 0;
    double zoom = 1;
};

// Asked for each frame, with the channel counted from 0. Both are for the user-interface thread.
void setCameraViews(std::function<CameraView(int channel)> views);
CameraView cameraView(int channel);
