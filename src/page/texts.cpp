#include "page/texts.h"

#include "page/commonwidget.h"
#include "platform/base/values.h"

#include <QAbstractButton>
#include <QAbstractSpinBox>
#include <QComboBox>
#include <QCoreApplication>
#include <QDialog>
#include <QEvent>
#include <QGroupBox>
#include <QLabel>
#include <QRegularExpression>
#include <QSignalBlocker>
#include <QTabBar>
#include <QTableWidget>
#include <QTextEdit>

namespace {

constexpr int KeyRole = Qt::UserRole + 100;
const char* const keyProperty = "textKey";
const char* const toolTipProperty = "toolTipKey";

// What translators sort texts by.
const char* contextOf(const QWidget* place)
{
    for (; place; place = place->parentWidget()) {
        if (qobject_cast<const CommonWidget*>(place) || qobject_cast<const QDialog*>(place))
            return place->metaObject()->className();
    }
    return nullptr;
}

// The property that shows a widget's text, or null for one that shows values.
const char* textProperty(const QWidget* widget)
{
    if (qobject_cast<const QLabel*>(widget) || qobject_cast<const QAbstractButton*>(widget))
        return "text";
    if (qobject_cast<const QGroupBox*>(widget))
        return "title";
    if (qobject_cast<const QTextEdit*>(widget))
        return "plainText";
    if (qobject_cast<const QAbstractSpinBox*>(widget))
        return "specialValueText";
    return widget->isWindow() ? "windowTitle" : nullptr;
}

void takeKeys(QWidget* widget)
{
    const char* property = textProperty(widget);
    if (property && !widget->property(keyProperty).isValid())
        widget->setProperty(keyProperty, widget->property(property));
    if (auto* box = qobject_cast<QComboBox*>(widget)) {
        for (int i = 0; i < box->count(); ++i) {
            if (!box->itemData(i, KeyRole).isValid())
                box->setItemData(i, box->itemText(i), KeyRole);
        }
    }
    if (auto* tabs = qobject_cast<QTabBar*>(widget)) {
        for (int i = 0; i < tabs->count(); ++i) {
            if (!tabs->tabData(i).isValid())
                tabs->setTabData(i, tabs->tabText(i));
        }
    }
    if (auto* table = qobject_cast<QTableWidget*>(widget)) {
        for (int column = 0; column < table->columnCount(); ++column) {
            QTableWidgetItem* header = table->horizontalHeaderItem(column);
            if (header && !header->data(KeyRole).isValid())
                header->setData(KeyRole, header->text());
        }
    }
}

void translateItem(QTableWidgetItem* item)
{
    const QVariant key = item ? item->data(KeyRole) : QVariant();
    if (key.isValid())
        item->setText(translated(key.toString(), item->tableWidget()));
}

void translateWidget(QWidget* widget)
{
    const QString key = widget->property(keyProperty).toString();
    if (!key.isEmpty())
        widget->setProperty(textProperty(widget), translated(key, widget));
    const QString toolTip = widget->property(toolTipProperty).toString();
    if (!toolTip.isEmpty())
        widget->setToolTip(translated(toolTip, widget));
    if (auto* box = qobject_cast<QComboBox*>(widget)) {
        for (int i = 0; i < box->count(); ++i) {
            const QVariant itemKey = box->itemData(i, KeyRole);
            if (itemKey.isValid())
                box->setItemText(i, translated(itemKey.toString(), box));
        }
    }
    if (auto* tabs = qobject_cast<QTabBar*>(widget)) {
        for (int i = 0; i < tabs->count(); ++i) {
            tabs->setTabText(i, translated(tabs->tabData(i).toString(), tabs));
            if (!tabs->tabToolTip(i).isEmpty())
                tabs->setTabToolTip(i, tabs->tabText(i));
        }
    }
    if (auto* table = qobject_cast<QTableWidget*>(widget)) {
        for (int column = 0; column < table->columnCount(); ++column) {
            translateItem(table->horizontalHeaderItem(column));
            for (int row = 0; row < table->rowCount(); ++row)
                translateItem(table->item(row, column));
        }
    }
}

template <class Action>
void forEachWidget(QWidget* form, Action action)
{
    action(form);
    for (QWidget* widget : form->findChildren<QWidget*>())
        action(widget);
}

class FormTexts : public QObject {
public:
    explicit FormTexts(QWidget* form)
        : QObject(form)
        , context_(contextOf(form))
    {
        form->installEventFilter(this);
    }

    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() != QEvent::LanguageChange && event->type() != QEvent::Polish)
            return false;
        // While a form is made, it may not have its final class or place yet.
        auto* form = static_cast<QWidget*>(parent());
        const char* const madeIn = std::exchange(context_, contextOf(form));
        if (event->type() == QEvent::LanguageChange || context_ != madeIn)
            forEachWidget(form, translateWidget);
        return false;
    }

private:
    const char* context_;
};

}

QString translated(const QString& text, const QWidget* place)
{
    if (text.isEmpty())
        return {};
    static const QRegularExpression braces("\\{([^}=]*)(?:=([^}]*))?\\}");
    const char* const context = contextOf(place);
    const auto translate = [context](const QString& key) {
        const QByteArray bytes = key.toUtf8();
        const QString own = context ? QCoreApplication::translate(context, bytes.constData()) : key;
        return own == key ? QObject::tr(bytes.constData()) : own;
    };
    const QString whole = translate(text);
    if (whole != text || !text.contains(u'{'))
        return whole;
    QString result;
    int end = 0;
    for (auto matches = braces.globalMatch(text); matches.hasNext();) {
        const QRegularExpressionMatch match = matches.next();
        const QString part = translate(match.captured(1));
        result += text.midRef(end, match.capturedStart() - end);
        result += match.capturedStart(2) < 0 ? part : part.arg(match.captured(2));
        end = match.capturedEnd();
    }
    return result + text.midRef(end);
}

void translateForm(QWidget* form)
{
    forEachWidget(form, takeKeys);
    forEachWidget(form, translateWidget);
    new FormTexts(form);
}

void setTextKey(QWidget* widget, const QString& key)
{
    widget->setProperty(keyProperty, key);
    widget->setProperty(textProperty(widget), translated(key, widget));
}

void setTextKey(QTableWidgetItem* item, const QString& key)
{
    item->setData(KeyRole, key);
    item->setText(translated(key, item->tableWidget()));
}

void setTextKey(QComboBox* box, int item, const QString& key)
{
    box->setItemData(item, key, KeyRole);
    box->setItemText(item, translated(key, box));
}

void setToolTipKey(QWidget* widget, const QString& key)
{
    widget->setProperty(toolTipProperty, key);
    widget->setToolTip(translated(key, widget));
}

void setTabKey(QTabBar* tabs, int tab, const QString& key)
{
    tabs->setTabData(tab, key);
    tabs->setTabText(tab, translated(key, tabs));
}

std::vector<Choice> offered(const std::vector<Choice>& all, quint32 mask)
{
    std::vector<Choice> choices;
    std::copy_if(all.begin(), all.end(), std::back_inserter(choices),
                 [mask](const Choice& choice) { return testBit(mask, choice.value.toInt()); });
    return choices;
}

void setChoices(QComboBox* box, const std::vector<Choice>& choices)
{
    const QSignalBlocker quiet(box);
    box->clear();
    for (const Choice& choice : choices) {
        box->addItem(translated(choice.text, box), choice.value);
        box->setItemData(box->count() - 1, choice.text, KeyRole);
    }
    box->setCurrentIndex(-1);
}
