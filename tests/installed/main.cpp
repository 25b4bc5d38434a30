#include <remoteconfig.h>

#include <QApplication>
#include <QFile>

#include <memory>

int main(int argc, char** argv)
{
    QApplication client(argc, argv);
    const std::unique_ptr<remoteConfigWidget> panel(CreateRemoteConfigWidget());
    panel->show();
    return QFile::exists(":/theme/panel.qss") && RemoteConfigShow() == 0 ? 0 : 1;
}
