#pragma once

#include "page/settingspage.h"
#include "page/smartchecks.h"
#include "platform/config/smart.h"
#include "platform/kit/notifier.h"

#include <QCheckBox>
#include <QStyle>

// A page that switches smart functions by the channel's plan.
template <class Record>
class PlanPage : public RecordPage<Record> {
protected:
    using RecordPage<Record>::RecordPage;

    // The device's result; nothing when it wasn't asked, and the user knows why.
    std::optional<int> switchByPlan(SmartFunction function, const char* name, bool on, bool& needsRestart,
                                    bool stopsMotion = false)
    {
        if (on && this->checkSmartPlan(this->cgi(), translated(name), this->channel, function, needsRestart, stopsMotion))
            return {};
        SmartExcludeRequest request;
        request.function = function;
        request.on = on;
        return this->cgi().set(CgiItem::SmartExclude, this->channel, request);
    }

    // Says how switching went. The device may have switched others off, too.
    void showOutcome(QCheckBox* box, bool on, int result, bool needsRestart)
    {
        if (result) {
            box->setChecked(!on);
            const QString reason = smartRefusal(result);
            this->warn("K4604_LbWarning", reason.isEmpty() ? "K8657_OperateFailed" : reason);
            return;
        }
        sayDone("K4603_LbInfo", "K8656_OperateSucceed");
        if (this->hasEnded())
            return;
        if (needsRestart)
            Q_EMIT this->noteReboot();
        if (!this->hasEnded())
            this->refreshData();
    }
    virtual void sayDone(const char* title, const char* text)
    {
        this->notify(title, text, DARED::NotifyType::Information);
    }

    // Lets the style tell functions that are on.
    static void markOn(QWidget* group, bool on)
    {
        group->setProperty("on", on);
        group->style()->unpolish(group);
        group->style()->polish(group);
    }
};
