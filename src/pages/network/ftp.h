#pragma once

#include "page/settingspage.h"
#include "platform/config/advancednetwork.h"
#include "ui_ftp.h"

// The servers that recordings and pictures are uploaded to, and when.
class FTPcfg : public RecordPage<CJTFtpCfg> {
    Q_OBJECT

public:
    explicit FTPcfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTFtpCfg& edited) override;
    void saved() override;

private:
    void showEntry();
    bool showDisorder(const CJTFtpCfg& edited);
    void updateEnabled();
    void filterDirectory(const QString& text);
    void copySchedule();
    bool copySchedule(int entry, int from, int to);
    void test();
    void showTest(int result);

    // The position of the entry shown, -1 for none.
    int shownEntry() const;

    Ui::FTPcfg ui_;
    PartBindings<CJTFtpCfg, CJTFtpInfo> entryFields_{fields};
    QString directory_; // before the edit under way
};
