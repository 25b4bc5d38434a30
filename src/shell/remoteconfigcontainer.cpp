/*
 * Leads the panel from a login to an open page. startInit starts a LoginRun on a thread of its
 * own, and the run comes back through reportLogin, which queues adoptLogin for the panel's thread
 * and then calls the client. Once adoptLogin has set login_, the tree, the rights and the pages go
 * by that run. runs_ owns the runs and login_ only points to one of them, so endLogin clears
 * login_ before startInit drops the runs that have ended.
 */
#include "shell/remoteconfigcontainer.h"

#include "page/commonwidget.h"
#include "platform/base/background.h"
#include "platform/kit/forminput.h"
#include "shell/pagetree.h"

#include <QEvent>
#include <QScrollBar>
#include <QShortcut>

#include <algorithm>
#include <utility>

RemoteConfigContainer::RemoteConfigContainer()
{
    ui_.setupUi(this);
    new FormInput(this);
    // A new press clears the mark, so it cannot swallow the click of a later choice.
    connect(ui_.treeWidgetCfg, &QTreeWidget::itemPressed, this, [this] { ignoreNextClick_ = false; });
    connect(ui_.treeWidgetCfg, &QTreeWidget::itemClicked, this, [this](QTreeWidgetItem* item) {
        if (!std::exchange(ignoreNextClick_, false))
            choose(item);
    });
    // The view reports a click more when the button goes up after a double click.
    connect(ui_.treeWidgetCfg, &QTreeWidget::itemDoubleClicked, this, [this] { ignoreNextClick_ = true; });
    for (const auto key : {Qt::Key_Return, Qt::Key_Enter}) {
        // With WidgetShortcut the keys count only while the tree has the focus, so Return in a
        // page's form opens nothing.
        connect(new QShortcut(key, ui_.treeWidgetCfg, nullptr, nullptr, Qt::WidgetShortcut), &QShortcut::activated,
                this, [this] {
            if (QTreeWidgetItem* item = ui_.treeWidgetCfg->currentItem())
                choose(item);
        });
    }
}

RemoteConfigContainer::~RemoteConfigContainer()
{
    // Members are destroyed in reverse order, so callbackLock_, which reportLogin takes, would be
    // gone before runs_. Clearing runs_ in the body destroys the runs while the lock still exists.
    closePage();
    endLogin();
    runs_.clear(); // they still use this object
}

void RemoteConfigContainer::setCallback(RemoteConfigCallback callback, quint64 user)
{
    // reportLogin holds the same lock, so it sees callback and user value as a pair. A change from
    // another thread waits until a running callback has returned.
    const CJTGuard guard(callbackLock_);
    callback_ = callback;
    callbackUser_ = user;
}

void RemoteConfigContainer::startInit(const LoginRecord* record)
{
    endLogin();
    // A null record means logging in again with the one kept from last time.
    if (record)
        loginRecord_ = *record;
    std::vector<LoginRun::Opening> before;
    for (const auto& run : runs_) {
        if (run->isTo(loginRecord_))
            before.push_back(run->opening());
    }
    if (!before.empty()) { // and closed again, which may have to wait
        // The job shares ownership of the promise, which therefore outlives this method. The
        // future becomes ready only when that job has had its turn.
        const auto closed = std::make_shared<std::promise<void>>();
        lateOrders().start([closed] { closed->set_value(); });
        before.push_back(closed->get_future().share());
    }
    // Runs that are still going stay in the list; a later login drops them once they have ended.
    runs_.erase(std::remove_if(runs_.begin(), runs_.end(), [](const auto& run) { return !run->IsRunning(); }),
                runs_.end());
    runs_.push_back(std::make_unique<LoginRun>(loginRecord_, before, [this](LoginRun& run) { reportLogin(run); }));
    runs_.back()->ThreadStart();
}

// On the run's thread.
void RemoteConfigContainer::reportLogin(LoginRun& run)
{
    const CJTGuard guard(callbackLock_);
    if (!run.finish())
        return;
    // Queued before the callback is called, so a RemoteConfigShow from inside the callback is
    // handled after the adoption.
    QMetaObject::invokeMethod(this, &RemoteConfigContainer::adoptLogin, Qt::QueuedConnection);
    if (callback_)
        callback_(callbackUser_, RemoteConfigInitFinished, run.result().succeeded, 0, 0);
}

void RemoteConfigContainer::adoptLogin()
{
    // Both the queued call and showPages come here for the same login; whichever is second finds
    // run == login_ and leaves.
    LoginRun* run = runs_.empty() ? nullptr : runs_.back().get();
    if (!run || !run->isFinished() || run == login_)
        return;
    login_ = run;
    updateContext();
    const LoginResult& result = run->result();
    rights_.emplace(result.context.deviceInfo, result.accounts, result.userName);
    // A failed login is adopted too, but its handle counts as 0, so the tree stays disabled.
    ui_.treeWidgetCfg->setEnabled(deviceHandle());
}

