#include "pages/heatmap/triggerdialog.h"

#include "dialogs/formparts.h"
#include "dialogs/linkageblock.h"
#include "page/form.h"

#include <QScrollArea>
#include <QVBoxLayout>

namespace {

CgiItem itemOf(int event, int level)
{
    const bool isCounting = event == 135;
    if (level == TriggerDlg::Process)
        return isCounting ? CgiItem::PeopleCountingEventHandler : CgiItem::GatheringDetectEventHandler;
    return isCounting ? CgiItem::PeopleCountingLink : CgiItem::GatheringDetectLink;
}

// What the level offers and the device has.
Linkage offeredLinkage(const TriggerAction& record, const CgiAbility& device)
{
    Linkage linkage = record.shown();
    LinkageAbility& ability = linkage.ability;
    ability.ptz &= device.ptz;
    ability.screenTip &= device.screenTip;
    ability.alarmOut &= device.alarmOut;
    ability.buzzer &= device.buzzer;
    ability.tour &= device.tour;
    ability.email &= device.email;
    return linkage;
}

}

TriggerDlg::TriggerDlg(int level, const LoginRecord& login, int channel, int event, QWidget* parent)
    : FrameLessDialog(parent, Qt::WindowCloseButtonHint)
    , channel_(channel)
    , item_(itemOf(event, level))
    , level_(level == Process ? -1 : level)
    , login_(login)
{
    auto* scrollArea = makeWidget<QScrollArea>(GetMainWidget(), "scrollArea");
    actions_ = makeWidget<LinkageBlock>(scrollArea, "groupBox_link");
    scrollArea->setWidget(actions_);
    scrollArea->setWidgetResizable(true);
    scrollArea->setFrameShape(QFrame::NoFrame);
    auto* column = new QVBoxLayout(GetMainWidget());
    column->addWidget(scrollArea);
    SetTitle("K8627_TriggerActions");
    SetDefaultButton(3);
    resize(700, 560);
    finishForm(this);
    load();
}

void TriggerDlg::load()
{
    CgiAbility device;
    TriggerAction record;
    session_.ensureOpen(login_.cgiConnection);
    isLoaded_ = session_.get(CgiItem::Ability, -1, device) == DeviceResult::Ok
        && session_.get(item_, channel_, record, level_) == DeviceResult::Ok;
    actions_->setEnabled(isLoaded_);
    if (!isLoaded_)
        return;
    record_ = record;
    actions_->showLinkage(offeredLinkage(record, device));
}

bool TriggerDlg::refuses()
{
    const QString outputs = actions_->refusedOutputs();
    const QString reason = outputs.isEmpty() ? actions_->refusedChannels() : outputs;
    if (reason == "K6390_ActionSnapTip")
        DARED::MessageBox::Information(this, translated("K0645_SaveFailed", this), translated(reason, this));
    else if (!reason.isEmpty())
        DARED::MessageBox::Warning(this, translated("K0645_SaveFailed", this), translated(reason, this));
    return !reason.isEmpty();
}

void TriggerDlg::OnConfirm()
{
    if (isLoaded_ && refuses())
        return;
    TriggerAction edited = record_;
    const Linkage linkage = actions_->linkage();
    edited.store(linkage.link, linkage.ability.ptz);
    if (!isLoaded_ || session_.set(item_, channel_, edited, level_) != DeviceResult::Ok) {
        DARED::MessageBox::Warning(this, translated("K4604_LbWarning", this), translated("K0645_SaveFailed", this));
        return;
    }
    DARED::MessageBox::Information(this, translated("K4603_LbInfo", this), translated("K0646_SaveSuccess", this));
    load();
    accept();
}
