#include "client/clientwindow.h"
#include "client/keytranslator.h"
#include "simulator/simulateddevice.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QFile>
#include <QScrollArea>
#include <QStyle>
#include <QTimer>

#include <cstdio>

static LoginRecord loginTo(const QString& device)
{
    LoginRecord login{};
    const QByteArray url = device == "web" ? "http://admin:admin@192.168.1.110" : "bavo://admin:admin@192.168.1.108:9000";
    std::copy(url.begin(), url.end(), login.url);
    const QByteArray connection = "192.168.1.108:80";
    std::copy(connection.begin(), connection.end(), login.cgiConnection);
    for (const CgiOption option : {CgiOption::Raid, CgiOption::Body, CgiOption::Vehicle, CgiOption::PlateLibrary,
                                   CgiOption::PlateCompare, CgiOption::PlateSnapshot, CgiOption::LightDeterrence})
        login.cgiAbilities[int(option)] = 1;
    return login;
}

// The window grows until the page needs no scrolling.
static void fitPage(QWidget& window)
{
    const auto* area = window.findChild<QScrollArea*>("scrollArea");
    const QSize missing = area->widget()->minimumSizeHint() - area->viewport()->size();
    window.resize(window.size() + missing.expandedTo({0, 0}));
}

// Drawing into a file and printing the help need no display.
static bool needsDisplay(int argc, char** argv)
{
    return std::none_of(argv, argv + argc, [](const QByteArray& word) {
        return word.startsWith("--picture") || word == "--help" || word == "-h";
    });
}

static bool hasDisplay()
{
    const auto variables = {"DISPLAY", "WAYLAND_DISPLAY", "QT_QPA_PLATFORM"};
    return std::any_of(variables.begin(), variables.end(), [](const char* name) { return !qEnvironmentVariableIsEmpty(name); });
}

int main(int argc, char** argv)
{
    if (!needsDisplay(argc, argv)) {
        qputenv("QT_QPA_PLATFORM", "offscreen");
    } else if (!hasDisplay()) {
        std::fputs("There is no display here. Start this in a desktop session, or draw the panel into a file:\n"
                   "    ./run --picture panel.png [--page 150]\n", stderr);
        return 1;
    }
    QApplication application(argc, argv);
    QApplication::setStyle("fusion");
    // A dark desktop's colours would mix with the style sheet's.
    QApplication::setPalette(QApplication::style()->standardPalette());
    QFile styleSheet(":/theme/panel.qss");
    if (styleSheet.open(QFile::ReadOnly))
        application.setStyleSheet(QString::fromUtf8(styleSheet.readAll()));

    QCommandLineParser options;
    options.setApplicationDescription("Shows the configuration panel on a simulated device.");
    options.addHelpOption();
    options.addOptions({
        {"device", "Simulated device: recorder (default), camera or web.", "kind", "recorder"},
        {"language", "Texts: english (default), or keys for the bare text keys.", "language", "english"},
        {"picture", "Draws the panel into a PNG file and ends; needs no display.", "file"},
        {"page", "Opens the page with this identifier, such as 150 for TCP/IP.", "id"},
    });
    options.process(application);

    const QString device = options.value("device");
    setDeviceBackend(device == "recorder" ? SimulatedDevice::recorder() : SimulatedDevice::camera());
    KeyTranslator english(":/texts/english.txt");
    if (options.value("language") != "keys")
        QApplication::installTranslator(&english);

    ClientWindow window(loginTo(device));
    window.show();
    QObject::connect(&window, &ClientWindow::ready, &window, [&](bool success) {
        if (success && options.isSet("page"))
            window.openPage(options.value("page").toInt());
        if (!options.isSet("picture"))
            return;
        QTimer::singleShot(200, &window, [&] {
            fitPage(window);
            QApplication::processEvents();
            QApplication::exit(window.grab().save(options.value("picture")) ? 0 : 1);
        });
    });
    return QApplication::exec();
}
