#pragma once

#include "remoteconfig.h"

#include <QWidget>

class QLabel;
class QListWidget;

// A small video client around the panel: it logs in to one device, shows the panel, and lists
// what the panel tells it.
class ClientWindow : public QWidget {
    Q_OBJECT

public:
    explicit ClientWindow(const LoginRecord& login);
    ~ClientWindow() override;

    // Opens a page of the panel by its identifier.
    void openPage(int id);

Q_SIGNALS:
    void ready(bool success);

private:
    void start();
    void started(bool success);
    void deviceRestarts();
    void tell(const QString& notice);

    LoginRecord login_;
    remoteConfigWidget* panel_;
    QLabel* state_;
    QListWidget* notices_;
};
