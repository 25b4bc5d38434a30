#pragma once

#include "platform/base/values.h"

#include <QObjectList>
#include <QVariant>

#include <functional>
#include <initializer_list>

class QButtonGroup;
class QWidget;

// The value that a widget lets the user edit: a switch's state, a choice's data, a text or number.
// Invalid for a choice without selection.
QVariant widgetValue(const QWidget* widget);
// A choice that no item matches ends without selection.
void setWidgetValue(QWidget* widget, const QVariant& value);
// What the widget would show of a value.
QVariant valueShown(const QWidget* widget, const QVariant& value);
void setWidgetRange(QWidget* widget, const Range& range);
// Checks the button with this id, and none when there is no such button.
void checkButton(QButtonGroup& group, int id);

// Calls back when the user has given the widget another value, in whatever way: once for a drag, a turn of the wheel
// or a number typed. What a page sets is no edit.
void onUserEdit(QWidget* widget, const std::function<void()>& edited);
// Calls back at once for edits inside the widget that may still go on, before their widgets show something else.
void finishUserEdits(const QWidget* widget);
// An address field that is switched off, say by DHCP.
bool isUnusedAddress(const QWidget* widget);
// An address that was begun and not finished. An empty one is finished.
bool isHalfTypedAddress(const QWidget* widget);

// Shows or hides what belongs together, such as a label and its field.
void showAll(std::initializer_list<QWidget*> widgets, bool on);
void enableAll(std::initializer_list<QWidget*> widgets, bool on);

// Enables or disables all widgets among the objects and below plain containers, but for those
// with one of the names: they get a state of their own, whatever they are in.
void setChildrenEnabled(const QObjectList& children, bool enable, const QStringList& names, bool nameEnable);
