#pragma once

#include "page/bindings.h"
#include "page/commonwidget.h"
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
    void save();

    QAbstractButton* saveButton() const { return save_; }
    QAbstractButton* refreshButton() const { return refresh_; }

protected:
    // Builds the form with its texts, and wires the controls that every such form has.
    template <class Form, class Save, class Refresh>
    void setUp(Form& form, autoHideLabel*& note, Save*& save, Refresh*& refresh)
    {
        form.setupUi(this);
        translateForm(this);
        useControls(note, save, refresh);
    }

    void noteSuccess(const QString& key) { note(key, false); }
    void noteError(const QString& key) { note(key, true); }
    // Says why nothing is saved. Without a reason, nothing is refused.
    bool refuse(const QString& reason);
    // Refuses what Bindings::halfTypedAddress() finds, if anything.
    bool refuseAddress(QWidget* halfTyped);
    // Stays until the next note.
    void noteProgress(const QString& key) { note(key, false, true); }
    // True while the page fills its widgets: no change is the user's then.
    bool filling() const { return filling_; }
    // Nothing is saved until the settings of the channel shown have been read.
    bool isLoaded() const { return loadedChannel_ == channel; }

    // The user chooses here which channel, port or other part the page shows.
    void selectWith(QComboBox* selector, const std::vector<Choice>& choices);

    // These work only while the last reading succeeded.
    void enableWhenRead(const std::vector<QWidget*>& widgets);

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

// One record, read with one code and written with the next. A page binds its widgets to the
// fields and overrides only what the bindings can't say.
template <class Record>
class RecordPage : public SettingsPage {
protected:
    RecordPage(quint32 readCode, QWidget* parent)
        : SettingsPage(parent)
        , readCode_(readCode)
    {
    }

    // As the device has it, as far as the page knows.
    const Record& record() const { return record_; }
    // For a page that needs more than this record, and shows it only with the rest.
    void setRecord(const Record& record) { record_ = record; }

    // What a page checks and changes beyond the bindings before the edits are sent.
    virtual bool check(Record&) { return true; }

    bool load() override { return read(readCode_, record_) == DeviceResult::Ok; }
    void fill() override { fields.show(record_); }

    bool prepare() override
    {
        edited_ = record_;
        fields.store(edited_);
        return !refuseAddress(fields.halfTypedAddress()) && check(edited_);
    }

    int send() override
    {
        const int result = write(readCode_ + 1, edited_);
        if (result == DeviceResult::Ok)
            record_ = edited_;
        return result;
    }

    Bindings<Record> fields;

private:
    quint32 readCode_;
    Record record_;
    Record edited_;
};
