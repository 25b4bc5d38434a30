/*
 * Filters what the user enters in number, text, address and date fields, and keeps the user's
 * changes apart from values set by the program. An edit with limits sends its text through one
 * validator, which combines the range, the character rule and a further validator from the caller;
 * leaving the field corrects a number the user has touched. A slider and its bound edit share one
 * number: typed values go through the slider, and commit() compares the result with the number
 * last known to the program before it emits. The address field pairs a validator with key handling
 * that steps over the dots.
 */
#include "platform/kit/edits.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QHostAddress>
#include <QKeyEvent>
#include <QRegularExpressionValidator>

#include <algorithm>
#include <climits>
#include <utility>

class LineEditByLimit::Limits : public QValidator {
public:
    explicit Limits(LineEditByLimit* edit) : QValidator(edit), edit_(edit) {}

    State validate(QString& text, int& position) const override
    {
        // Has to come first, so that the checks below see the text and the cursor position that
        // will remain.
        dropHalfCharacter(text, position);
        State state = Acceptable;
        if (range)
            state = validateNumber(text);
        if (onlyNumChar && !std::all_of(text.begin(), text.end(), isAsciiAlphaNumeric))
            return Invalid;
        // The states rise from Invalid over Intermediate to Acceptable, so the smaller one is the
        // stricter verdict.
        return extra ? std::min(state, extra->validate(text, position)) : state;
    }

    void fixup(QString& text) const override
    {
        if (extra)
            extra->fixup(text);
        // What came from the page and was not touched stays as it is.
        if (!range || !edit_->isModified())
            return;
        bool isNumber = false;
        const qlonglong number = text.toLongLong(&isNumber);
        // With a range of 10 to 500, a typed 5 becomes 10. A lone minus is no number and leaves
        // the field empty, which validateNumber() accepts.
        text = isNumber ? QString::number(std::clamp<qlonglong>(number, range->first, range->second)) : QString();
        corrects = true;
    }

    std::optional<std::pair<int, int>> range;
    bool onlyNumChar = false;
    QPointer<const QValidator> extra;
    // Replacing the text clears the modified flag of QLineEdit; this remembers the correction
    // until editingFinished sets the flag again.
    mutable bool corrects = false;

private:
    // The limit of length counts UTF-16 units, and cuts a pasted text anywhere.
    static void dropHalfCharacter(QString& text, int& position)
    {
        for (int i = 0; i < text.size(); ++i) {
            if (text.at(i).isHighSurrogate() && (i + 1 == text.size() || !text.at(i + 1).isLowSurrogate())) {
                text.remove(i, 1);
                position -= position > i;
            }
        }
    }

    static bool isAsciiAlphaNumeric(QChar c) { return c.unicode() < 128 && c.isLetterOrNumber(); }

    // Numbers between zero and the range are Intermediate, as typing passes through them: for 10
    // to 500, 5 is Intermediate and 501 Invalid; for -100 to -10, -5 is Intermediate.
    State validateNumber(const QString& text) const
    {
        const auto [min, max] = *range;
        if (text.isEmpty())
            return Acceptable;
        if (text == "-")
            return min < 0 ? Intermediate : Invalid;
        // toLongLong() alone would also take a plus sign and surrounding blanks.
        const bool digitsOnly = std::all_of(text.begin() + text.startsWith('-'), text.end(),
                                            [](QChar c) { return c >= '0' && c <= '9'; });
        bool isNumber = false;
        const qlonglong number = text.toLongLong(&isNumber);
        if (!digitsOnly || !isNumber || number > std::max(max, 0) || number < std::min(min, 0))
            return Invalid;
        return number >= min && number <= max ? Acceptable : Intermediate;
    }

    LineEditByLimit* edit_;
};

LineEditByLimit::LineEditByLimit(QWidget* parent) : QLineEdit(parent), limits_(new Limits(this))
{
    // The base class is named because setValidator() of this class would make the validator its
    // own extra, and validate() would call itself without end.
    QLineEdit::setValidator(limits_);
    // A number that was corrected is still the user's. Before anybody else hears that the editing has finished.
    connect(this, &QLineEdit::editingFinished, this, [this] {
        if (std::exchange(limits_->corrects, false))
            setModified(true);
    });
}

