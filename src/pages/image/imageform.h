#pragma once

#include "pages/image/imagecontrols.h"

#include <QWidget>

class QGridLayout;
class QLabel;

// The rows of one section of the image settings. Their widgets are made when it is first opened.
class ImageForm : public QWidget {
    Q_OBJECT

public:
    explicit ImageForm(const std::vector<ImageControl>& controls, QWidget* parent = nullptr);

    void open(const ImageView& view);
    void showSettings(const ImageView& view);
    // Whether the profile has anything for the user to set here.
    bool isUsable(const ImageView& view) const;

Q_SIGNALS:
    // The user has chosen a value, or pressed the row's button.
    void edited(const ImageControl& control, int value);
    // The user has left a field without a number.
    void emptied();

private:
    struct Row {
        ImageControl control;
        QLabel* label;
        std::vector<QWidget*> fields; // by the control's names
        QWidget* box; // around them, if any
    };

    void build();
    void addFields(Row& row, QGridLayout* grid, int line);
    void showValue(const Row& row, const ImageView& view);

    std::vector<Row> rows_;
};
