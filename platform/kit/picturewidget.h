#pragma once

#include <QWidget>

class QCheckBox;
class QLabel;

// A picture with a line of text below, for lists of pictures. It can carry a check box.
class pictureWidget : public QWidget {
    Q_OBJECT

public:
    explicit pictureWidget(QWidget* parent = nullptr);

    // Larger pictures are scaled down.
    void setPixmap(const QPixmap& picture);
    void setInfo(const QString& text);
    // Shows the check box.
    void select(bool on);
    void setChecked(bool checked);
    Qt::CheckState getcheckboxstate() const;

Q_SIGNALS:
    // By the user.
    void ticked();

private:
    QLabel* picture_;
    QLabel* info_;
    QCheckBox* box_;
};
