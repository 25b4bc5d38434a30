#include "pages/storage/recordcontrol.h"

#include "dialogs/formparts.h"

#include <QRadioButton>

namespace {

constexpr int ChannelsInBand = 16;
constexpr int RowHeight = 20;

const struct {
    int type;
    const char* text;
} types[] = {
    {RecordBySchedule, "K6199_Schedule"},
    {RecordAlways, "K6233_Manual"},
    {RecordNever, "K6203_Stop"},
};

QVBoxLayout* makeColumn(QWidget* parent)
{
    auto* column = new QVBoxLayout(parent);
    column->setContentsMargins(0, 0, 0, 10);
    column->setSpacing(12);
    return column;
}

// Names the rows of a band.
QWidget* makeHeader(QWidget* parent)
{
    auto* header = new QWidget(parent);
    QVBoxLayout* column = makeColumn(header);
    column->setContentsMargins(0, 0, 12, 10);
    const auto add = [&](const char* text) {
        auto* label = makeWidget<QLabel>(header, {}, text);
        label->setFixedHeight(RowHeight);
        column->addWidget(label);
    };
    add("K6335_Mode");
    for (const auto& each : types)
        add(each.text);
    return header;
}

}

ChannelRecordControl::ChannelRecordControl(int channel, QWidget* parent)
    : QWidget(parent)
    , channel_(channel)
{
    const bool isAll = channel == AllChannels;
    QVBoxLayout* column = makeColumn(this);
    auto* title = makeWidget<QLabel>(this, {}, isAll ? "K0019_All" : QString::number(channel + 1));
    title->setFixedHeight(RowHeight);
    column->addWidget(title, 0, Qt::AlignHCenter);
    for (const auto& each : types) {
        auto* button = new QRadioButton(this);
        button->setFixedHeight(RowHeight);
        types_.addButton(button, each.type);
        column->addWidget(button, 0, Qt::AlignHCenter);
    }
    connect(&types_, &QButtonGroup::idClicked, this, [this](int type) { Q_EMIT selectedType(type, channel_); });
}

RecordControl::RecordControl(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetRecordCtrl, parent)
{
    setUp(ui_, ui_.label_note, ui_.btn_save, ui_.btn_refresh);
    auto* grid = new QGridLayout(ui_.groupBox);
    grid->setHorizontalSpacing(3);
    all_ = new ChannelRecordControl(ChannelRecordControl::AllChannels, ui_.groupBox);
    grid->addWidget(all_, 0, 1);
    for (int channel = 0; channel < deviceContext().deviceInfo.channelCount(); ++channel) {
        const int band = channel / ChannelsInBand;
        if (channel % ChannelsInBand == 0)
            grid->addWidget(makeHeader(ui_.groupBox), band, 0);
        channels_.push_back(new ChannelRecordControl(channel, ui_.groupBox));
        grid->addWidget(channels_.back(), band, 2 + channel % ChannelsInBand);
    }
    grid->setColumnStretch(2 + ChannelsInBand, 1);
    for (ChannelRecordControl* each : ui_.groupBox->findChildren<ChannelRecordControl*>())
        connect(each, &ChannelRecordControl::selectedType, this, &RecordControl::select);
}

void RecordControl::fill()
{
    for (ChannelRecordControl* each : channels_) {
        const auto type = record().types.find(each->channel());
        each->setType(type == record().types.end() ? int(NoRecordMode) : type->second);
    }
    showCommonType();
}

void RecordControl::select(int type, int channel)
{
    if (channel == ChannelRecordControl::AllChannels) {
        for (ChannelRecordControl* each : channels_)
            each->setType(type);
    } else {
        showCommonType();
    }
}

void RecordControl::showCommonType()
{
    const int first = channels_.empty() ? NoRecordMode : channels_.front()->type();
    const bool same = std::all_of(channels_.begin(), channels_.end(),
                                  [first](const ChannelRecordControl* each) { return each->type() == first; });
    all_->setType(same ? first : NoRecordMode);
}

bool RecordControl::check(CJTRecordCtrl& edited)
{
    for (const ChannelRecordControl* each : channels_) {
        // A mode that we don't know stays as the device has it.
        if (each->type() != NoRecordMode)
            edited.types[each->channel()] = each->type();
    }
    return true;
}
