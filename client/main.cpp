#include "client/clientwindow.h"
#include "client/keytranslator.h"
#include "client/look.h"
#include "remoteconfigsimulator.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QScrollArea>
#include <QScrollBar>
#include <QTimer>

#include <cstdio>

static LoginRecord loginTo(const QString& device)
{
    LoginRecord login = RemoteConfigSimulate(
        device == "recorder" ? RemoteConfigSimulation::Recorder : RemoteConfigSimulation::Camera);
    if (device == "web")
        qstrncpy(login.url, "http://admin:admin@192.168.1.110", sizeof login.url);
    return login;
}

// The window grows until the page needs no scrolling.
static void fitPage(QWidget& window)
{
    const auto* area = window.findChild<QScrollArea*>("scrollArea");
    window.resize(window.width() + area->horizontalScrollBar()->maximum(),
                  window.height() + area->verticalScrollBar()->maximum());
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
    dress();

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
    const QString language = options.value("language");
    bool pageIsNumber = true;
    const int page = options.isSet("page") ? options.value("page").toInt(&pageIsNumber) : 0;
    if (!QStringList{"recorder", "camera", "web"}.contains(device) || !QStringList{"english", "keys"}.contains(language)
        || !pageIsNumber)
        options.showHelp(1);
    KeyTranslator english(":/texts/english");
    if (language != "keys")
        QApplication::installTranslator(&english);

    ClientWindow window(loginTo(device));
    window.show();
    QObject::connect(&window, &ClientWindow::ready, &window, [&](bool success) {
        if (success && options.isSet("page"))
            window.openPage(page);
        if (!options.isSet("picture"))
            return;
        QTimer::singleShot(200, &window, [&] {
            fitPage(window);
            QApplication::processEvents();
            const QString file = options.value("picture");
            const bool saved = window.grab().save(file);
            if (!saved)
                qWarning("Could not write %s: it takes a folder that exists and a name such as panel.png.", qPrintable(file));
            QApplication::exit(saved ? 0 : 1);
        });
    });
    return QApplication::exec();
}
