#include "pages/system/upgradenote.h"

#include "page/form.h"

UpgradeNote::UpgradeNote(QWidget* parent)
    : CustomFrame(parent)
{
    ui_.setupUi(this);
    finishForm(this);
    connect(ui_.btn_ok, &QPushButton::clicked, this, &QDialog::accept);
    connect(ui_.btn_cancel, &QPushButton::clicked, this, &QDialog::reject);
}

void UpgradeNote::showInfo(const QString& version, const QString& releaseTime)
{
    ui_.label_ver->setText(version);
    ui_.label_time->setText(releaseTime);
}
