#pragma once

#include <QCheckBox>
#include <QPushButton>

#include <utility>
#include <vector>

class autoFitPushButton : public QPushButton {
    Q_OBJECT

public:
    explicit autoFitPushButton(QWidget* parent = nullptr) : QPushButton(parent) {}
};

class ImageSettingButton : public autoFitPushButton {
    Q_OBJECT

public:
    explicit ImageSettingButton(QWidget* parent = nullptr) : autoFitPushButton(parent) { setCheckable(true); }
};

// Small enough that a row of them shows many channels.
class ChannelsButton : public autoFitPushButton {
    Q_OBJECT

public:
    explicit ChannelsButton(QWidget* parent = nullptr) : autoFitPushButton(parent) { setCheckable(true); }

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

    // As if a button with this text and state (QStyle::State) lay there.
    void draw(QPainter& painter, const QRect& place, const QString& text, int state) const;
};

class autoFitCheckBox : public QCheckBox {
    Q_OBJECT

public:
    explicit autoFitCheckBox(QWidget* parent = nullptr) : QCheckBox(parent) {}
};

// One numbered button for each channel or output, in as many rows as the width calls for. Tab enters and leaves the
// panel, arrow keys move inside. Numbers beyond the capacity are ignored. The panel draws its buttons itself: as
// widgets, the hundreds on some pages would take longer to make than all the rest.
class channelsPanel : public QWidget {
    Q_OBJECT

public:
    explicit channelsPanel(QWidget* parent = nullptr, int capacity = 64, int mostInRow = 16);

    void setShowChannels(int count);
    int showChannels() const { return shown_; }

    void setBtnText(int index, const QString& text);
    QString btnText(int index) const;
    void setBtnCheck(int index, bool checked);
    bool getBtnCheck(int index) const;
    void setBtnEnable(int index, bool enabled);
    bool getBtnEnable(int index) const;
    // A hidden button keeps its state.
    void setBtnVisible(int index, bool visible);
    bool isBtnVisible(int index) const;

    // These two hold for the user only: a page can show whatever the device has stored.
    void setMaxBtnCheckNum(int count) { maxChecked_ = count; }

    // As the user does.
    void clickBtn(int index);
    int currentBtn() const { return current_; } // where the keyboard is
    QRect btnRect(int index) const;

    QSize sizeHint() const override { return sizeOf(mostInRow_); }
    QSize minimumSizeHint() const override;
    int heightForWidth(int width) const override { return sizeOf(inRow(width)).height(); }

Q_SIGNALS:
    void btnClicked();

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void changeEvent(QEvent* event) override;

private:
    struct Button {
        QString text;
        bool checked = false;
        bool enabled = true;
        bool visible = false;
    };

    const Button* button(int index) const;
    Button* button(int index) { return const_cast<Button*>(std::as_const(*this).button(index)); }
    bool isUsable(int index) const { return isBtnVisible(index) && getBtnEnable(index); }
    int buttonAt(const QPoint& point) const;
    void changed();
    void moveFrom(int index, int step);
    void press(int index);
    void release(bool clicks);

    const ChannelsButton& model() const;
    QSize btnSize() const;
    void resized();
    int inRow(int width) const;
    QSize sizeOf(int columns) const;

    std::vector<Button> buttons_;
    int mostInRow_;
    int shown_ = 0;
    int maxChecked_ = -1;
    int current_ = 0;
    int pressed_ = -1;
    int hovered_ = -1;
    mutable ChannelsButton* model_ = nullptr;
    mutable QSize btnSize_; // invalid until it is asked for
};
