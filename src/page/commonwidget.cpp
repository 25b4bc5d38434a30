#include "page/commonwidget.h"

#include "page/liveview.h"
#include "page/smartchecks.h"
#include "page/texts.h"
#include "platform/kit/dialogs.h"
#include "platform/kit/notifier.h"

CommonWidget::CommonWidget(QWidget* parent)
    : QWidget(parent)
{
    connect(this, &CommonWidget::notePreview, this, &CommonWidget::doPreview);
}

CommonWidget::Busy::Busy(CommonWidget* page)
    : page_(page)
{
    for (CommonWidget* each = page_; each; each = each->host_)
        ++each->busy_;
}

CommonWidget::Busy::~Busy()
{
    // Later, since the page's own code goes on after this.
    for (CommonWidget* each = page_; each; each = each->host_) {
        if (--each->busy_ == 0 && each->retired_)
            each->deleteLater();
    }
}

CommonWidget* CommonWidget::hostPage(int id, int channel)
{
    CommonWidget* guest = deviceHandle && createPage ? createPage(id, this) : nullptr;
    if (!guest)
        return nullptr;
    guest->host_ = this;
    guest->channel = channel;
    guest->deviceHandle = deviceHandle;
    guest->loginRecord = loginRecord;
    guest->passNotices(this, &CommonWidget::noteReboot, &CommonWidget::noteRebootDevice);
    return guest;
}

QList<CommonWidget*> CommonWidget::withGuests()
{
    return findChildren<CommonWidget*>() << this;
}

void CommonWidget::loseDevice()
{
    for (CommonWidget* page : withGuests()) {
        Q_EMIT page->notePreview(page->channel, false);
        page->deviceHandle = {};
        page->loginRecord = {};
        page->cgi_.close();
    }
}

void CommonWidget::retire()
{
    loseDevice();
    hide();
    if (busy_ == 0) {
        delete this;
        return;
    }
    setParent(nullptr);
    for (CommonWidget* page : withGuests())
        page->retired_ = true;
    for (QDialog* dialog : findChildren<QDialog*>())
        dialog->reject();
}

CgiSession& CommonWidget::cgi() const
{
    if (deviceHandle && !cgi_.isOpen() && loginRecord.cgiConnection[0]) {
        // Its own port tells a silent device, which is waited for once, from a web port that a router doesn't let through.
        CJTDeviceInfo info;
        read(JTDeviceIoCode::GetDeviceInfo, info);
        cgi_.ensureOpen(loginRecord.cgiConnection);
    }
    return cgi_;
}

QString CommonWidget::translated(const QString& text) const
{
    return ::translated(text, this);
}

bool CommonWidget::inform(const QString& title, const QString& text)
{
    const Busy busy(this);
    DARED::MessageBox::Information(this, translated(title), translated(text));
    return !retired_;
}

bool CommonWidget::warn(const QString& title, const QString& text)
{
    const Busy busy(this);
    DARED::MessageBox::Warning(this, translated(title), translated(text));
    return !retired_;
}

bool CommonWidget::confirm(const QString& title, const QString& text, const QString& subject)
{
    const Busy busy(this);
    return DARED::MessageBox::Question(this, translated(title), translated(text), subject) && !retired_;
}

bool CommonWidget::run(QDialog& dialog)
{
    const Busy busy(this);
    return dialog.exec() == QDialog::Accepted && !retired_;
}

bool CommonWidget::runDialog(QDialog& dialog)
{
    for (QWidget* widget = dialog.parentWidget(); widget; widget = widget->parentWidget()) {
        if (auto* page = qobject_cast<CommonWidget*>(widget))
            return page->run(dialog);
    }
    return dialog.exec() == QDialog::Accepted;
}

void CommonWidget::notify(const QString& title, const QString& text, DARED::NotifyType type)
{
    DARED::NotifierManager::instance().notify(translated(title), translated(text), type);
}

void CommonWidget::showChannel(int number)
{
    channel = number;
    Q_EMIT notePreview(channel, true);
    refreshData();
}

void CommonWidget::createVideoPanel(QWidget* host)
{
    delete videoPanel;
    videoPanel = makeVideoPanel(host);
    drawGraph = videoPanel->grid(0)->overlay();
}

void CommonWidget::doPreview(int channel, bool play)
{
    if (videoPanel && play)
        playChannel(*videoPanel, deviceHandle, loginRecord, channel);
}

int CommonWidget::drawRegion(const DrawRegion* region)
{
    if (region)
        return drawGraph ? drawFigure(*drawGraph, *region) : -1;
    if (drawGraph)
        drawGraph->Clear();
    return 0;
}

int CommonWidget::readRegion(DrawRegion* region)
{
    if (drawGraph)
        readFigure(*drawGraph, *region);
    return 0;
}

int CommonWidget::showDrawItem(int type, int part, int value, bool clearAll)
{
    if (!drawGraph)
        return -1;
    if (clearAll)
        drawGraph->Clear();
    else
        changeFigure(*drawGraph, type, part, value);
    return 0;
}

void CommonWidget::setDrawSlotObj()
{
    if (drawGraph)
        drawGraph->SetSlotObj(this);
}

SmartReject CommonWidget::getSmartReject(int channel) const
{
    SmartReject record;
    cgi().get(CgiItem::SmartReject, channel, record);
    return record;
}

bool CommonWidget::checkFaceSmartReject(int kind, int channel)
{
    return kind < 0 || isAllowed(faceConflicts(kind, getSmartReject(channel), deviceContext()));
}

bool CommonWidget::checkSmartMutex(int kind, int channel)
{
    return kind < 0 || isAllowed(mutexConflicts(kind, getSmartReject(channel), deviceContext()));
}

bool CommonWidget::isAllowed(const QStringList& conflicts)
{
    for (const QString& conflict : conflicts) {
        if (!inform("K4705_Message", conflict))
            return false;
    }
    if (!conflicts.isEmpty())
        refreshData();
    return conflicts.isEmpty();
}

int CommonWidget::checkSmartPlan(CgiSession& session, const QString& functionName, int channel,
                                 SmartFunction function, bool& needsRestart, bool withMotionDetection)
{
    constexpr int Refused = -1;
    constexpr int Cancelled = -3;
    needsRestart = false;

    const auto refused = [this](int result) {
        const QString reason = smartRefusal(result);
        if (reason.isEmpty())
            notify("K4604_LbWarning", "K8657_OperateFailed", DARED::NotifyType::Warning);
        else
            warn("K4604_LbWarning", reason);
        return Refused;
    };
    SmartExclude exclude;
    if (const int result = session.get(CgiItem::SmartExclude, channel, exclude))
        return refused(result);
    const SmartExclude::Entry& entry = exclude.functions[function];
    SmartPlan plan;
    if (needsPlan(entry) && session.get(CgiItem::SmartPlan, channel, plan))
        return refused(Refused);

    needsRestart = entry.needsRestart;
    const QString question = smartPlanQuestion(entry, plan, functionName, withMotionDetection);
    if (question.isEmpty())
        return 0;
    return confirm("K3741_Msg", question) ? 0 : Cancelled;
}
