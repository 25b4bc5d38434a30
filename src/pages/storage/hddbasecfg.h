#pragma once

#include "page/itemtable.h"
#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "platform/config/system.h"
#include "ui_hddbasecfg.h"

#include <QDeadlineTimer>

// The device's disks: what is in them, taking them into use and out of it, formatting them, and what holds for all.
class HDDBaseCfg : public RecordPage<CJTHDDCfg> {
    Q_OBJECT

public:
    explicit HDDBaseCfg(QWidget* parent = nullptr);

    int readRecord(int channel, CJTHDDCfg& disks) override;
    int writeRecord(int channel, CJTHDDCfg& disks) override;

protected:
    bool load() override;
    void fill() override;
    bool check(CJTHDDCfg& edited) override;

private:
    void bindRecorderSettings();
    void bindCameraSettings();

    void takeDisks(const CJTHDDCfg& fresh);
    bool readDisks();
    void showDisks();
    void showTotals();
    void updateAddOrDelete();
    void showKeepDays();

    int act(quint32 code, const CJTHDDInfo& disk, int timeoutMs);
    void addOrDelete();
    bool confirmFormat(int place);
    void format();
    void editProperties();

    Ui::HDDBaseCfg ui_;
    ItemTable<CJTHDDInfo> disks_;
    const bool isCamera_;
    const quint32 readCode_;
    // Cameras say there what happens when the disk is full.
    CJTGeneralCfg general_;
    Bindings<CJTGeneralCfg> generalFields_;
    QDeadlineTimer doubleClick_;
};
