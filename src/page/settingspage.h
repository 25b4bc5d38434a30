#pragma once

#include "page/bindings.h"
#include "page/commonwidget.h"
#include "page/form.h"
#include "page/texts.h"

#include <optional>

class QAbstractButton;
class QComboBox;
class autoHideLabel;

// A page that reads settings, lets the user edit them and saves them. What differs between
// pages is in the steps; RecordPage supplies them for the usual case of one record.
class SettingsPage : public CommonWidget {
    Q_OBJECT

public:
    using CommonWidget::CommonWidget;

    void refreshData() override;
    // `then` goes on with what is saved, before the page is read again or the device restarts.
    void save(const std::function<void()>& then = {});

    QAbstractButton* saveButton() const { return save_; }
    QAbstractButton* refreshButton() const { return refresh_; }

    // Nothing is saved until the settings of the channel shown have been read.
    bool isLoaded() const { return loadedChannel_ == channel; }

    void noteSuccess(const QString& key) { note(key, false); }
    void noteError(const QString& key) { note(key, true); }
    // Stays until the next note.
    void noteProgress(const QString& key) { note(key, false, true); }

protected:
    // Builds the form with its texts, and wires the controls that every such form has. A page that applies its
    // edits at once has no button for saving.
    template <class Form, class Save, class Refresh>
    void setUp(Form& form, autoHideLabel*& note, Save*& save, Refresh*& refresh)
    {
        form.setupUi(this);
        finishForm(this);
        useControls(note, save, refresh);
    }
    template <class Form>
    void setUp(Form& form, autoHideLabel*& note)
    {
        form.setupUi(this);
        finishForm(this);
        useControls(note, nullptr, nullptr);
    }

    // Says why nothing is saved. Without a reason, nothing is refused.
    bool refuse(const QString& reason);
    // Refuses a week with more periods than the device keeps: so many as scheduleToCgi() found no place for.
    bool refusePeriods(int withoutPlace) { return withoutPlace > 0 && refuse("errMsgInvalidPeriod"); }
    // Says how a write went that the user did not ask for by saving.
    bool noteOutcome(int result, const QString& failure = "K0645_SaveFailed",
                     const QString& success = "K0646_SaveSuccess");
    // The same for what a button does beside saving, such as resetting.
    bool noteDone(int result) { return noteOutcome(result, "K6404_OperationFail", "K6403_OperationSuccess"); }
    // Refuses what Bindings::halfTypedAddress() finds, if anything.
    bool refuseAddress(QWidget* halfTyped);
    // True while the page fills its widgets: no change is the user's then.
    bool filling() const { return filling_; }

    // The user chooses here which channel, port or other part the page shows.
    void selectWith(QComboBox* selector, const std::vector<Choice>& choices);

    // These work only while the last reading succeeded.
    void enableWhenRead(const std::vector<QWidget*>& widgets);

    // After something that may have changed any of the settings: until they have been read, none is saved.
    void readAnew();
    // The same where the device can't be asked now.
    void forgetReading() { loadedChannel_.reset(); }

    // False when the device did not answer; the form then keeps what it shows.
    virtual bool load() = 0;
    virtual void fill() = 0;
    // Collects the user's edits and checks them. False ends the save with nothing written.
    virtual bool prepare() = 0;
    // The device's result.
    virtual int send() = 0;
    virtual void saved() { refreshData(); }
    virtual void sendFailed(int) {}

private:
    void note(const QString& key, bool isError, bool stays = false);
    void setReadingEnabled(bool on);
    void finishTyping();
    void useControls(autoHideLabel* note, QAbstractButton* save, QAbstractButton* refresh);

    bool filling_ = false;
    std::optional<int> loadedChannel_;
    std::vector<QWidget*> needReading_;
    autoHideLabel* note_ = nullptr;
    QAbstractButton* save_ = nullptr;
    QAbstractButton* refresh_ = nullptr;
};

// Where a device keeps the records of a page.
struct RecordPlace {
    enum Scope { EachChannel, WholeDevice };

    // Read with this code, written with the next.
    RecordPlace(quint32 readCode)
        : readCode(readCode)
    {
    }
    RecordPlace(CgiItem item, Scope scope = EachChannel)
        : item(item)
        , scope(scope)
    {
    }

    quint32 readCode = 0;
    std::optional<CgiItem> item;
    Scope scope = EachChannel;
};

