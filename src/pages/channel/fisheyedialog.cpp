#include "pages/channel/fisheyedialog.h"

#include "page/form.h"
#include "page/widgetvalue.h"
#include "pages/channel/fisheyetexts.h"

static std::vector<QCheckBox*> setUpViews(Ui::FishEyeCfgDialog& ui, QDialog* dialog)
{
    ui.setupUi(dialog);
    return {ui.checkBox_fisheye, ui.checkBox_panoramic, ui.checkBox_ptz_1,
            ui.checkBox_ptz_2,   ui.checkBox_ptz_3,     ui.checkBox_ptz_4};
}

FishEyeCfgDialog::FishEyeCfgDialog(const CJTFishEyeSingle& camera, QWidget* parent)
    : CustomFrame(parent)
    , camera_(camera)
    , views_(setUpViews(ui_, this))
{
    setWindowTitle("K6058_FishEye");
    finishForm(this);
    const char* const names[] = {"{K6730_FishEye}", "{K6731_Panoramic}", "PTZ1", "PTZ2", "PTZ3", "PTZ4"};
    const int count = int(views_.size());
    const qint64 first = camera.channel / count * count + 1;
    for (int view = 0; view < count; ++view) {
        setTextKey(views_[std::size_t(view)],
                   QString("%1[D]%2").arg(first + view, 2, 10, QChar('0')).arg(names[view]));
        views_[std::size_t(view)]->setEnabled(false);
    }

    ui_.lineEdit_ip->setText(camera.ipAddress);
    setChoices(ui_.comboBox_mount, offered(fishEyeMounts(), camera.mountMask));
    setWidgetValue(ui_.comboBox_mount, camera.mountMode);
    const quint32* modes = elementAt(camera.displayMaskByMount, ui_.comboBox_mount->currentData().toInt());
    offerModes(modes ? *modes & camera.displayMask : 0);

    connect(ui_.comboBox_mount, qOverload<int>(&QComboBox::currentIndexChanged), this, [this] {
        const quint32* mask = elementAt(camera_.displayMaskByMount, ui_.comboBox_mount->currentData().toInt());
        if (!mask || !*mask)
            return;
        offerModes(*mask);
        if (ui_.comboBox_mode->currentIndex() < 0)
            ui_.comboBox_mode->setCurrentIndex(0);
    });
    connect(ui_.comboBox_mode, qOverload<int>(&QComboBox::currentIndexChanged), this, &FishEyeCfgDialog::showViews);
    connect(ui_.pushButton_apply, &QPushButton::clicked, this, &QDialog::accept);
    connect(ui_.btn_cancel, &QPushButton::clicked, this, &QDialog::reject);
}

void FishEyeCfgDialog::offerModes(quint32 mask)
{
    setChoices(ui_.comboBox_mode, offered(fishEyeModes(), mask));
    setWidgetValue(ui_.comboBox_mode, camera_.displayMode);
    showViews();
}

void FishEyeCfgDialog::showViews()
{
    const quint32 shown = fishEyeViews(ui_.comboBox_mode->currentData().toInt());
    for (int view = 0; view < int(views_.size()); ++view)
        views_[std::size_t(view)]->setChecked(testBit(shown, view));
}

// What the lists don't offer stays as it was read.
CJTFishEyeSingle FishEyeCfgDialog::edited() const
{
    CJTFishEyeSingle edited = camera_;
    if (ui_.comboBox_mount->currentIndex() >= 0)
        edited.mountMode = ui_.comboBox_mount->currentData().toInt();
    if (ui_.comboBox_mode->currentIndex() >= 0)
        edited.displayMode = ui_.comboBox_mode->currentData().toInt();
    return edited;
}
