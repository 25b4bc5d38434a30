/*
 * Moves a camera for as long as a button is held. An event filter on the buttons turns a press
 * into a start command, and a release, or anything else that takes the button away, into a stop
 * command. movement_ remembers the running movement with its device, channel and speed, so that
 * the stop goes where the start went. The slider's value is kept in step_ for the next movement.
 */
#include "pages/ptz/steering.h"

#include "page/form.h"

#include <QEvent>

PTZCommon::PTZCommon(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    finishForm(this);
    createVideoPanel(ui_.labelPreview);

    ui_.hsPtzStepAdjust->setBoundEdit(ui_.lineEditStep);
    ui_.hsPtzStepAdjust->setRange(1, 8);
    ui_.hsPtzStepAdjust->setValue(step_);
    connect(ui_.hsPtzStepAdjust, &QSlider::sliderReleased, this, &PTZCommon::takeSpeed);
    ui_.hsPtzStepAdjust->installEventFilter(this);

    // Keyed by the object that the event filter is given, so one lookup tells both whether it is a
    // steering button and which command it has.
    commands_ = {{ui_.btnPtzUp, JTPtzCommand::Up},
                 {ui_.btnPtzDown, JTPtzCommand::Down},
                 {ui_.btnPtzLeft, JTPtzCommand::Left},
                 {ui_.btnPtzRight, JTPtzCommand::Right},
                 {ui_.btnPtzZoomOut, JTPtzCommand::ZoomOut},
                 {ui_.btnPtzZoomIn, JTPtzCommand::ZoomIn},
                 {ui_.btnFocusOut, JTPtzCommand::FocusOut},
                 {ui_.btnFocusIn, JTPtzCommand::FocusIn},
                 {ui_.btnApertureOut, JTPtzCommand::ApertureOut},
                 {ui_.btnApertureIn, JTPtzCommand::ApertureIn}};
    for (const auto& [button, command] : commands_)
        button->installEventFilter(this);
    // Another channel is shown, or the device goes.
    connect(this, &CommonWidget::notePreview, this, &PTZCommon::stopMoving);
}

PTZCommon::~PTZCommon()
{
    // A camera still moving would otherwise go on after the panel is gone.
    stopMoving();
}

void PTZCommon::takeSpeed()
{
    // A running movement keeps the speed with which it began; the new one counts from the next
    // press.
    step_ = ui_.hsPtzStepAdjust->value();
    ui_.hsPtzStepAdjust->setToolTip(QString::number(step_));
}

bool PTZCommon::eventFilter(QObject* watched, QEvent* event)
{
    // A click beside the handle moves it without holding it.
    if (watched == ui_.hsPtzStepAdjust && event->type() == QEvent::MouseButtonRelease)
        takeSpeed();
    const auto button = commands_.find(watched);
    if (button == commands_.end())
        return false;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick: // the second of two quick presses
        // The filter sees the press before the button does, even on a disabled button that would
        // ignore it.
        if (static_cast<QWidget*>(watched)->isEnabled())
            startMoving(button->second);
        break;
    // The release may never come when the button goes away under the mouse.
    case QEvent::MouseButtonRelease:
    // Also comes when a button is enabled, which does no harm: stopMoving() sends nothing while no
    // movement runs.
    case QEvent::EnabledChange:
    case QEvent::Hide:
    case QEvent::WindowDeactivate:
        stopMoving();
        break;
    default:
        break;
    }
    // The event is passed on, so that buttons and slider still react as usual.
    return false;
}

void PTZCommon::startMoving(JTPtzCommand command)
{
    if (movement_)
        return; // another mouse button
    // What a silent device isn't asked for needs no stop, either.
    askDevice([&] {
        // Noted before the command is sent, so a stop follows even if the start reports a failure.
        movement_ = {deviceHandle, channel, command, step_};
        return JTDevicePTZControl(deviceHandle, command, channel, 0, step_, false);
    });
}

void PTZCommon::stopMoving()
{
    // Emptied before the command goes out, so a release followed by a hide sends one stop. The
    // last argument tells a stop, true, from a start, false.
    if (const auto moving = std::exchange(movement_, {}))
        JTDevicePTZControl(moving->device, moving->command, moving->channel, 0, moving->speed, true);
}
