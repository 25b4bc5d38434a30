#pragma once

#include "page/texts.h"

#include <QHBoxLayout>

#include <functional>

class QDialog;

// A widget with its object name and the key of its text.
template <class Widget>
Widget* makeWidget(QWidget* parent, const QString& name, const QString& text = {})
{
    // Made below a disabled parent, it would be read out as a bare widget, without its text.
    auto* widget = new Widget;
    widget->setParent(parent);
    widget->setObjectName(name);
    if (!text.isEmpty())
        setTextKey(widget, text);
    return widget;
}

// The value is the day, counted from Sunday.
std::vector<Choice> weekdayChoices();

// The row with the buttons that end a dialog. Confirming is up to the caller, cancelling rejects.
QHBoxLayout* makeConfirmRow(QDialog* dialog, const std::function<void()>& confirm);
