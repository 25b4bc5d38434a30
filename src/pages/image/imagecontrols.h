#pragma once

#include "page/texts.h"
#include "platform/config/image.h"
#include "platform/device/iocodes.h"

#include <QTime>

#include <functional>

// The image settings of a channel, and which of its profiles is shown.
struct ImageView {
    CJTCameraImageChnCfg channel;
    int mode = ImageMode::Auto;
    int dayPart = DayPart::Day;
    bool rightLamp = false; // the one of two lamps whose brightness is shown

    bool hasProfile() const { return channel.GetImageInfo(mode, dayPart) != nullptr; }
    const CJTImageInfo& info() const { return *channel.GetImageInfo(mode, dayPart); }
    CJTImageInfo& info() { return *channel.GetImageInfo(mode, dayPart); }
};

// One row of the image form: its widgets, the setting that they edit, and when they are there. All of it is worked
// out from the settings, so that a row never depends on what was shown before.
struct ImageControl {
    template <class T>
    using Of = std::function<T(const ImageView&)>;
    using Test = Of<bool>;

    enum Kind {
        List,
        Slider, // with an edit beside it
        Number,
        Pair, // of buttons, for the values 0 and 1
        Button,
        Heading,
        Note,
        Times, // only shown
    };

    Kind kind = List;
    QStringList names; // of its widgets
    QString label;
    Of<QString> text; // of the label, as key
    // The operation that stores the setting; 0 for one that only the form has.
    Of<quint32> section;
    Of<int> get;
    std::function<void(ImageView&, int)> set;
    Of<std::vector<Choice>> choices; // of a list or a pair
    Of<Range> range;
    Of<std::pair<CJTTime, CJTTime>> times;

    Of<int> display; // when that is not always the value stored
    Test offered;    // else the row is disabled
    Test enabled;
    Test shown;
    // Why a value can't be chosen now, as key.
    std::function<QString(const ImageView&, int)> refusal;
    // Other rows belong to the choice, so that it goes back at once when the device refuses it.
    bool leads = false;
    // What the user should know after a choice, as key.
    Of<QString> notice;

    // These add to a row.
    ImageControl needs(ImageAbility ability) const;
    ImageControl enableWhen(const Test& test) const { return with(&ImageControl::enabled, test); }
    ImageControl showWhen(const Test& test) const { return with(&ImageControl::shown, test); }
    ImageControl displays(const Of<int>& value) const { return with(&ImageControl::display, value); }
    ImageControl leading() const { return with(&ImageControl::leads, true); }
    ImageControl labelled(const Of<QString>& key) const { return with(&ImageControl::text, key); }
    ImageControl notes(const Of<QString>& key) const { return with(&ImageControl::notice, key); }
    template <class Refusal>
    ImageControl refuses(Refusal refusal) const
    {
        return with(&ImageControl::refusal, refusal);
    }

    // Whether the row gives the user something to set.
    bool isUsable(const ImageView& view) const
    {
        return kind != Heading && kind != Note && shown(view) && offered(view);
    }

private:
    template <class Member, class Value>
    ImageControl with(Member member, const Value& value) const
    {
        ImageControl changed = *this;
        changed.*member = value;
        return changed;
    }
};

struct Caption {
    const char* name;
    const char* text;
};

// Rows whose setting is one field of the profile.
ImageControl list(const char* name, const Caption& label, quint32 section, int CJTImageInfo::*field,
                  quint32 CJTImageInfo::*mask, const std::vector<Choice>& choices);
ImageControl list(const char* name, const Caption& label, quint32 section, int CJTImageInfo::*field,
                  const ImageControl::Of<std::vector<Choice>>& choices);
ImageControl slider(const char* name, const char* edit, const Caption& label, quint32 section,
                    int CJTImageInfo::*field, Range range);
ImageControl slider(const char* name, const char* edit, const Caption& label, quint32 section,
                    Ranged CJTImageInfo::*field);
// Others, to be completed.
ImageControl row(ImageControl::Kind kind, const QStringList& names, const Caption& label, quint32 section = 0);

// What lamps can be set to.
const std::vector<Choice>& lampModes();

// The rows of each section.
std::vector<ImageControl> colorControls();
std::vector<ImageControl> exposureControls();
std::vector<ImageControl> backlightControls();
std::vector<ImageControl> whiteBalanceControls();
std::vector<ImageControl> dayNightControls();
std::vector<ImageControl> illuminationControls();
std::vector<ImageControl> videoControls();
std::vector<ImageControl> enhancementControls();

// As time edits show it; they have no 24:00.
QTime clockTime(const CJTTime& time);

// Whether the user places the area that backlight compensation looks at.
bool usesBacklightArea(const ImageView& view);

// Where the schedule of the lights is: with the profile, or with the recorder.
bool hasScheduleInProfile(const CJTImageInfo& info);
bool hasScheduleInRecorder(const CJTImageInfo& info);
