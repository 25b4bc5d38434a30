#pragma once

#include "page/fieldnames.h"
#include "page/texts.h"

#include <QHBoxLayout>

#include <functional>

class QDialog;

// A widget with its object name and the key of its text.
template <class Widget>
Widget* makeWidget(QWidget* parent, const QString& name, const QString& text = {})
{
    auto* widget = makeReadable<Widget>(parent);
    widget->setObjectName(name);
    if (!text.isEmpty())
        setTextKey(widget, text);
    return widget;
}

// The value is the day, counted from Sunday.
std::vector<Choice> weekdayChoices();

// The row with the buttons that end a dialog. Confirming is up to the caller, cancelling rejects.
QHBoxLayout* makeConfirmRow(QDialog* dialog, const std::function<void()>& confirm);
