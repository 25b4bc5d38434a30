#include "page/widgetvalue.h"

#include "platform/base/address.h"
#include "platform/kit/buttons.h"
#include "platform/kit/edits.h"

#include <QAbstractButton>
#include <QAbstractSlider>
#include <QButtonGroup>
#include <QComboBox>
#include <QDateTimeEdit>
#include <QEvent>
#include <QPointer>
#include <QSpinBox>
#include <QTimer>

QVariant widgetValue(const QWidget* widget)
{
    if (const auto* button = qobject_cast<const QAbstractButton*>(widget))
        return button->isChecked();
    if (const auto* box = qobject_cast<const QComboBox*>(widget))
        return box->currentData();
    if (const auto* edit = qobject_cast<const QLineEdit*>(widget))
        return edit->text();
    if (const auto* slider = qobject_cast<const JTSliderWithEdit*>(widget))
        return slider->number();
    if (const auto* slider = qobject_cast<const QAbstractSlider*>(widget))
        return slider->value();
    if (const auto* spin = qobject_cast<const QSpinBox*>(widget))
        return spin->value();
    if (const auto* edit = qobject_cast<const QTimeEdit*>(widget))
        return edit->time();
    if (const auto* panel = qobject_cast<const channelsPanel*>(widget)) {
        quint64 mask = 0;
        for (int i = 0; i < 64; ++i)
            setBit(mask, i, panel->getBtnCheck(i));
        return mask;
    }
    Q_ASSERT_X(false, "widgetValue", widget->metaObject()->className());
    return {};
}

void setWidgetValue(QWidget* widget, const QVariant& value)
{
    if (auto* button = qobject_cast<QAbstractButton*>(widget))
        button->setChecked(value.toBool());
    else if (auto* box = qobject_cast<QComboBox*>(widget))
        box->setCurrentIndex(box->findData(value));
    else if (auto* edit = qobject_cast<QLineEdit*>(widget))
        edit->setText(value.toString());
    else if (auto* slider = qobject_cast<JTSliderWithEdit*>(widget))
        slider->setNumber(value.toInt());
    else if (auto* slider = qobject_cast<QAbstractSlider*>(widget))
        slider->setValue(value.toInt());
    else if (auto* spin = qobject_cast<QSpinBox*>(widget))
        spin->setValue(value.toInt());
    else if (auto* edit = qobject_cast<QTimeEdit*>(widget))
        edit->setTime(value.toTime());
    else if (auto* panel = qobject_cast<channelsPanel*>(widget)) {
        for (int i = 0; i < 64; ++i)
            panel->setBtnCheck(i, testBit(value.toULongLong(), i));
    } else
        Q_ASSERT_X(false, "setWidgetValue", widget->metaObject()->className());
}

QVariant valueShown(const QWidget* widget, const QVariant& value)
{
    if (qobject_cast<const QAbstractButton*>(widget))
        return value.toBool();
    if (const auto* edit = qobject_cast<const QLineEdit*>(widget))
        return value.toString().left(edit->maxLength());
    if (const auto* box = qobject_cast<const QComboBox*>(widget))
        return box->itemData(box->findData(value));
    return value;
}

void checkButton(QButtonGroup& group, int id)
{
    // An exclusive group doesn't let go of its last choice.
    const bool exclusive = group.exclusive();
    group.setExclusive(false);
    for (QAbstractButton* button : group.buttons())
        button->setChecked(group.id(button) == id);
    group.setExclusive(exclusive);
}

void setWidgetRange(QWidget* widget, const Range& range)
{
    if (auto* edit = qobject_cast<LineEditByLimit*>(widget))
        edit->setRange(range.min, range.max);
    else if (auto* slider = qobject_cast<QAbstractSlider*>(widget))
        slider->setRange(range.min, range.max);
    else if (auto* spin = qobject_cast<QSpinBox*>(widget))
        spin->setRange(range.min, range.max);
}

namespace {

// Steps by wheel and arrow keys come in a row. What counts is where they end.
class Steps : public QObject {
public:
    Steps(QWidget* widget, const std::function<void()>& edited)
        : QObject(widget)
        , widget_(widget)
        , edited_(edited)
    {
        widget->installEventFilter(this);
        pause_.setSingleShot(true);
        connect(&pause_, &QTimer::timeout, this, &Steps::report);
    }

