#include "platform/device/cameraview.h"

static std::function<CameraView(int)>& source()
{
    static std::function<CameraView(int)> views;
    return views;
}

void setCameraViews(std::function<CameraView(int)> views)
{
    source() = std::move(views);
}

CameraView cameraView(int channel)
{
    return source() ? source()(channel) : CameraView();
}
