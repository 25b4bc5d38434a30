#include "page/settingspage.h"

#include "platform/kit/labels.h"

#include <QAbstractButton>
#include <QScopedValueRollback>

void SettingsPage::useControls(autoHideLabel* note, QAbstractButton* save, QAbstractButton* refresh)
{
    note_ = note;
    save_ = save;
    refresh_ = refresh;
    connect(save, &QAbstractButton::clicked, this, &SettingsPage::save);
    connect(refresh, &QAbstractButton::clicked, this, [this] { refreshData(); });
}

void SettingsPage::refreshData()
{
    if (!load())
        return;
    loadedChannel_ = channel;
    const QScopedValueRollback<bool> filling(filling_, true);
    fill();
}

void SettingsPage::save()
{
    if (!isLoaded()) {
        note("K0645_SaveFailed");
        return;
    }
    if (!prepare())
        return;
    if (const int result = send()) {
        note("K0645_SaveFailed");
        sendFailed(result);
        return;
    }
    note("K0646_SaveSuccess");
    saved();
}

void SettingsPage::note(const QString& key)
{
    note_->showText(translated(key));
}
