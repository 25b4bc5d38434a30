/*
 * Sends a camera to a preset and polls the preset it reports until that is the awaited one or time
 * runs out. The awaited turn is kept by channel in the device context, which pages share, while
 * each object polls for itself. start() records the turn and calls follow(); goesOn() judges the
 * answers and removes the turn when it ends.
 */
#include "rules/presetturn.h"

#include "platform/config/ptz.h"

#include <QApplication>

using namespace JTDeviceIoCode;

PresetTurn::PresetTurn(CommonWidget* page, std::function<void(const View&)> arrived)
    : page_(page)
    , arrived_(std::move(arrived))
    , poller_(page, 1000)
{
}

bool PresetTurn::start(int preset)
{
    // In milliseconds. After 30 seconds the view reported then is accepted, even if it is unknown.
    constexpr int longestTurn = 30000;
    if (JTDevicePTZControl(page_->deviceHandle, JTPtzCommand::GotoPreset, page_->channel, 0, preset)
        != DeviceResult::Ok)
        return false;
    deviceContext().cameraTurns[page_->channel] = {preset, QDeadlineTimer(longestTurn)};
    follow();
    return true;
}

void PresetTurn::follow()
{
    poller_.stop();
    if (!target())
        return;
    CJTPTZSmartCurrentPreset request;
    request.channel = page_->channel;
    poller_.start(reading(page_, GetPTZSmartCurrentPreset, request), [this](const auto& answer) {
        const View view = answer.isOk() ? View(answer.record.number()) : View();
        // A dialog edits what is shown now.
        if (goesOn(view) || QApplication::activeModalWidget())
            return true;
        arrived_(view);
        return false;
    });
}

std::optional<int> PresetTurn::target() const
{
    const auto& turns = deviceContext().cameraTurns;
    const auto turn = turns.find(page_->channel);
    return turn == turns.end() ? std::nullopt : std::optional(turn->second.preset);
}

PresetTurn::View PresetTurn::view() const
{
    CJTPTZSmartCurrentPreset current;
    current.channel = page_->channel;
    if (!deviceContext().offers(FunctionOption::SmartPreset)
        || readConfig(page_->deviceHandle, GetPTZSmartCurrentPreset, current) != DeviceResult::Ok)
        return {};
    return current.number();
}

bool PresetTurn::goesOn(const View& view)
{
    auto& turns = deviceContext().cameraTurns;
    const auto turn = turns.find(page_->channel);
    if (turn == turns.end())
        return false; // another page has seen it arrive
    if (view != turn->second.preset && !turn->second.patience.hasExpired())
        return true;
    turns.erase(turn);
    return false;
}
