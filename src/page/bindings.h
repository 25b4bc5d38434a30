#pragma once

#include "page/widgetvalue.h"
#include "platform/base/address.h"

#include <QLineEdit>

#include <functional>
#include <vector>

template <class Record, class Part>
class PartBindings;

// Ties the fields of a record to the widgets that edit them. Showing a record fills the widgets;
// storing writes back only what the user has changed since, so that a value which the form
// cannot show, or which the device does not offer, stays as it was read. An edit taken back
// is none: the field gets what it had, not what the widget could show of it.
//
// A field is a member pointer, or a function from the record to a reference:
//     [](auto& record) -> auto& { return record.dst.enable; }
template <class Record>
class Bindings {
public:
    template <class Field>
    void bind(QWidget* widget, Field field)
    {
        add(widget, [widget, field](const Record& record) { return offer(widget, std::invoke(field, record)); },
            [field](Record& record, const QVariant& value) { assign(std::invoke(field, record), value); },
            restoring(field));
    }

    // A text that the device keeps in a field of so many bytes.
    template <class Field>
    void bindText(QLineEdit* edit, Field field, int maxBytes)
    {
        add(edit, [field, maxBytes](const Record& record) {
            return QVariant(fitUtf8(std::invoke(field, record), maxBytes));
        }, [field](Record& record, const QVariant& value) { std::invoke(field, record) = value.toString(); },
            restoring(field));
        QObject::connect(edit, &QLineEdit::textEdited, edit, [edit, maxBytes](const QString& text) {
            const int cursor = edit->cursorPosition();
            const QString fitting = fitUtf8(text, maxBytes);
            if (fitting == text)
                return;
            edit->setText(fitting);
            edit->setCursorPosition(cursor);
        });
    }

    // Any other way between the record and the widget's value.
    void bindValue(QWidget* widget, std::function<QVariant(const Record&)> get,
                   std::function<void(Record&, const QVariant&)> set)
    {
        add(widget, get, set, [get, set](Record& record, const Record& before) {
            const QVariant value = get(before);
            if (get(record) != value) // else the record may hold more than the widget shows
                set(record, value);
        });
    }

    // An IPv4 number, edited as dotted text. An emptied one is 0, a half-typed one is no value.
    template <class Field>
    void bindAddress(QWidget* widget, Field field)
    {
        add(widget, [field](const Record& record) { return QVariant(ipToString(std::invoke(field, record))); },
            [field](Record& record, const QVariant& value) {
                const QString text = value.toString();
                if (text.isEmpty() || isValidIpv4(text))
                    std::invoke(field, record) = stringToIp(text);
            }, restoring(field));
    }

    // The widgets are there only while the record says so.
    template <class Condition>
    void showWhen(Condition condition, const std::vector<QWidget*>& widgets)
    {
        conditions_.push_back({[condition](const Record& record) { return bool(std::invoke(condition, record)); },
                               widgets});
    }

    void show(const Record& record) { show(record, record); }

    // A record with edits, beside the one that they were made in.
    void show(const Record& record, const Record& original)
    {
        shown_ = record;
        original_ = original;
        for (const Presence& each : conditions_) {
            for (QWidget* widget : each.widgets)
                widget->setVisible(each.condition(record));
        }
        for (const Binding& each : bindings_)
            setWidgetValue(each.widget, each.get(record));
        // Now, since one widget's value may change another's.
        for (Binding& each : bindings_) {
            each.shown = widgetValue(each.widget);
            each.edited = false;
        }
        for (const auto& part : parts_)
            part.forget();
    }

    // For a field that shows another value of the record when the user makes a choice elsewhere. That is no edit, and
    // what the next one is compared with.
    void showOther(QWidget* widget, const Record& record)
    {
        for (Binding& each : bindings_) {
            if (each.widget != widget)
                continue;
            setWidgetValue(widget, each.get(record));
            each.shown = widgetValue(widget);
            each.edited = false;
            each.restore(shown_, record);
        }
    }

    void store(Record& record) const
    {
        for (const Binding& each : bindings_) {
            if (isUnusedAddress(each.widget))
                continue;
            const QVariant value = widgetValue(each.widget);
            // The record may have got an edit that was taken back since.
            if (value == each.shown) {
                if (each.edited)
                    each.restore(record, shown_);
                continue;
            }
            each.edited = true;
            if (value == valueShown(each.widget, each.get(original_)))
                each.restore(record, original_);
            else
                each.set(record, value);
        }
        for (const auto& part : parts_)
            part.store(record);
    }