void LineEditByLimit::setRange(int min, int max)
{
    // The bounds have to be in order for std::clamp in fixup().
    limits_->range = {min, std::max(min, max)};
}

void LineEditByLimit::setOnlyNumChar()
{
    limits_->onlyNumChar = true;
}

void LineEditByLimit::setValidator(const QValidator* validator)
{
    // The caller keeps ownership; once the validator is deleted, the QPointer is null and the
    // other limits go on alone.
    limits_->extra = validator;
}

JTSliderWithEdit::JTSliderWithEdit(QWidget* parent) : QSlider(Qt::Horizontal, parent)
{
    // Each wheel event starts the timer anew, so a turn of the wheel is committed once, after it
    // has rested.
    wheelRests_.setSingleShot(true);
    wheelRests_.setInterval(300);
    connect(&wheelRests_, &QTimer::timeout, this, &JTSliderWithEdit::commit);
    // Comes before the value changes, and not when a program sets it.
    connect(this, &QSlider::actionTriggered, this, [this] { userActs_ = sliderPosition() != value(); });
}

void JTSliderWithEdit::setBoundEdit(LineEditByLimit* edit)
{
    edit_ = edit;
    edit->setRange(minimum(), maximum());
    showNumber();
    connect(this, &QSlider::rangeChanged, edit, &LineEditByLimit::setRange);
    connect(this, &QSlider::valueChanged, this, &JTSliderWithEdit::showNumber);
    connect(edit, &QLineEdit::editingFinished, this, [this, edit] {
        bool isNumber = false;
        const int typed = edit->text().toInt(&isNumber);
        if (isNumber && typed != number()) {
            // The slider may not move at all: with a range of 0 to 100 and the number 150, value()
            // is already 100, and typing 100 changes nothing but beyond_.
            beyond_.reset();
            // Unlike setValue(), this triggers a slider action, which marks the change as the
            // user's.
            setSliderPosition(typed);
        }
        showNumber();
        commit();
    });
}

void JTSliderWithEdit::setNumber(int number)
{
    setValue(number);
    beyond_.reset();
    // For a range of 0 to 100, the number 150 leaves value() at 100 and both beyond_ and known_ at
    // 150, so commit() stays silent until the user chooses another.
    if (number != value())
        beyond_ = number;
    known_ = number;
    showNumber();
}

void JTSliderWithEdit::showNumber()
{
    if (edit_)
        edit_->setText(QString::number(number()));
}

void JTSliderWithEdit::setSliderAndEditVisible(bool visible)
{
    setVisible(visible);
    if (edit_)
        edit_->setVisible(visible);
}

void JTSliderWithEdit::setSliderAndEditEnabled(bool enabled)
{
    setEnabled(enabled);
    if (edit_)
        edit_->setEnabled(enabled);
}

// Several events may end the same change; the first call stores the number in known_, and the
// later ones find nothing new.
void JTSliderWithEdit::commit()
{
    wheelRests_.stop();
    if (number() != std::exchange(known_, number()))
        Q_EMIT committed(value());
}

void JTSliderWithEdit::sliderChange(SliderChange change)
{
    // The style divides by zero when the extent is more than an int holds.
    if (change == SliderRangeChange && qint64(maximum()) - minimum() > INT_MAX)
        return setRange(std::max(minimum(), -INT_MAX / 2), std::min(maximum(), INT_MAX / 2));
    // A change by the program updates known_ at once and is not committed. One by the user leaves
    // known_ as it was, for commit() to compare; the flag is used up by that single change.
    if (change == SliderValueChange) {
        beyond_.reset();
        if (!std::exchange(userActs_, false))
            known_ = value();
    }
    QSlider::sliderChange(change);
}

bool JTSliderWithEdit::event(QEvent* event)
{
    // The slider goes first, so that commit() sees the new value.
    const bool handled = QSlider::event(event);
    switch (event->type()) {
    case QEvent::Wheel:
        wheelRests_.start();
        break;
    case QEvent::KeyRelease:
        if (!static_cast<QKeyEvent*>(event)->isAutoRepeat())
            commit();
        break;
    case QEvent::MouseButtonRelease:
    case QEvent::FocusOut:
        commit();
        break;
    default:
        break;
    }
    return handled;
}

