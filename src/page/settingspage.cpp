#include "page/settingspage.h"

#include "platform/kit/labels.h"

#include <QAbstractButton>
#include <QScopedValueRollback>
#include <QStyle>

void SettingsPage::useControls(autoHideLabel* note, QAbstractButton* save, QAbstractButton* refresh)
{
    note_ = note;
    save_ = save;
    refresh_ = refresh;
    connect(save, &QAbstractButton::clicked, this, &SettingsPage::save);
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

void SettingsPage::refreshData()
{
    const bool read = load();
    setReadingEnabled(read);
    if (!read)
        return;
    loadedChannel_ = channel;
    const QScopedValueRollback<bool> filling(filling_, true);
    fill();
}

void SettingsPage::save()
{
    if (!isLoaded()) {
        noteError("K0645_SaveFailed");
        return;
    }
    if (!prepare())
        return;
    if (const int result = send()) {
        noteError("K0645_SaveFailed");
        sendFailed(result);
        return;
    }
    noteSuccess("K0646_SaveSuccess");
    saved();
}

bool SettingsPage::refuse(const QString& reason)
{
    if (!reason.isEmpty())
        noteError("{K0645_SaveFailed},{" + reason + "}");
    return !reason.isEmpty();
}

void SettingsPage::note(const QString& key, bool isError, bool stays)
{
    // A style sheet looks at properties only when it is asked to.
    note_->setProperty("error", isError);
    note_->style()->polish(note_);
    if (stays)
        note_->alwayshowText(translated(key));
    else
        note_->showText(translated(key));
}
