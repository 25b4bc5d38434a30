#pragma once

#include "api/remoteconfig.h"
#include "shell/login.h"
#include "shell/pagerights.h"
#include "ui_remoteconfigcontainer.h"

#include <QPointer>

#include <memory>
#include <optional>
#include <vector>

class CommonWidget;

// The one panel: it logs in to a device, shows the tree of its pages, and holds the page that
// is open.
class RemoteConfigContainer : public remoteConfigWidget {
    Q_OBJECT

public:
    RemoteConfigContainer();
    ~RemoteConfigContainer() override;

    void setCallback(RemoteConfigCallback callback, quint64 user);
    void startInit(const LoginRecord* record);
    void showPages();
    void closeDevice();

    // False when there is no such page, or no device.
    Q_INVOKABLE bool showPage(int id);

protected:
    void changeEvent(QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void reportLogin(LoginRun& run);
    void adoptLogin();
    void endLogin();
    void updateContext();
    void closePage();
    void rebuildTree();
    void markPage(int id);
    void choose(QTreeWidgetItem* item);
    // 0 as well after a login that failed half-way.
    quint64 deviceHandle() const
    {
        return login_ && login_->result().succeeded ? login_->connection().handle() : 0;
    }

    Ui::RemoteConfigContainer ui_;
    QPointer<CommonWidget> page_;
    int pageId_ = -1; // the last one opened in this login
    bool ignoreNextClick_ = false;

    LoginRecord loginRecord_{};
    // The last run is the current one; those before it were cancelled and end by themselves.
    std::vector<std::unique_ptr<LoginRun>> runs_;
    LoginRun* login_ = nullptr; // the run whose device the panel works on
    std::optional<PageRights> rights_;

    CJTMutex callbackLock_; // held while a callback runs, which may wait for the user interface
    RemoteConfigCallback callback_ = nullptr;
    quint64 callbackUser_ = 0;
};
