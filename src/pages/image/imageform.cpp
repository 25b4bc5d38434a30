/*
 * Turns a list of ImageControl rows into widgets and keeps them in step with the settings. open()
 * builds the widgets once and then shows the view; later changes come in through showSettings(),
 * which asks each row's functions anew. User input leaves as the signals edited() and emptied().
 * The form never calls a row's setter, so whoever receives the signal has to store the value and
 * show the settings again.
 */
#include "pages/image/imageform.h"

#include "dialogs/formparts.h"
#include "page/widgetvalue.h"
#include "platform/kit/buttons.h"
#include "platform/kit/edits.h"

#include <QGridLayout>
#include <QLabel>
#include <QRadioButton>
#include <QTimeEdit>

namespace {

constexpr int RowHeight = 31;
constexpr int LabelWidth = 150;
constexpr int EditWidth = 50;

bool isText(const ImageControl& control)
{
    return control.kind == ImageControl::Heading || control.kind == ImageControl::Note;
}

}

ImageForm::ImageForm(const std::vector<ImageControl>& controls, QWidget* parent)
    : QWidget(parent)
{
    // All rows are added before any widget exists. The vector must not grow later, because
    // addFields() hands out references to the controls in it.
    for (const ImageControl& control : controls)
        rows_.push_back({control, nullptr, {}, nullptr});
}

void ImageForm::open(const ImageView& view)
{
    // The layout doubles as the mark that the widgets exist, since build() installs it.
    if (!layout())
        build();
    showSettings(view);
}

void ImageForm::build()
{
    // Three columns: label, field, and the edit beside a slider. Rows of pure text span all three
    // and get no fields.
    auto* grid = new QGridLayout(this);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->setColumnMinimumWidth(0, LabelWidth);
    grid->setColumnStretch(1, 1);
    int line = 0;
    for (Row& row : rows_) {
        row.label = makeWidget<QLabel>(this, row.control.label);
        row.label->setWordWrap(true);
        if (isText(row.control)) {
            row.label->setProperty("heading", row.control.kind == ImageControl::Heading);
            grid->addWidget(row.label, line, 0, 1, 3);
        } else {
            grid->addWidget(row.label, line, 0);
            addFields(row, grid, line);
        }
        ++line;
    }
    // An empty row below the last one takes the spare height, which keeps the others together at
    // the top.
    grid->setRowStretch(line, 1);
}

// Rows stay where they are, so that signals may refer to them.
void ImageForm::addFields(Row& row, QGridLayout* grid, int line)
{
    const ImageControl& control = row.control;
    // Lists and sliders go straight into the grid so that their columns line up. The other kinds
    // get a box of their own; for wide rows it stays null, which showSettings() checks.
    const bool isWide = control.kind == ImageControl::List || control.kind == ImageControl::Slider;
    // Radio buttons exclude each other within their widget.
    QWidget* place = isWide ? this : row.box = new QWidget(this);
    const auto name = [&](int index) { return control.names[index]; };
    // toInt() gives 0 when it fails, so without the flag an empty edit would be reported as the
    // value 0. With it, "12" arrives as edited(control, 12) and empty text as emptied().
    const auto report = [this, &control](QWidget* widget) {
        onUserEdit(widget, [this, &control, widget] {
            bool isNumber = false;
            const int value = widgetValue(widget).toInt(&isNumber);
            if (isNumber)
                Q_EMIT edited(control, value);
            else
                Q_EMIT emptied();
        });
    };
    switch (control.kind) {
    case ImageControl::List: {
        auto* box = makeWidget<QComboBox>(place, name(0));
        // A long choice must not widen the page.
        box->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
        box->setMinimumHeight(RowHeight);
        report(box);
        row.fields = {box};
        grid->addWidget(box, line, 1, 1, 2);
        break;
    }
    case ImageControl::Slider: {
        auto* slider = makeWidget<JTSliderWithEdit>(place, name(0));
        auto* edit = makeWidget<LineEditByLimit>(place, name(1));
        edit->setFixedSize(EditWidth, RowHeight);
        slider->setBoundEdit(edit);
        // Only the slider reports; the edit is bound to it, and reporting both could announce one
        // change twice.
        report(slider);
        row.fields = {slider, edit};
        grid->addWidget(slider, line, 1);
        grid->addWidget(edit, line, 2);
        break;
    }
    case ImageControl::Number: {
        auto* edit = makeWidget<LineEditByLimit>(place, name(0));
        edit->setFixedSize(EditWidth, RowHeight);
        report(edit);
        // The order matters to showValue(), which writes the allowed range into the third field.
        row.fields = {edit, makeWidget<QLabel>(place, name(1), "K7042_Second"), makeWidget<QLabel>(place, name(2))};
        break;
    }
    case ImageControl::Pair:
        // The value is also the position in the names and fields, which is how showValue() finds
        // the button again.
        for (int value : {0, 1}) {
            auto* button = makeWidget<QRadioButton>(place, name(value));
            // clicked() comes from the user only. Unlike toggled(), it isn't emitted when
            // showValue() checks a button, so showing settings doesn't count as an edit.
            connect(button, &QRadioButton::clicked, this, [this, &control, value] { Q_EMIT edited(control, value); });
            row.fields.push_back(button);
        }
        break;
    case ImageControl::Button: {
        auto* button = makeWidget<autoFitPushButton>(place, name(0), "K3740_Config");
        // A button has no value of its own; the 0 just fills the argument.
        connect(button, &QPushButton::clicked, this, [this, &control] { Q_EMIT edited(control, 0); });
        row.fields = {button};
        break;
    }
    case ImageControl::Times:
        for (const QString& each : control.names) {
            auto* edit = makeWidget<QTimeEdit>(place, each);
            edit->setDisplayFormat("HH:mm:ss");
            edit->setButtonSymbols(QAbstractSpinBox::NoButtons);
            edit->setReadOnly(true);
            edit->setFocusPolicy(Qt::NoFocus);
            row.fields.push_back(edit);
        }
        break;
    case ImageControl::Heading:
    case ImageControl::Note:
        break;
    }
    // Wide rows have already placed their fields in the grid and have no box to lay out.
    if (isWide)
        return;
    auto* fields = new QHBoxLayout(row.box);
    fields->setContentsMargins(0, 0, 0, 0);
    for (QWidget* field : row.fields)
        fields->addWidget(field);
    fields->addStretch();
    grid->addWidget(row.box, line, 1, 1, 2);
}

