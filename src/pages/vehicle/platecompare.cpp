#include "pages/vehicle/platecompare.h"

#include "pages/vehicle/rulealarm.h"

#include <QCheckBox>

licenceplateCompare::licenceplateCompare(QWidget* parent)
    : RecordPage({CgiItem::LicencePlateCompareBase, RecordPlace::WholeDevice}, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.groupBox_link, ui_.btn_save});
    ui_.groupBox_link->setScheduleText("{K6458_TimePeriods}");
    fields.bind(ui_.checkBox_Enable, &PlateCompareBase::compareEnable);
    connect(ui_.comboBox_LP, qOverload<int>(&QComboBox::currentIndexChanged), this, &licenceplateCompare::loadAlarm);
}

void licenceplateCompare::fill()
{
    RecordPage::fill();
    for (QCheckBox* box : libraries_)
        delete box;
    libraries_.clear();
    const QVariant before = ui_.comboBox_LP->currentData();
    const QSignalBlocker quiet(ui_.comboBox_LP);
    ui_.comboBox_LP->clear();
    for (const PlateLibrary& library : record().libraries) {
        if (int(libraries_.size()) == PlateLibrary::MostLibraries)
            break;
        const QString name = fitUtf8(library.libraryName, PlateLibrary::NameBytes);
        auto* box = new QCheckBox(QString(name).replace('&', "&&"), ui_.widgetLPS);
        box->setChecked(library.selected);
        ui_.column_widgetLPS->addWidget(box);
        libraries_.push_back(box);
        ui_.comboBox_LP->addItem(name, library.key());
    }
    // One that is gone gives way to the first.
    ui_.comboBox_LP->setCurrentIndex(std::max(ui_.comboBox_LP->findData(before), 0));
    loadAlarm();
}

void licenceplateCompare::loadAlarm()
{
    const QVariant library = ui_.comboBox_LP->currentData();
    RuleAlarm alarm;
    alarm_.reset();
    if (library.isValid()
        && cgi().get(CgiItem::LicencePlateCompareAlarm, library.toInt(), alarm) == DeviceResult::Ok)
        alarm_ = alarm;
    ui_.groupBox_link->setEnabled(alarm_.has_value());
    ui_.groupBox_link->showLinkage(shownLinkage(alarm_));
}

// The lists go to the device first, so nothing may be refused after them.
bool licenceplateCompare::check(PlateCompareBase& edited)
{
    const LinkageBlock& actions = *ui_.groupBox_link;
    if (refuse(actions.refusedOutputs()) || refuse(actions.refusedChannels())
        || refusePeriods(periodsWithoutPlace(alarm_, actions.linkage())))
        return false;
    for (std::size_t i = 0; i < libraries_.size(); ++i)
        edited.libraries[i].selected = libraries_[i]->isChecked();
    if (sendBase(edited) != DeviceResult::Ok) {
        noteError("K0645_SaveFailed");
        return false;
    }
    return true;
}

// Lists are named by their numbers only.
int licenceplateCompare::sendBase(PlateCompareBase compare)
{
    for (PlateLibrary& library : compare.libraries)
        library.libraryName.clear();
    return cgi().set(CgiItem::LicencePlateCompareBase, -1, compare);
}

int licenceplateCompare::writeRecord(int, PlateCompareBase&)
{
    if (!alarm_)
        return DeviceResult::Ok;
    RuleAlarm alarm = *alarm_;
    alarm.store(ui_.groupBox_link->linkage());
    return cgi().set(CgiItem::LicencePlateCompareAlarm, ui_.comboBox_LP->currentData().toInt(), alarm);
}
