#pragma once

#include <QWidget>

class QLabel;
class QPushButton;

// A cell of a table with a text and, while the page wants them, buttons to edit and delete the row.
class LineToolbar : public QWidget {
    Q_OBJECT

public:
    explicit LineToolbar(QWidget* parent = nullptr);

    int row = 0; // the page keeps it up to date

    void setText(const QString& text);
    void setButtonsVisible(bool visible);
    // For style sheets: the property "select".
    void setSelected(bool selected);

Q_SIGNALS:
    void signalClicked(int row);
    void signalClickEdit(int row);
    void signalClickDel(int row);

protected:
    void mousePressEvent(QMouseEvent*) override { Q_EMIT signalClicked(row); }

private:
    QLabel* label_;
    QPushButton* edit_;
    QPushButton* delete_;
};
