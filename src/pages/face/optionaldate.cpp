#include "pages/face/optionaldate.h"

#include <QCalendarWidget>
#include <QKeyEvent>
#include <QLineEdit>

// Who has no date yet starts in a year where many were born.
static constexpr int usualYear = 1990;

OptionalDate::OptionalDate(QWidget* parent)
    : QDateEdit(parent)
{
    setDisplayFormat("yyyy/MM/dd");
    setDateRange({1899, 12, 31}, {2037, 12, 31});
    setCalendarPopup(true);
    calendarWidget()->installEventFilter(this);
    setDate(minimumDate());
}

bool OptionalDate::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == calendarWidget() && event->type() == QEvent::Show && !given().isValid())
        calendarWidget()->setCurrentPage(usualYear, 1);
    return QDateEdit::eventFilter(watched, event);
}

// The text for no date has no places to type into.
void OptionalDate::keyPressEvent(QKeyEvent* event)
{
    const bool deletes = event->key() == Qt::Key_Delete || event->key() == Qt::Key_Backspace;
    if (deletes && lineEdit()->selectedText() == text()) {
        setGiven({});
        return;
    }
    const bool isDigit = !event->text().isEmpty() && event->text().at(0).isDigit();
    if (isDigit && !given().isValid()) {
        setDate({usualYear, 1, 1});
        setSelectedSection(YearSection);
    }
    QDateEdit::keyPressEvent(event);
}