void ImageForm::showSettings(const ImageView& view)
{
    // Before the first open() the rows have null widgets, and without a profile info() would
    // dereference a null pointer. In both cases the form stays as it was.
    if (!layout() || !view.hasProfile())
        return;
    for (const Row& row : rows_) {
        const bool isShown = row.control.shown(view);
        const QString text = row.control.text(view);
        // A row with empty text hides only its label; its fields remain.
        row.label->setVisible(isShown && !text.isEmpty());
        for (QWidget* field : row.fields)
            field->setVisible(isShown);
        if (row.box)
            row.box->setVisible(isShown);
        // The value functions aren't called for hidden rows, as their setting may mean nothing in
        // this profile. Their widgets keep old contents until the row is shown again.
        if (!isShown)
            continue;
        setTextKey(row.label, text);
        const bool isOffered = row.control.offered(view);
        row.label->setEnabled(isOffered && row.control.enabled(view));
        // isEnabledTo(this) ignores whether the form or its parents are disabled. With
        // isEnabled(), a refresh during such a time would disable the fields themselves, and they
        // would stay so afterwards.
        for (QWidget* field : row.fields)
            field->setEnabled(row.label->isEnabledTo(this));
        showValue(row, view);
    }
}

void ImageForm::showValue(const Row& row, const ImageView& view)
{
    const ImageControl& control = row.control;
    // Evaluated only in the cases that need it, because buttons, text rows and times may have
    // neither function set.
    const auto value = [&] { return (control.display ? control.display : control.get)(view); };
    switch (control.kind) {
    case ImageControl::List:
        // A list that isn't offered is emptied, so that it suggests no choices.
        setChoices(static_cast<QComboBox*>(row.fields[0]),
                   control.offered(view) ? control.choices(view) : std::vector<Choice>());
        setWidgetValue(row.fields[0], value());
        break;
    case ImageControl::Slider:
        // The range goes first, as Qt sliders cut a value to the range they have: 80 set while the
        // maximum is still 50 would become 50.
        setWidgetRange(row.fields[0], control.range(view));
        setWidgetValue(row.fields[0], value());
        break;
    case ImageControl::Number: {
        const Range range = control.range(view);
        setWidgetRange(row.fields[0], range);
        setWidgetValue(row.fields[0], value());
        // A range of 10 to 300 reads "10~300".
        setTextKey(row.fields[2], QString("%1~%2").arg(range.min).arg(range.max));
        break;
    }
    case ImageControl::Pair:
        for (const Choice& choice : control.choices(view)) {
            auto* button = static_cast<QRadioButton*>(row.fields[std::size_t(choice.value.toInt())]);
            setTextKey(button, choice.text);
            // Checking one button unchecks its neighbour in the same box, so nothing has to be
            // cleared. Choice values must be 0 or 1, since they index the two fields.
            if (choice.value.toInt() == value())
                button->setChecked(true);
        }
        break;
    case ImageControl::Times: {
        const auto [begin, end] = control.times(view);
        static_cast<QTimeEdit*>(row.fields[0])->setTime(clockTime(begin));
        static_cast<QTimeEdit*>(row.fields[1])->setTime(clockTime(end));
        break;
    }
    case ImageControl::Button:
    case ImageControl::Heading:
    case ImageControl::Note:
        break;
    }
}

bool ImageForm::isUsable(const ImageView& view) const
{
    // Needs no widgets, so it works before the form is opened. The rows' tests may read info(),
    // however, so the view must have a profile.
    return std::any_of(rows_.begin(), rows_.end(), [&](const Row& row) { return row.control.isUsable(view); });
}
