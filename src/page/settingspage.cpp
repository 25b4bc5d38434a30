/*
 * Runs the reading and saving that settings pages share, calling the page's own load(), fill(),
 * prepare() and send() in a fixed order. loadedChannel_ ties the two together: a successful
 * reading sets it, and save() goes ahead only while it equals the channel shown. Outcomes are
 * reported through the page's note.
 */
#include "page/settingspage.h"

#include "page/actionrow.h"
#include "page/notes.h"

#include <QAbstractButton>
#include <QApplication>
#include <QComboBox>
#include <QPointer>
#include <QScopedValueRollback>

void SettingsPage::useControls(autoHideLabel* note, QAbstractButton* save, QAbstractButton* refresh)
{
    note_ = note;
    save_ = save;
    refresh_ = refresh;
    ActionRow::keepInView(this, save ? save : refresh);
    if (save)
        connect(save, &QAbstractButton::clicked, this, [this] { this->save(); });
    if (refresh)
        connect(refresh, &QAbstractButton::clicked, this, [this] { refreshData(); });
}

void SettingsPage::enableWhenRead(const std::vector<QWidget*>& widgets)
{
    needReading_ = widgets;
    setReadingEnabled(false);
}

void SettingsPage::setReadingEnabled(bool on)
{
    for (QWidget* widget : needReading_)
        widget->setEnabled(on);
}

void SettingsPage::selectWith(QComboBox* selector, const std::vector<Choice>& choices)
{
    setChoices(selector, choices);
    selector->setCurrentIndex(0);
    // Set by hand because the signal is connected only afterwards: choosing the first entry here
    // doesn't call showChannel().
    channel = selector->currentData().toInt();
    connect(selector, qOverload<int>(&QComboBox::currentIndexChanged), this,
            [this, selector] {
                finishUserEdits(this); // of the part shown before
                showChannel(selector->currentData().toInt());
            });
}

void SettingsPage::refreshData()
{
    const bool read = load();
    setReadingEnabled(read);
    // A failed reading of the same channel leaves the form valid, so saving stays possible. After
    // a change from channel 0 to 1 the reading of 0 is dropped too, so going back to 0 needs a new
    // one.
    if (!read) {
        // What the form showed of the channel before may be gone.
        if (!isLoaded())
            loadedChannel_.reset();
        return;
    }
    loadedChannel_ = channel;
    // Puts the earlier value back when the function is left, so filling() is true just during
    // fill().
    const QScopedValueRollback<bool> filling(filling_, true);
    fill();
}

void SettingsPage::readAnew()
{
    forgetReading();
    refreshData();
}

void SettingsPage::save(const std::function<void()>& then)
{
    noteSuccess({}); // the note of the save before says nothing of this one
    if (!isLoaded()) {
        noteError("K0645_SaveFailed");
        return;
    }
    finishTyping();
    if (!prepare())
        return;
    // Any result but zero counts as a failure; the page isn't read again then, so the edits stay
    // in the form unless sendFailed() changes it.
    if (const int result = send()) {
        noteError("K0645_SaveFailed");
        sendFailed(result);
        return;
    }
    noteSuccess("K0646_SaveSuccess");
    // Must come before saved(), which by default reads the page again.
    if (then)
        then();
    saved();
}

// A field brings what was typed into its limits when it is left, and a save by keyboard doesn't leave it.
void SettingsPage::finishTyping()
{
    // Losing the focus can run handlers that delete the field, so the pointer is checked again
    // before the focus goes back.
    const QPointer<QWidget> field = QApplication::focusWidget();
    if (!field || !isAncestorOf(field))
        return;
    field->clearFocus();
    if (field)
        field->setFocus();
}

bool SettingsPage::refuse(const QString& reason)
{
    // The braces set off each key within the sentence: "errMsgInvalidPeriod" gives
    // "{K0645_SaveFailed}, {errMsgInvalidPeriod}".
    if (!reason.isEmpty())
        noteError("{K0645_SaveFailed}, {" + reason + "}");
    return !reason.isEmpty();
}

bool SettingsPage::noteOutcome(int result, const QString& failure, const QString& success)
{
    if (result)
        noteError(failure);
    else
        noteSuccess(success);
    return result == DeviceResult::Ok;
}

bool SettingsPage::refuseAddress(QWidget* halfTyped)
{
    if (!halfTyped)
        return false;
    inform("", "K6424_IPAddressIllegal");
    halfTyped->setFocus();
    return true;
}

void SettingsPage::note(const QString& key, bool isError, bool stays)
{
    showNote(note_, key, isError, stays);
}