// One record, or one for each channel. A page binds its widgets to the fields and overrides only what the bindings
// can't say. There are three copies of the record:
// - record() is what the device holds, as far as the page knows. It changes when the page has been read or saved, and
//   by amend() when the device did something else that changed it.
// - draft() is the same with edits that no widget shows any more, such as those of the stream that was chosen before.
//   PartBindings keeps them there. Most pages never touch it.
// - What check() gets is the draft with what the widgets show now. It is made for each save, and sent. Only when the
//   device took it does it become the record and the draft; when anything was refused, it is forgotten and the widgets
//   keep the edits.
template <class Record>
class RecordPage : public SettingsPage {
public:
    // The record of any channel, for instance to copy to it.
    virtual int readRecord(int channel, Record& record)
    {
        if constexpr (std::is_base_of_v<IJTConfig, Record>) {
            if (place_.item)
                return cgi().get(*place_.item, key(channel), record);
            setChannel(record, channel);
            return read(place_.readCode, record);
        } else {
            return DeviceResult::WrongObject; // a part of an object that the page has to read
        }
    }
    virtual int writeRecord(int channel, Record& record)
    {
        if constexpr (std::is_base_of_v<IJTConfig, Record>) {
            if (place_.item)
                return cgi().set(*place_.item, key(channel), record);
            setChannel(record, channel);
            return write(place_.readCode + 1, record);
        } else {
            return DeviceResult::WrongObject;
        }
    }

    // As the device has it, as far as the page knows.
    const Record& record() const { return record_; }

protected:
    RecordPage(const RecordPlace& place, QWidget* parent)
        : SettingsPage(parent)
        , place_(place)
    {
    }

    // For a page that needs more than this record, and shows it only with the rest.
    void setRecord(const Record& record) { record_ = draft_ = record; }
    // What the device has done beside a save is in the record too, whether or not the page can read it back.
    template <class Change>
    void amend(Change change)
    {
        change(record_);
        change(draft_);
    }
    // The record with the user's edits of parts that are no longer shown.
    Record& draft() { return draft_; }

    // What a page checks and changes beyond the bindings before the edits are sent.
    virtual bool check(Record&) { return true; }

    bool load() override
    {
        Record fresh;
        if (readRecord(channel, fresh) != DeviceResult::Ok)
            return false;
        setRecord(fresh);
        return true;
    }
    void fill() override { fields.show(record_); }

    bool prepare() override
    {
        edited_ = draft_;
        fields.store(edited_);
        return !refuseAddress(fields.halfTypedAddress()) && check(edited_);
    }

    int send() override
    {
        const int result = writeRecord(channel, edited_);
        if (result == DeviceResult::Ok) {
            setRecord(edited_);
            fields.showKept(edited_);
        }
        return result;
    }

    Bindings<Record> fields;

private:
    int key(int channel) const { return place_.scope == RecordPlace::EachChannel ? channel : -1; }

    // Most records of a channel name it.
    template <class T>
    static auto setChannel(T& record, int channel) -> decltype(record.channel = channel, void())
    {
        record.channel = channel;
    }
    static void setChannel(IJTConfig&, int) {}

    const RecordPlace place_;
    Record record_;
    Record draft_;
    Record edited_;
};

// One channel's record out of an object that holds one for each, beside what they have in common.
template <class Config>
class ChannelRecordPage : public RecordPage<typename Config::ChannelRecord> {
public:
    using Record = typename Config::ChannelRecord;

    int readRecord(int channel, Record& record) override
    {
        Config config;
        config.channel = channel;
        if (const int result = this->read(readCode_, config))
            return result;
        const Record* found = config.find(channel);
        if (!found)
            return DeviceResult::NoRecord;
        record = *found;
        commonOf(channel) = config;
        return DeviceResult::Ok;
    }

    int writeRecord(int channel, Record& record) override
    {
        Config config = commonOf(channel);
        config.channel = channel;
        config.records = {{channel, record}};
        return this->write(readCode_ + 1, config);
    }

protected:
    ChannelRecordPage(quint32 readCode, QWidget* parent)
        : RecordPage<Record>(readCode, parent)
        , readCode_(readCode)
    {
    }

    const Config& common() const { return common_; }

private:
    // Copying reads other channels while the page shows its own.
    Config& commonOf(int channel) { return channel == this->channel ? common_ : copied_; }

    const quint32 readCode_;
    Config common_;
    Config copied_;
};
