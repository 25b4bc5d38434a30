/*
 * Keeps one replaceable callback for each type of answer and returns a default answer while none
 * is set.
 */
#include "platform/device/cameraview.h"

inline namespace brindle {

// Each Answer type gets its own static function, so setting the views leaves the looks alone.
template <class Answer>
static std::function<Answer(int)>& source()
{
    static std::function<Answer(int)> answers;
    return answers;
}

template <class Answer>
static Answer ask(int channel)
{
    return source<Answer>() ? source<Answer>()(channel) : Answer();
}

void setCameraViews(std::function<CameraView(int)> views)
{
    source<CameraView>() = std::move(views);
}

CameraView cameraView(int channel)
{
    return ask<CameraView>(channel);
}

void setCameraLooks(std::function<CameraLook(int)> looks)
{
    source<CameraLook>() = std::move(looks);
}

CameraLook cameraLook(int channel)
{
    return ask<CameraLook>(channel);
}

}
