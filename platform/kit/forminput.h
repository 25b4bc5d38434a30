#pragma once

#include <QDateTimeEdit>

class QKeyEvent;

// Brings a widget into view, whatever scrolls around it.
void scrollTo(QWidget* widget);

// What all fields below a widget do alike, also those that are made later:
// - The wheel scrolls the page, unless the field below it has the focus.
// - A click into a date or time selects the part below it, so that typing replaces it.
// - Dates and times are typed as they are shown, with their separators or without.
// - Tab follows the rows as they are seen, whenever their widgets were made. It leaves a table; arrow keys move inside.
//   What it reaches scrolls into view.
// - Return in a field ends at the form: it presses neither a button of the form nor one of a
//   dialog that the form lies in.
class FormInput : public QObject {
    Q_OBJECT

public:
    explicit FormInput(QWidget* form);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool holds(const QWidget* widget) const;
    bool skipsSeparator(QDateTimeEdit* time, const QKeyEvent* key);

    QDateTimeEdit::Section typedSection_ = QDateTimeEdit::NoSection; // that the last character typed went to
};
