#pragma once

#include <QCheckBox>
#include <QPushButton>

#include <vector>

class autoFitPushButton : public QPushButton {
    Q_OBJECT

public:
    explicit autoFitPushButton(QWidget* parent = nullptr) : QPushButton(parent) {}
};

using AutoPushButton = autoFitPushButton;
using PeopleCounttingButton = autoFitPushButton;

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
};

class autoFitCheckBox : public QCheckBox {
    Q_OBJECT

public:
    explicit autoFitCheckBox(QWidget* parent = nullptr) : QCheckBox(parent) {}
};

// One numbered button for each channel or output, in as many rows as the width calls for. Tab enters and leaves the
// panel, arrow keys move inside. Numbers beyond the capacity are ignored. Buttons are made when they are first shown,
// since a page has many panels and often shows few of them.
class channelsPanel : public QWidget {
    Q_OBJECT

public:
    explicit channelsPanel(QWidget* parent = nullptr, int capacity = 64, int mostInRow = 16);

    void setShowChannels(int count);
    int showChannels() const { return shown_; }

    void setBtnCheck(int index, bool checked);
    bool getBtnCheck(int index) const;
    void setBtnEnable(int index, bool enabled);
    bool getBtnEnable(int index) const;
    // A hidden button keeps its state.
    void setBtnVisible(int index, bool visible);
    bool isBtnVisible(int index) const;

    // These two hold for the user only: a page can show whatever the device has stored.
    void setBtnFixed(int index, bool fixed);
    void setMaxBtnCheckNum(int count) { maxChecked_ = count; }

Q_SIGNALS:
    void btnClicked();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    bool focusNextPrevChild(bool next) override;

private:
    class Rows;

    ChannelsButton* button(int index) const;
    void makeButton();
    void clicked(int index, bool checked);
    void focusFrom(int index, int step);

    Rows* rows_;
    std::vector<ChannelsButton*> buttons_;
    std::vector<bool> checked_; // where there is no button yet
    std::vector<bool> fixed_;
    int shown_ = 0;
    int maxChecked_ = -1;
};
