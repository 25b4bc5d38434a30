#pragma once

#include <QFrame>
#include <QPointer>

class QBoxLayout;

// The buttons at the end of a page. They stay in view while a long page scrolls.
class ActionRow : public QFrame {
    Q_OBJECT

public:
    // Takes the page's row over that the button is in, if the page ends with one.
    static void keepInView(QWidget* page, const QWidget* button);

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    ActionRow(QWidget* page, QBoxLayout* column, int index);

    void followScrolling();
    void place();

    // Holds the row's own place, at the end of the page.
    QWidget* place_;
    QPointer<QWidget> view_;
};
