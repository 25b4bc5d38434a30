#pragma once

#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "ui_recordcontrol.h"

#include <QButtonGroup>

// The recording mode of one channel, or of all, as a column of the table.
class ChannelRecordControl : public QWidget {
    Q_OBJECT

public:
    static constexpr int AllChannels = -1;

    ChannelRecordControl(int channel, QWidget* parent);

    int channel() const { return channel_; }
    int type() const { return types_.checkedId(); }
    // What is no mode shows as none.
    void setType(int type) { checkButton(types_, type); }

Q_SIGNALS:
    // By the user.
    void selectedType(int type, int channel);

private:
    int channel_;
    QButtonGroup types_;
};

// When each channel is recorded: by its schedule, always, or never.
class RecordControl : public RecordPage<CJTRecordCtrl> {
    Q_OBJECT

public:
    explicit RecordControl(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTRecordCtrl& edited) override;

private:
    void select(int type, int channel);
    void showCommonType();

    Ui::RecordControl ui_;
    ChannelRecordControl* all_;
    std::vector<ChannelRecordControl*> channels_;
};