    // A number that the user has emptied stays as it was, and so does an address that is no longer in use. The widget
    // shows it again when the record has been saved.
    void showKept(Record& record)
    {
        for (const Binding& each : bindings_) {
            if (widgetValue(each.widget) == QVariant(QString()) || isUnusedAddress(each.widget))
                setWidgetValue(each.widget, each.get(record));
        }
        for (const auto& part : parts_)
            part.showKept(record);
    }

    // The first field in use with an address that the user has begun and not finished.
    QWidget* halfTypedAddress() const
    {
        for (const Binding& each : bindings_) {
            if (isHalfTypedAddress(each.widget) && !isUnusedAddress(each.widget)
                && widgetValue(each.widget) != each.shown)
                return each.widget;
        }
        return nullptr;
    }

private:
    template <class, class>
    friend class PartBindings;

    struct PartEdits {
        std::function<void()> forget;
        std::function<void(Record&)> store;
        std::function<void(Record&)> showKept;
    };
    struct Binding {
        QWidget* widget;
        std::function<QVariant(const Record&)> get;
        std::function<void(Record&, const QVariant&)> set;
        std::function<void(Record&, const Record& before)> restore;
        QVariant shown;
        mutable bool edited = false;
    };
    struct Presence {
        std::function<bool(const Record&)> condition;
        std::vector<QWidget*> widgets;
    };

    template <class Get, class Set, class Restore>
    void add(QWidget* widget, Get get, Set set, Restore restore)
    {
        bindings_.push_back({widget, get, set, restore, {}});
    }

    template <class Field>
    static auto restoring(Field field)
    {
        return [field](Record& record, const Record& before) {
            std::invoke(field, record) = std::invoke(field, before);
        };
    }

    template <class T>
    static QVariant offer(QWidget*, const T& value)
    {
        return value;
    }
    static QVariant offer(QWidget* widget, const Ranged& number)
    {
        setWidgetRange(widget, number.range());
        return number.value;
    }

    // A text that is no number, or no selection, is no value.
    template <class T>
    static void assign(T& target, QVariant value)
    {
        if (value.isValid() && value.convert(qMetaTypeId<T>()))
            target = value.value<T>();
    }
    static void assign(Ranged& target, const QVariant& value) { assign(target.value, value); }

    Record shown_;
    Record original_;
    std::vector<Binding> bindings_;
    std::vector<Presence> conditions_;
    std::vector<PartEdits> parts_;
};

// An edit of a part that is not shown goes on into a newer reading of it. `field` gives what is edited together.
template <class Part, class Field>
void keepEdit(Part& fresh, const Part& before, const Part& edited, Field field)
{
    if (std::invoke(field, before) != std::invoke(field, edited))
        std::invoke(field, fresh) = std::invoke(field, edited);
}

// Edits one of several parts of a record at a time, such as an area, a stream or a profile. The edits go into the
// record when another part is shown, and whenever the record's own bindings are stored. Showing the record with
// those forgets the part, so that nothing gets from one record into the next.
template <class Record, class Part>
class PartBindings : private Bindings<Part> {
public:
    using Find = std::function<Part*(Record&)>; // null when the record has no such part

    explicit PartBindings(Bindings<Record>& whole)
        : whole_(whole)
    {
        whole.parts_.push_back({[this] { find_ = nullptr; }, [this](Record& record) { storePart(record); },
                                [this](Record& record) {
                                    if (Part* shown = part(record))
                                        Bindings<Part>::showKept(*shown);
                                }});
    }
    PartBindings(const PartBindings&) = delete;
    PartBindings& operator=(const PartBindings&) = delete;

    using Bindings<Part>::bind;
    using Bindings<Part>::bindAddress;
    using Bindings<Part>::bindText;
    using Bindings<Part>::bindValue;
    using Bindings<Part>::showOther;
    using Bindings<Part>::showWhen;

    // False when there is no such part: the widgets then show an empty one, which is never stored. `offer` gets the
    // widgets ready for the part, with the choices that it has.
    bool showPart(Record& record, Find find, const std::function<void(const Part&)>& offer = {})
    {
        storePart(record);
        find_ = std::move(find);
        const Part* found = part(record);
        const Part shown = found ? *found : Part();
        if (offer)
            offer(shown);
        Record original = whole_.original_;
        const Part* before = part(original);
        Bindings<Part>::show(shown, before ? *before : shown);
        return found != nullptr;
    }

    void storePart(Record& record) const
    {
        if (Part* shown = part(record))
            Bindings<Part>::store(*shown);
    }

    // Takes the edits into any part, whether the record has it or not.
    void storeInto(Part& part) const { Bindings<Part>::store(part); }

    // The part shown, as the record has it.
    Part* part(Record& record) const { return find_ ? find_(record) : nullptr; }

private:
    const Bindings<Record>& whole_;
    Find find_;
};