// Forgets the device.
void RemoteConfigContainer::endLogin()
{
    if (page_)
        page_->loseDevice();
    pageId_ = -1; // a page that stays open is of no login
    DeviceLogin::end();
    if (!runs_.empty())
        runs_.back()->cancel();
    login_ = nullptr;
    ui_.treeWidgetCfg->setEnabled(false);
    rights_.reset();
    updateContext();
}

// A page that is open goes by the device that it was opened on, also while the client logs in to another.
void RemoteConfigContainer::updateContext()
{
    // Closing a page leaves its number in pageId_, so the context lasts from one page to the next
    // within a login. After endLogin has set -1, it can change as soon as no page is open.
    if (!page_ && pageId_ < 0)
        deviceContext() = login_ ? login_->result().context : DeviceContext();
}

void RemoteConfigContainer::closeDevice()
{
    // With the page gone first, endLogin has none to tell, and its updateContext can empty the
    // device context.
    closePage();
    if (!runs_.empty())
        runs_.back()->connection().own();
    // Otherwise startInit with a null record would pass the old handle to a new run.
    loginRecord_.deviceHandle = 0;
    endLogin();
    rebuildTree();
}

void RemoteConfigContainer::closePage()
{
    if (CommonWidget* page = page_) {
        // Emptied before retire(), so a call that comes back here meanwhile does not retire the
        // page a second time.
        page_.clear();
        page->retire();
    }
    updateContext();
}

void RemoteConfigContainer::showPages()
{
    closePage();
    adoptLogin();
    rebuildTree();
    // Opens the first child of the first top-level item. If that item has no children, the tree is
    // filled but no page opens.
    QTreeWidgetItem* group = ui_.treeWidgetCfg->topLevelItem(0);
    QTreeWidgetItem* first = group ? group->child(0) : nullptr;
    if (first)
        showPage(first->data(0, PageIdRole).toInt());
}

void RemoteConfigContainer::rebuildTree()
{
    // The handle is 0 without a successful login, so below this check login_ and rights_ are both
    // set.
    if (!deviceHandle()) {
        ui_.treeWidgetCfg->clear();
        return;
    }
    TreeFacts facts;
    facts.device = login_->result().context;
    facts.webDevice = login_->result().webDevice;
    facts.hasPageRight = [this](int page) { return rights_->allows(page); };
    buildPageTree(ui_.treeWidgetCfg, facts);
    if (page_)
        markPage(pageId_);
}

void RemoteConfigContainer::markPage(int id)
{
    // A page that has no item, such as a hidden one, leaves the current item as it is.
    for (QTreeWidgetItemIterator each(ui_.treeWidgetCfg); *each; ++each) {
        if ((*each)->data(0, PageIdRole) == id)
            ui_.treeWidgetCfg->setCurrentItem(*each);
    }
}

void RemoteConfigContainer::changeEvent(QEvent* event)
{
    // Items get their text and icon when they are made, so a new language or style needs new
    // items.
    if (event->type() == QEvent::LanguageChange || event->type() == QEvent::StyleChange)
        rebuildTree();
    remoteConfigWidget::changeEvent(event);
}

void RemoteConfigContainer::resizeEvent(QResizeEvent* event)
{
    ui_.treeWidgetCfg->setMaximumWidth(width() / 3);
    remoteConfigWidget::resizeEvent(event);
}

void RemoteConfigContainer::choose(QTreeWidgetItem* item)
{
    const int id = item->data(0, PageIdRole).toInt();
    if (pageRow(id)->isGroup)
        item->setExpanded(!item->isExpanded());
    else // after the click, since the page may ask a question, and the client delete the tree meanwhile
        QMetaObject::invokeMethod(this, [this, id] { showPage(id); }, Qt::QueuedConnection);
}

bool RemoteConfigContainer::showPage(int id)
{
    if (!deviceHandle())
        return false;
    markPage(id);
    // Choosing the page that is open already does not build it again, but only refreshes it.
    const bool isNew = !page_ || id != pageId_;
    if (isNew) {
        closePage();
        CommonWidget* page = createPage(id, ui_.widgetContainer);
        if (!page)
            return false;
        page->passNotices<remoteConfigWidget>(this, &remoteConfigWidget::configReboot,
                                              &remoteConfigWidget::configRebootDevice);
        // Handle and record have to be in place before refreshData below.
        page->deviceHandle = deviceHandle();
        page->loginRecord = loginRecord_;
        ui_.hLayout->addWidget(page);
        ui_.scrollArea->verticalScrollBar()->setValue(0);
        page_ = page;
        pageId_ = id;
    }
    CommonWidget* page = page_;
    const CommonWidget::Busy busy(page);
    // The panel may be deleted, or another page opened, while refreshData runs. self and page_
    // tell of this afterwards, and only a page that is still the open one gets shown.
    const QPointer<RemoteConfigContainer> self(this);
    page->refreshData();
    if (!self || page_ != page)
        return false;
    page->show();
    if (isNew)
        Q_EMIT page->notePreview(0, true);
    return true;
}
