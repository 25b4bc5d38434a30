/*
 * Ties a group of widgets to one stream of a channel, the one picked in the stream box. setUp()
 * wires them once, setStreams() lists the streams of a channel just read, and offer() takes over
 * the picked stream and prepares lists, ranges and enabled states before the bindings fill in the
 * values. What the user sets goes to EncodingChoices as a function that works on a channel, so it
 * can be applied to a channel other than the one passed in. stream_ is 0 while there is no stream,
 * and the bindings then neither show nor set anything.
 */
#include "pages/channel/streameditor.h"

#include "page/numberchoices.h"
#include "page/resolutions.h"
#include "pages/channel/encodingoptions.h"
#include "platform/device/context.h"
#include "platform/kit/edits.h"

#include <QCheckBox>
#include <QLabel>
#include <QScopedValueRollback>
#include <QSize>
#include <QStackedWidget>

namespace {

QString rangeText(const Range& range, const QString& between = " ~ ")
{
    return QString::number(range.min) + between + QString::number(range.max);
}

bool isVariable(const CJTStreamCfg& stream)
{
    // A control that is forced wins over the one in the record, here as well as in enable().
    return forcedControl(stream).value_or(stream.brc) == BitRateControl::Variable;
}

// An emptied or half-typed number is no value.
std::optional<int> numberWithin(const Range& range, const QVariant& typed)
{
    bool isNumber = false;
    // toInt() gives 0 for a text that is no number, so without the flag a range that includes 0
    // would accept an empty field.
    const int number = typed.toString().toInt(&isNumber);
    return isNumber && range.contains(number) ? std::optional<int>(number) : std::nullopt;
}

}