JTComboBox::JTComboBox(QWidget* parent) : QComboBox(parent)
{
    connect(this, QOverload<int>::of(&QComboBox::currentIndexChanged), this, [this](int index) {
        const int old = std::exchange(lastIndex_, index);
        Q_EMIT currentIndexChangedIncludeOldIndex(old, index);
    });
}

namespace DARED {

namespace {

constexpr int octets = 4;

// Octets may be empty while the address is being edited.
class AddressValidator : public QRegularExpressionValidator {
public:
    // Acceptable does not mean complete: 10..1 passes, while 256 or a fourth dot is Invalid.
    explicit AddressValidator(QObject* parent)
        : QRegularExpressionValidator(
              QRegularExpression(R"((25[0-5]|2[0-4]\d|[01]?\d?\d)?(\.(25[0-5]|2[0-4]\d|[01]?\d?\d)?){0,3})"), parent)
    {
    }

    State validate(QString& text, int& position) const override
    {
        // Copied addresses often bring blanks and line ends with them.
        if (text.contains(QRegularExpression("\\s"))) {
            text.remove(QRegularExpression("\\s"));
            position = std::min(position, text.size());
        }
        return QRegularExpressionValidator::validate(text, position);
    }
};

} // namespace

IPEditWidget::IPEditWidget(QWidget* parent) : QLineEdit(parent)
{
    setValidator(new AddressValidator(this));
}

void IPEditWidget::setValue(quint32 address)
{
    setText(QHostAddress(address).toString());
}

void IPEditWidget::toNextOctet()
{
    const int position = cursorPosition();
    if (position == text().size()) {
        insert(".");
        return;
    }
    // Selected, so that typing replaces it.
    const int end = text().indexOf('.', position + 1);
    setCursorPosition(position + 1);
    setSelection(position + 1, (end < 0 ? text().size() : end) - position - 1);
}

void IPEditWidget::keyPressEvent(QKeyEvent* event)
{
    if (isReadOnly())
        return QLineEdit::keyPressEvent(event);

    if (event->matches(QKeySequence::Paste)) {
        // A whole address takes the place of the old one, wherever the cursor is.
        if (QGuiApplication::clipboard()->text().count('.') == octets - 1)
            selectAll();
        return QLineEdit::keyPressEvent(event);
    }

    const int position = cursorPosition();
    const QString address = text();
    const bool atDot = address.mid(position, 1) == ".";
    const bool afterDot = position > 0 && address[position - 1] == '.';
    const bool complete = address.count('.') == octets - 1;
    if (!hasSelectedText()) {
        // The negative start counts from the end of the text. At position 0, a plain position - 1
        // would be -1 and find the last dot instead of none. In 192.168 with the cursor at 7, the
        // dot is at 3 and the length is 3.
        const int octetLength = position - (address.lastIndexOf('.', position - 1 - address.size()) + 1);
        const QString typed = event->text();
        if (typed == ".") {
            if (position == 0 || afterDot)
                return;
            if (atDot && complete)
                return toNextOctet();
        } else if (typed.size() == 1 && typed[0].isDigit() && octetLength == 3 &&
                   (atDot || (position == address.size() && !complete))) {
            // A fourth digit opens the next octet: 1 typed after 192 gives 192.1.
            toNextOctet();
        } else if (event->key() == Qt::Key_Backspace && afterDot && position < address.size()) {
            // Steps over the dot, so that the base class deletes the digit before it: 10.20
            // becomes 1.20. A dot at the very end is deleted itself.
            setCursorPosition(position - 1);
        } else if (event->key() == Qt::Key_Delete && atDot && position + 1 < address.size()) {
            setCursorPosition(position + 1);
        }
    }
    QLineEdit::keyPressEvent(event);
}

DateEdit::DateEdit(QWidget* parent) : QDateEdit(parent)
{
    setDisplayFormat("yyyy-MM-dd");
}

} // namespace DARED
