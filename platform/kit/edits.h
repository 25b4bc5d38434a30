#pragma once

#include <QComboBox>
#include <QDateEdit>
#include <QLineEdit>
#include <QPointer>
#include <QSlider>
#include <QTimer>

#include <optional>

// Limits what is typed, not what the page shows: a device may hold a value outside the range it offers.
class LineEditByLimit : public QLineEdit {
    Q_OBJECT

public:
    explicit LineEditByLimit(QWidget* parent = nullptr);

    // Whole numbers only. Smaller ones may be typed on the way; leaving the field brings the number into the range.
    void setRange(int min, int max);
    void setCharLength(int count) { setMaxLength(count); }
    // Only letters and digits.
    void setOnlyNumChar();
    // Holds beside the limits above.
    void setValidator(const QValidator* validator);

private:
    class Limits;
    Limits* limits_;
};

// A program may set any range and any value; only what the user chooses is committed.
class JTSliderWithEdit : public QSlider {
    Q_OBJECT

public:
    explicit JTSliderWithEdit(QWidget* parent = nullptr);

    void setBoundEdit(LineEditByLimit* edit);
    // The edit shows the number as it is, also outside the range, until the user chooses another.
    void setNumber(int number);
    int number() const { return beyond_.value_or(value()); }
    void setSliderAndEditVisible(bool visible);
    void setSliderAndEditEnabled(bool enabled);

Q_SIGNALS:
    // The user has chosen another value, in whatever way: once for a drag, a turn of the wheel or a key held down.
    void committed(int value);

protected:
    bool event(QEvent* event) override;
    void sliderChange(SliderChange change) override;

private:
    void commit();
    void showNumber();

    QPointer<LineEditByLimit> edit_;
    QTimer wheelRests_;
    std::optional<int> beyond_; // the number, when it lies outside the range
    int known_ = 0; // to the program: set by it, or committed
    bool userActs_ = false;
};

class JTComboBox : public QComboBox {
    Q_OBJECT

public:
    explicit JTComboBox(QWidget* parent = nullptr);

Q_SIGNALS:
    void currentIndexChangedIncludeOldIndex(int oldIndex, int newIndex);

private:
    int lastIndex_ = -1;
};

namespace DARED {

// An IPv4 address. text() is what has been typed so far, empty when there is nothing.
class IPEditWidget : public QLineEdit {
    Q_OBJECT

public:
    explicit IPEditWidget(QWidget* parent = nullptr);

    // The first octet is in the highest bits.
    void setValue(quint32 address);

    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    void toNextOctet();
};

class DateEdit : public QDateEdit {
    Q_OBJECT

public:
    explicit DateEdit(QWidget* parent = nullptr);
};

} // namespace DARED
