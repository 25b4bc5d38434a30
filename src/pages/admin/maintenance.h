#pragma once

#include "page/settingspage.h"
#include "platform/config/system.h"
#include "ui_maintenance.h"

// Restarts, resets and upgrades the device, and keeps its settings in a file.
class SystemMaintain : public RecordPage<CJTSystemMaintain> {
    Q_OBJECT

public:
    explicit SystemMaintain(QWidget* parent = nullptr);

protected:
    void fill() override;

private:
    struct GroupBox {
        QCheckBox* box;
        RestoreGroup group;
        bool asks; // the device may restart
    };

    void placeGroups();
    void updateChosen();

    void reboot();
    void restoreChosen();
    void restoreFactory();
    int restore(quint32 mask);
    void exportSettings();
    void importSettings();
    void showImported(bool succeeded);
    void chooseFirmware();
    void upgrade();

    Ui::SystemMaintain ui_;
    std::vector<GroupBox> groups_;
};