void StreamEditor::setUp(const Widgets& widgets, Bindings<CJTChnCodeCfg>& fields, EncodingChoices& choices,
                         const std::function<void()>& edited)
{
    ui_ = widgets;
    choices_ = &choices;
    using Channel = CJTChnCodeCfg;
    using Field = EncodingChoices::Field;
    setChoices(ui_.control, {{"K6394_CBR", BitRateControl::Constant}, {"K6395_VBR", BitRateControl::Variable}});
    setChoices(ui_.quality, {{"K6315_Lowest", 0}, {"K6367_Low", 1}, {"K6240_Standard", 2},
                             {"K6314_Good", 3}, {"K6368_Better", 4}, {"K6313_Best", 5}});
    setChoices(ui_.rateMode, {{"K6721_GeneralMode", false}, {"K6722_CustomMode", true}});

    bind(fields, ui_.compression, Field::Compression,
         [this](const Channel& channel) { return offeredCompression(channel.stream(stream_).compression); },
         [this](Channel& channel, const QVariant& value) { chooseCompression(channel, stream_, value.toInt()); });
    bind(fields, ui_.profile, Field::Profile,
         [this](const Channel& channel) { return channel.stream(stream_).profile; },
         [this](Channel& channel, const QVariant& value) { chooseProfile(channel.stream(stream_), value.toInt()); });
    bind(fields, ui_.video, Field::Video,
         [this](const Channel& channel) { return channel.stream(stream_).videoEnable; },
         [this](Channel& channel, const QVariant& value) { channel.stream(stream_).videoEnable = value.toBool(); });
    bind(fields, ui_.audio, Field::Audio,
         [this](const Channel& channel) { return channel.stream(stream_).audioEnable; },
         [this](Channel& channel, const QVariant& value) { channel.stream(stream_).audioEnable = value.toBool(); });
    bind(fields, ui_.resolution, Field::Resolution,
         [this](const Channel& channel) {
             const auto options = resolutionOptions(channel, stream_);
             const auto* option = findResolution(options, channel.stream(stream_).size());
             // A size that isn't among the options leaves the box without a value, and bindRate()
             // ignores such a value on the way back.
             return option ? QVariant(QSize(option->size.width, option->size.height)) : QVariant();
         },
         [this](Channel& channel, const QVariant& value) {
             const QSize size = value.toSize();
             chooseResolution(channel, stream_, {size.width(), size.height()});
         });
    bind(fields, ui_.frameRate, Field::FrameRate,
         [this](const Channel& channel) { return frameRate(channel, stream_); },
         [this](Channel& channel, const QVariant& value) { chooseFrameRate(channel, stream_, value.toInt()); });
    bind(fields, ui_.control, Field::Control,
         [this](const Channel& channel) {
             return isVariable(channel.stream(stream_)) ? BitRateControl::Variable : BitRateControl::Constant;
         },
         [this](Channel& channel, const QVariant& value) { channel.stream(stream_).brc = value.toInt(); });
    // The mode is kept in typesBitrate_ and not in the channel. Switching to typed starts from the
    // bit rate in use, and switching back takes the listed rate of the stream's quality.
    bindRate(fields, ui_.rateMode, [this](const Channel&) { return typesBitrate_; },
         [this](Channel& channel, const QVariant& value) {
             typesBitrate_ = value.toBool();
             if (typesBitrate_)
                 typeBitrate(channel.stream(stream_).bitrate);
             else
                 listBitrate(channel.stream(stream_).quality);
         });
    bindRate(fields, ui_.quality, [this](const Channel& channel) { return quality(channel); },
         [this](Channel&, const QVariant& value) {
             const int quality = value.toInt();
             // While rates are listed, the quality picks the bit rate. Beside a typed rate it is a
             // choice of its own and leaves the rate alone.
             if (!typesBitrate_)
                 return listBitrate(quality);
             choices_->choose(Field::Quality, stream_, [stream = stream_, quality](Channel& channel) {
                 channel.stream(stream).quality = quality;
             });
         });
    bindRate(fields, ui_.bitrate,
         [this](const Channel& channel) {
             const Bitrates offered = bitrates(channel, stream_);
             // The quality is the index into the offered rates. Nothing is shown for a quality
             // beyond them.
             const int* bitrate = elementAt(offered, quality(channel));
             return bitrate ? QVariant(*bitrate) : QVariant();
         },
         [this](Channel& channel, const QVariant& value) {
             // The picked rate is turned back into a quality, so both boxes make the same kind of
             // choice through listBitrate().
             listBitrate(nearestQuality(bitrates(channel, stream_), value.toInt()));
         });
    bindRate(fields, ui_.typedBitrate, [this](const Channel& channel) { return channel.stream(stream_).bitrate; },
         [this](Channel& channel, const QVariant& value) {
             const auto typed = numberWithin(freeBitrates(channel, stream_), value);
             // This field stays bound while rates are listed, so the mode has to be checked, or
             // its number could replace the listed rate.
             if (typed && typesBitrate_)
                 typeBitrate(*typed);
         });
    bind(fields, ui_.gop, Field::Gop, [this](const Channel& channel) { return channel.stream(stream_).gop; },
         [this](Channel& channel, const QVariant& value) {
             CJTStreamCfg& shown = channel.stream(stream_);
             // With a range of 1 to 100, a typed 250 or an empty field leaves the old value in
             // place.
             shown.gop = numberWithin(gopRange(shown), value).value_or(shown.gop);
         });
    bind(fields, ui_.plus, Field::Plus, [this](const Channel& channel) { return channel.stream(stream_).plusEnable; },
         [this](Channel& channel, const QVariant& value) { switchPlus(channel.stream(stream_), value.toBool()); });

    // This one also hears changes made by code, which is why setStreams() blocks it. The signals
    // below come from the user only, so refilling the lists in offerChoices() doesn't call
    // `edited` again.
    QObject::connect(ui_.stream, qOverload<int>(&QComboBox::currentIndexChanged), ui_.stream, edited);
    for (QComboBox* box : {ui_.compression, ui_.profile, ui_.resolution, ui_.frameRate, ui_.control, ui_.rateMode,
                           ui_.quality, ui_.bitrate})
        QObject::connect(box, qOverload<int>(&QComboBox::activated), box, edited);
    QObject::connect(ui_.plus, &QCheckBox::clicked, ui_.plus, edited);
    for (QWidget* edit : {ui_.typedBitrate, ui_.gop})
        onUserEdit(edit, edited);
}

