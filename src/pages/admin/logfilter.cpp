#include "pages/admin/logfilter.h"

#include "page/form.h"

LogFilterCfg::LogFilterCfg(const CJTLogCfg& settings, QWidget* parent)
    : CustomFrame(parent)
    , settings_(settings)
{
    ui_.setupUi(this);
    finishForm(this);
    types_ = {
        {JTEmLogType::System, ui_.CheckBox_System},   {JTEmLogType::Config, ui_.CheckBox_Config},
        {JTEmLogType::Storage, ui_.CheckBox_Storage}, {JTEmLogType::Alarm, ui_.CheckBox_Alarm},
        {JTEmLogType::Record, ui_.CheckBox_Record},   {JTEmLogType::Account, ui_.CheckBox_Account},
        {JTEmLogType::Playback, ui_.CheckBox_Playback}, {JTEmLogType::Clear, ui_.CheckBox_LogClear},
    };

    ui_.CheckBox_LogCover->setChecked(settings.overwrite == 1);
    // The device keeps this one by itself; it need not agree with the others.
    ui_.CheckBox_AllType->setChecked(testBit(settings.savedMask, int(JTEmLogType::All)));
    ui_.CheckBox_LogClear->setVisible(settings.clearAllowed);
    for (const TypeBox& each : types_) {
        each.box->setChecked(testBit(settings.savedMask, int(each.type)));
        connect(each.box, &QCheckBox::clicked, this, [this] {
            ui_.CheckBox_AllType->setChecked(
                std::all_of(types_.begin(), types_.end(), [](const TypeBox& each) { return each.box->isChecked(); }));
        });
    }
    connect(ui_.CheckBox_AllType, &QCheckBox::clicked, this, [this](bool on) {
        for (const TypeBox& each : types_)
            each.box->setChecked(on);
    });
    connect(ui_.pushButton_OK, &QPushButton::clicked, this, &QDialog::accept);
    connect(ui_.pushButton_Cancel, &QPushButton::clicked, this, &QDialog::reject);
}

CJTLogCfg LogFilterCfg::settings() const
{
    CJTLogCfg edited = settings_;
    edited.overwrite = ui_.CheckBox_LogCover->isChecked();
    setBit(edited.savedMask, int(JTEmLogType::All), ui_.CheckBox_AllType->isChecked());
    for (const TypeBox& each : types_)
        setBit(edited.savedMask, int(each.type), each.box->isChecked());
    return edited;
}
