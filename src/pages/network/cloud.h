#pragma once

#include "page/settingspage.h"
#include "platform/config/network.h"
#include "ui_cloud.h"

// The device's cloud access, with the codes that a phone scans to reach it.
class CloudCfg : public RecordPage<CJTCloudCfg> {
    Q_OBJECT

public:
    explicit CloudCfg(QWidget* parent = nullptr);

    // A square picture of the code. It is larger than asked for when the text needs that to stay readable.
    QPixmap makeQrPixmap(const QString& text, int size) const;

protected:
    void fill() override;

private:
    void showCode(QLabel* image, const QString& text, const QString& toolTip);

    Ui::CloudCfg ui_;
};