// For a widget with a field of its own: wraps `set` into a choice for that field and the present
// stream, then binds it as bindRate() does.
void StreamEditor::bind(Bindings<CJTChnCodeCfg>& fields, QWidget* widget, EncodingChoices::Field field, const Get& get,
                        const Set& set)
{
    bindRate(fields, widget, get, [=](const CJTChnCodeCfg&, const QVariant& value) {
        choices_->choose(field, stream_, [=, stream = stream_](CJTChnCodeCfg& channel) {
            // `get` and `set` read stream_, but the choice may be applied when another stream is
            // shown. stream_ is therefore set to the stream the choice was made for and goes back
            // by itself at the end.
            const QScopedValueRollback<int> chosenFor(stream_, stream);
            if (get(channel) != value) // else the channel may hold more than is shown
                set(channel, value);
        });
    });
}

void StreamEditor::bindRate(Bindings<CJTChnCodeCfg>& fields, QWidget* widget, const Get& get, const Set& choose)
{
    // Without a stream `get` isn't called at all, so the getters may use channel.stream(stream_)
    // unchecked.
    fields.bindValue(widget, [this, get](const CJTChnCodeCfg& channel) { return stream_ ? get(channel) : QVariant(); },
                     [this, choose](CJTChnCodeCfg& channel, const QVariant& value) {
                         if (stream_ && value.isValid())
                             choose(channel, value);
                     });
}

// Stays as it is, whatever picture is chosen.
void StreamEditor::typeBitrate(int bitrate)
{
    choices_->choose(EncodingChoices::Bitrate, stream_, [stream = stream_, bitrate](CJTChnCodeCfg& channel) {
        chooseBitrate(channel, stream, bitrate);
    });
}

// Makes the bit rate follow a quality instead of a number. It uses the same field as
// typeBitrate(), as both decide the one bit rate of the stream.
void StreamEditor::listBitrate(int quality)
{
    choices_->choose(EncodingChoices::Bitrate, stream_, [stream = stream_, quality](CJTChnCodeCfg& channel) {
        // A channel that already has a listed rate of this quality is left as it is. A typed rate
        // is replaced even if its quality matches.
        if (currentQuality(channel, stream) != quality || isTypedBitrate(channel, stream))
            chooseQuality(channel, stream, quality);
    });
}

void StreamEditor::setStreams(const std::vector<Choice>& streams)
{
    const QSignalBlocker quiet(ui_.stream);
    const QVariant before = ui_.stream->currentData();
    setChoices(ui_.stream, streams);
    // Keeps the stream picked before if the new list has it. Otherwise findData() gives -1, which
    // becomes 0, the first entry.
    ui_.stream->setCurrentIndex(std::max(0, ui_.stream->findData(before)));
    // Makes the next offer() see a new stream even if the same one is picked, so that the bit rate
    // mode is taken from the new channel.
    stream_ = 0;
}

void StreamEditor::offer(const CJTChnCodeCfg& channel, bool isNetwork)
{
    const int chosen = ui_.stream->currentData().toInt();
    // The mode is read from the channel only when the stream changes. Doing it at each call would
    // undo what the user picked in the mode box.
    if (stream_ != chosen) {
        stream_ = chosen;
        typesBitrate_ = stream_ && isTypedBitrate(channel, stream_);
        // A typed rate found in the channel becomes a choice at once, so that it holds when the
        // user then picks another resolution.
        if (typesBitrate_)
            typeBitrate(channel.stream(stream_).bitrate);
    }
    offerChoices(channel);
    enable(channel, isNetwork);
}

// As the bit rate in use has it, or as the user chose it beside a typed one.
int StreamEditor::quality(const CJTChnCodeCfg& channel) const
{
    return typesBitrate_ ? channel.stream(stream_).quality : currentQuality(channel, stream_);
}

