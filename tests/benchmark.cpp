// Prints how long the panel's main steps take; see ./test --bench.

#include "api/remoteconfig.h"
#include "dialogs/linetoolbar.h"
#include "pages/vehicle/workbook.h"
#include "platform/config/plate.h"
#include "platform/kit/tables.h"
#include "shell/pagetable.h"
#include "tests/support.h"
#include "ui_tcpip.h"

#include <QApplication>
#include <QDir>
#include <QPushButton>
#include <QTreeWidget>

#include <cstdio>
#include <ctime>
#include <limits>
#include <malloc.h>

// Of this thread alone, so that a busy machine counts little.
static double cpuMicroseconds()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    // Seconds and nanoseconds both become microseconds: 2 s and 500000 ns give 2000500.
    return double(time.tv_sec) * 1e6 + double(time.tv_nsec) / 1e3;
}

// The least, since whatever else the machine does only adds to it.
template <class Step>
static double microseconds(int times, Step step)
{
    step(); // what is done once, such as loading fonts, is not the step's
    double least = std::numeric_limits<double>::max();
    // With times at 20 the step runs 21 times, and the first run is not measured.
    for (int i = 0; i < times; ++i) {
        const double start = cpuMicroseconds();
        step();
        least = std::min(least, cpuMicroseconds() - start);
    }
    return least;
}

// Logs in to the device as a client does, and waits for it.
static void logIn(const std::shared_ptr<SimulatedDevice>& device)
{
    // Static, so that the callback can reach it without a capture, which a plain function pointer
    // does not allow. Atomic, since the callback sets it from the login's thread.
    static std::atomic<bool> ready{false};
    ready = false;
    setDeviceBackend(device);
    // Set before the login starts, so its report cannot come too early to be heard.
    RemoteConfigSetCallback([](quint64, int, int result, qint64, qint64) { ready = result == 1; }, 0);
    const LoginRecord record = loginRecord();
    initRemoteConfig(&record);
    while (!ready)
        QThread::msleep(1);
    // The loop above handles no events, so the adoption that the login queued is still waiting. On
    // this thread the call runs showPages directly, and that adopts the login itself.
    RemoteConfigShow();
}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    // As people see the panel: a style sheet takes its time.
    QApplication::setStyle("fusion");
    QFile styleSheet(":/theme/panel.qss");
    if (!styleSheet.open(QFile::ReadOnly))
        return 1;
    application.setStyleSheet(QString::fromUtf8(styleSheet.readAll()));
    remoteConfigWidget* panel = CreateRemoteConfigWidget();
    panel->resize(1100, 800);
    panel->show();
    auto device = SimulatedDevice::recorder();
    logIn(device);
    // Called by name, because panel has the type of the base class, which does not offer showPage
    // here. Handling the events afterwards makes layout and painting part of the time.
    const auto open = [&](int id) {
        QMetaObject::invokeMethod(panel, "showPage", Q_ARG(int, id));
        QApplication::processEvents();
    };

    auto* tree = panel->findChild<QTreeWidget*>("treeWidgetCfg");
    // The panel answers a language change by rebuilding its tree, so sending this event measures
    // just that step.
    QEvent language(QEvent::LanguageChange);
    std::printf("build the tree (%d groups)  %8.0f us\n", tree->topLevelItemCount(),
                microseconds(100, [&] { QApplication::sendEvent(panel, &language); }));
    // A form is made, laid out, painted and destroyed without any code of a page: a measure to
    // hold the page times against.
    std::printf("bare TCP/IP form, shown   %8.0f us\n", microseconds(20, [&] {
                    QWidget host(panel);
                    Ui::TcpIp form;
                    form.setupUi(&host);
                    host.show();
                    QApplication::processEvents();
                }));

    std::vector<int> built;
    for (const PageRow& row : pageTable()) {
        if (row.create)
            built.push_back(row.id);
    }
    std::printf("                          16 channels  64 channels\n");
    std::map<int, std::vector<double>> times;
    // The order has to match the two columns: each[0] below comes from the first device, each[1]
    // from the second.
    for (const auto makeDevice : {&SimulatedDevice::recorder, &SimulatedDevice::largeRecorder}) {
        device = makeDevice();
        logIn(device);
        // Opening a page ends the one before, so each is measured against an identifier without a page.
        for (const int id : built) {
            times[id].push_back(microseconds(20, [&] {
                // For an identifier without a page, showPage closes the open page and then gives
                // up. Without this step, opening id again would merely refresh it.
                open(0);
                open(id);
            }));
        }
    }
    // In microseconds; at 60 frames a second each frame has about 16700.
    constexpr double frame = 16000;
    for (const auto& [id, each] : times) {
        std::printf("open page %-3d             %8.0f us  %8.0f us%s\n", id, each[0], each[1],
                    std::max(each[0], each[1]) > frame ? "  longer than a frame" : "");
    }

    // The table of a full plate database.
    open(192);
    auto* plates = panel->findChild<QTableWidget*>("tableWidget");
    // From here on the device answers a plate search with 10000 entries, AB-0 to AB-9999.
    device->handle(CgiItem::LicencePlateDatabaseLPSearch, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        auto& found = dynamic_cast<PlateList&>(*out).plates;
        for (int i = 0; i < 10000; ++i)
            found.push_back(QString("AB-%1").arg(i));
        return DeviceResult::Ok;
    });
    Q_EMIT panel->findChild<LineToolbar*>()->signalClicked(1);
    const QStringList texts(QVector<QString>(10000, "AB-1234").toList());
    const QString file = QDir::temp().filePath("benchmark.xlsx");
    std::printf("list 10000 plates         %8.0f us\n", microseconds(5, [&] {
                    panel->findChild<QPushButton*>("btn_search")->click();
                    // This wait spins instead of sleeping, so the time until the rows arrive
                    // counts in the thread's processor time.
                    while (plates->rowCount() == 0)
                        QApplication::processEvents();
                    QApplication::processEvents();
                }));
    std::printf("tick 10000 plates         %8.0f us\n", microseconds(5, [&] {
                    // Asks for the opposite of the first row's tick, so that each run has
                    // something to change.
                    const bool isTicked = plates->item(0, 0)->checkState() == Qt::Checked;
                    Q_EMIT qobject_cast<DARED::TableHeaderView*>(plates->horizontalHeader())
                        ->columnCheckChanged(0, isTicked ? Qt::Unchecked : Qt::Checked);
                    QApplication::processEvents();
                }));
    std::printf("export 10000 plates       %8.0f us\n",
                microseconds(5, [&] { writePlates(file, {"Number", "Plate"}, texts); }));
    QFile::remove(file);

    // Goes through the pages in turn, ends on the first one and drops the recorded calls, so that
    // both readings are taken in the same state. The result is the number of bytes in use on the
    // heap.
    const auto switchPages = [&](int times) {
        for (int i = 0; i < times; ++i)
            open(built[std::size_t(i) % built.size()]);
        open(built.front());
        device->clearCalls();
        return mallinfo2().uordblks;
    };
    // The first 100 switches fill whatever is kept after first use, so that it does not count as
    // left behind.
    const std::size_t before = switchPages(100);
    const std::size_t after = switchPages(1000);
    // Converted before the subtraction, since an unsigned difference would wrap if less were in
    // use afterwards. 1048576 bytes more print as 1024 KB.
    std::printf("1000 page switches leave  %8.0f KB\n", (double(after) - double(before)) / 1024);
    delete panel;
}
