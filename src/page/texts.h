#pragma once

#include <QString>
#include <QVariant>

#include <vector>

class QComboBox;
class QTabBar;
class QTableWidgetItem;
class QWidget;

// Texts come from keys that the client translates. A text may hold keys in braces, each of
// them translated by itself, and with a value for its %1: "{K6033_Network} {K6034_Base}",
// "{LAN%1=2}". Where the parts don't join well, the client can translate the text as a whole.
// Translators may give a text for one page or dialog alone: the class of the nearest around
// the place is asked first as the context, then "QObject".
QString translated(const QString& text, const QWidget* place = nullptr);

// Takes the texts of all widgets below the form as keys, translates them, and again in place
// on every language change. Edits keep what they hold.
void translateForm(QWidget* form);

// For texts that change later: like the widget's own text, they follow the language.
void setTextKey(QWidget* widget, const QString& key);
void setTextKey(QTableWidgetItem* item, const QString& key);
void setTextKey(QComboBox* box, int item, const QString& key);
void setToolTipKey(QWidget* widget, const QString& key);
void setTabKey(QTabBar* tabs, int tab, const QString& key);

struct Choice {
    QString text;
    QVariant value;
};

// Those whose value is a bit of the mask.
std::vector<Choice> offered(const std::vector<Choice>& all, quint32 mask);

// Replaces the items, without a signal; nothing is selected.
void setChoices(QComboBox* box, const std::vector<Choice>& choices);