    void finish()
    {
        if (!pause_.isActive())
            return;
        pause_.stop();
        report();
    }

    void changed()
    {
        value_ = widgetValue(widget_);
        if (stepping_)
            pause_.start(250);
        else
            edited_();
    }

    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() == QEvent::Wheel || event->type() == QEvent::KeyPress)
            stepping_ = true;
        else if (event->type() == QEvent::MouseButtonPress)
            stepping_ = false;
        else if (event->type() == QEvent::FocusOut && pause_.isActive())
            pause_.start(0); // before the next click can show another record
        return false;
    }

private:
    void report()
    {
        // The page may have shown another record meanwhile.
        if (widgetValue(widget_) == value_)
            edited_();
    }

    QWidget* widget_;
    std::function<void()> edited_;
    QTimer pause_;
    QVariant value_;
    bool stepping_ = false;
};

}

void onUserEdit(QWidget* widget, const std::function<void()>& edited)
{
    if (auto* button = qobject_cast<QAbstractButton*>(widget)) {
        QObject::connect(button, &QAbstractButton::clicked, button, edited);
    } else if (auto* box = qobject_cast<QComboBox*>(widget)) {
        auto* steps = new Steps(box, edited);
        QObject::connect(box, qOverload<int>(&QComboBox::activated), steps, &Steps::changed);
    } else if (auto* slider = qobject_cast<JTSliderWithEdit*>(widget)) {
        QObject::connect(slider, &JTSliderWithEdit::committed, slider, edited);
    } else if (auto* edit = qobject_cast<QLineEdit*>(widget)) {
        QObject::connect(edit, &QLineEdit::editingFinished, edit, [edit, edited] {
            if (!edit->isModified())
                return;
            edit->setModified(false);
            edited();
        });
    } else if (auto* panel = qobject_cast<channelsPanel*>(widget)) {
        QObject::connect(panel, &channelsPanel::btnClicked, panel, edited);
    } else {
        Q_ASSERT_X(false, "onUserEdit", widget->metaObject()->className());
    }
}

void finishUserEdits(const QWidget* widget)
{
    std::vector<QPointer<Steps>> all;
    for (QObject* child : widget->findChildren<QObject*>()) {
        if (auto* steps = dynamic_cast<Steps*>(child))
            all.push_back(steps);
    }
    // What is called back may delete the others.
    for (const QPointer<Steps>& steps : all) {
        if (steps)
            steps->finish();
    }
}

bool isUnusedAddress(const QWidget* widget)
{
    return qobject_cast<const DARED::IPEditWidget*>(widget) && !widget->isEnabled();
}

bool isHalfTypedAddress(const QWidget* widget)
{
    const auto* address = qobject_cast<const DARED::IPEditWidget*>(widget);
    return address && !address->text().isEmpty() && !isValidIpv4(address->text());
}

void showAll(std::initializer_list<QWidget*> widgets, bool on)
{
    for (QWidget* widget : widgets)
        widget->setVisible(on);
}

void enableAll(std::initializer_list<QWidget*> widgets, bool on)
{
    for (QWidget* widget : widgets)
        widget->setEnabled(on);
}

void setChildrenEnabled(const QObjectList& children, bool enable, const QStringList& names, bool nameEnable)
{
    if (names.join(QString()).isEmpty())
        return;
    for (QObject* child : children) {
        auto* widget = qobject_cast<QWidget*>(child);
        if (!widget)
            continue;
        const QByteArray type = widget->metaObject()->className();
        const bool isContainer = !widget->children().isEmpty() && (type == "QWidget" || type == "QGroupBox");
        const bool holdsNamed = std::any_of(names.begin(), names.end(),
                                            [=](const QString& name) { return widget->findChild<QWidget*>(name); });
        if (isContainer || holdsNamed)
            setChildrenEnabled(widget->children(), enable, names, nameEnable);
        else
            widget->setEnabled(names.contains(widget->objectName()) ? nameEnable : enable);
    }
}
