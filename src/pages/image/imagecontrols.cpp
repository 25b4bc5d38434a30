/*
 * Makes the common kinds of form row. row() fills in the parts shared by all kinds, and the list
 * and slider makers add functions that read and write one profile field through a member pointer.
 * Callers then refine the result with the chained methods, which return changed copies, so a
 * result that isn't used is lost.
 */
#include "pages/image/imagecontrols.h"

using Control = ImageControl;

ImageControl ImageControl::needs(ImageAbility ability) const
{
    // This replaces the offered test instead of adding to it, so of two calls only the last
    // counts. A row that fails it stays visible but disabled.
    return with(&ImageControl::offered, [ability](const ImageView& view) { return view.info().offers(ability); });
}

ImageControl row(Control::Kind kind, const QStringList& names, const Caption& label, quint32 section)
{
    const auto always = [](const ImageView&) { return true; };
    Control control;
    control.kind = kind;
    control.names = names;
    control.label = label.name;
    control.text = [key = QString(label.text)](const ImageView&) { return key; };
    control.section = [section](const ImageView&) { return section; };
    // The form calls these three tests without checking them, so they must never be empty. get,
    // set, choices and range stay empty here; calling an empty std::function throws, so the caller
    // must supply those its kind uses.
    control.offered = control.enabled = control.shown = always;
    return control;
}

ImageControl list(const char* name, const Caption& label, quint32 section, int CJTImageInfo::*field,
                  const Control::Of<std::vector<Choice>>& choices)
{
    Control control = row(Control::List, {name}, label, section);
    control.get = [field](const ImageView& view) { return view.info().*field; };
    control.set = [field](ImageView& view, int value) { view.info().*field = value; };
    control.choices = choices;
    return control;
}

ImageControl list(const char* name, const Caption& label, quint32 section, int CJTImageInfo::*field,
                  quint32 CJTImageInfo::*mask, const std::vector<Choice>& choices)
{
    // The mask is read at each call, so the choices follow the profile shown.
    return list(name, label, section, field,
                [mask, choices](const ImageView& view) { return offered(choices, view.info().*mask); });
}

ImageControl slider(const char* name, const char* edit, const Caption& label, quint32 section,
                    int CJTImageInfo::*field, Range range)
{
    Control control = row(Control::Slider, {name, edit}, label, section);
    control.get = [field](const ImageView& view) { return view.info().*field; };
    control.set = [field](ImageView& view, int value) { view.info().*field = value; };
    control.range = [range](const ImageView&) { return range; };
    return control;
}

ImageControl slider(const char* name, const char* edit, const Caption& label, quint32 section,
                    Ranged CJTImageInfo::*field)
{
    Control control = row(Control::Slider, {name, edit}, label, section);
    control.get = [field](const ImageView& view) { return (view.info().*field).value; };
    control.set = [field](ImageView& view, int value) { (view.info().*field).value = value; };
    control.range = [field](const ImageView& view) { return (view.info().*field).range(); };
    return control;
}

const std::vector<Choice>& lampModes()
{
    static const std::vector<Choice> modes = {
        {"K0070_Close", LampMode::Off}, {"K6233_Manual", LampMode::Manual}, {"K6337_Auto", LampMode::Auto}};
    return modes;
}

QTime clockTime(const CJTTime& time)
{
    // QTime accepts hours 0 to 23, so 24:00:00 is invalid and becomes 00:00, while 23:59:59 passes
    // unchanged.
    const QTime clock(time.hour, time.minute, time.second);
    return clock.isValid() ? clock : QTime(0, 0);
}