void StreamEditor::offerChoices(const CJTChnCodeCfg& channel)
{
    ui_.rate->setCurrentIndex(typesBitrate_);
    // Has to return before the code below, which asks for the stream by its number.
    if (!stream_) {
        for (QComboBox* box : {ui_.compression, ui_.profile, ui_.resolution, ui_.frameRate, ui_.bitrate})
            setChoices(box, {});
        for (QLabel* range : {ui_.qualityRange, ui_.typedRange, ui_.gopRange})
            range->clear();
        return;
    }

    setChoices(ui_.compression, compressionChoices(channel, stream_));
    setChoices(ui_.profile, profileChoices(channel, stream_));
    std::vector<Choice> resolutions;
    for (const CJTResolutionInfo& each : resolutionOptions(channel, stream_)) {
        const auto [width, height] = each.size;
        resolutions.push_back({resolutionLabel(width, height, 0, true), QSize(width, height)});
    }
    setChoices(ui_.resolution, resolutions);
    setChoices(ui_.frameRate, numberChoices({1, frameRateLimit(channel, stream_)}));
    std::vector<Choice> rates;
    for (int bitrate : bitrates(channel, stream_)) {
        // Rates of 0 are left out, so a place in this list is not a quality. Of 0, 512 and 1024
        // the box lists two, and 512 is first there but has quality 1. Each entry therefore
        // carries its rate as value.
        if (bitrate > 0)
            rates.push_back({QString::number(bitrate), bitrate});
    }
    setChoices(ui_.bitrate, rates);

    const Range typed = freeBitrates(channel, stream_);
    ui_.typedBitrate->setRange(typed.min, typed.max);
    ui_.typedRange->setText(rangeText(typed));
    ui_.qualityRange->setText(rangeText(qualityRange(channel, stream_, quality(channel))));
    const Range gop = gopRange(channel.stream(stream_));
    ui_.gop->setRange(gop.min, gop.max);
    ui_.gopRange->setText(rangeText(gop, "~"));
}

void StreamEditor::enable(const CJTChnCodeCfg& channel, bool isNetwork)
{
    // Without a stream a default record stands in, so the conditions below need no further check
    // before reading it.
    const CJTStreamCfg shown = stream_ ? channel.stream(stream_) : CJTStreamCfg();
    const bool isAlarm = stream_ == AlarmStream;
    // The alarm stream of a network channel can't choose compression, profile or resolution here.
    const bool followsMain = isAlarm && isNetwork;
    const bool isMjpeg = shown.compression == Compression::Mjpeg;

    ui_.stream->setEnabled(stream_);
    // The count is that of the list just filled, so offerChoices() has to run before enable(). An
    // alarm stream with several compressions to list can't change its own.
    ui_.compression->setEnabled(shown.compressionEditable && !followsMain
                                && !(isAlarm && ui_.compression->count() > 1));
    ui_.profile->setEnabled(shown.profileEditable && !followsMain && !isMjpeg);
    // A main stream without picture is none, and recorders of one kind only need their sub stream as well.
    ui_.video->setEnabled(shown.videoEditable
                          && (stream_ == ThirdStream || (stream_ == SubStream && deviceContext().deviceInfo.bIsUvr())));
    ui_.audio->setEnabled(shown.audioEditable && !isAlarm);
    ui_.resolution->setEnabled(stream_ && !followsMain);
    ui_.frameRate->setEnabled(stream_);
    ui_.control->setEnabled(shown.brcEditable && !forcedControl(shown));
    // Variable control leaves the quality to the user and constant control the bit rate, so one of
    // the two is open for any stream.
    ui_.quality->setEnabled(stream_ && isVariable(shown));
    ui_.bitrate->setEnabled(stream_ && !isVariable(shown));
    ui_.gop->setEnabled(stream_ && !shown.plusEnable && !isMjpeg);
    ui_.profile->setVisible(shown.profileOffered);
    ui_.plus->setVisible(shown.plusOffered);
    for (QWidget* each : std::initializer_list<QWidget*>{ui_.rateMode, ui_.qualityRange})
        each->setVisible(channel.freeBitrate);
}
