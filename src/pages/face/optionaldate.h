#pragma once

#include <QDateEdit>

// A date that may be left open, for instance a birthday. Its lowest value stands for that and shows as text.
class OptionalDate : public QDateEdit {
    Q_OBJECT

public:
    explicit OptionalDate(QWidget* parent = nullptr);

    // Invalid when left open.
    QDate given() const { return date() == minimumDate() ? QDate() : date(); }
    void setGiven(const QDate& date) { setDate(date.isValid() ? date : minimumDate()); }

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
};
