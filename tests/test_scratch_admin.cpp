/*
 * Saves pictures of pages and dialogs, filled by simulated devices, as PNG files in the folder
 * named by the first argument. Each block opens a page, operates it through its named widgets and
 * grabs it; dialogs are grabbed by a handler registered before the click that opens them, which
 * then rejects them so that the click can return. The style sheet and the texts are found relative
 * to the working directory.
 */
#include "client/keytranslator.cpp"
#include "page/settingspage.h"
#include "platform/kit/labels.h"
#include "tests/support.h"
#include "platform/config/smart.h"
#include <QFile>
#include <QTabWidget>
#include <QComboBox>
#include <QCheckBox>
#include <QDateTimeEdit>
#include <QTreeWidget>
#include <QResource>
#include <QStyle>
#include <QTableWidget>
static QString out;
// Updates are switched on again for the widget and its children so that nothing is left unpainted,
// and the attribute lets a plain widget draw the background of the style sheet. Pending events run
// first to settle the layout. The folder must exist, since saving doesn't create it.
static void shot(QWidget* w, const QString& name) { w->setUpdatesEnabled(true); for (QWidget* e : w->findChildren<QWidget*>()) e->setUpdatesEnabled(true); w->setAttribute(Qt::WA_StyledBackground); QApplication::processEvents(); w->grab().save(out + "/" + name + ".png"); }
static void click(QWidget* p, const char* n) { p->findChild<QAbstractButton*>(n)->click(); }
static void choose(const OpenPage& open, const QString& name)
{
    auto* tree = open.find<QTreeWidget>("treeWidgetAccount");
    // The last match wins, so of a group and a later entry with the same beginning the later one
    // is chosen. Without a match back() has nothing to return, so the name must exist.
    tree->setCurrentItem(tree->findItems(name, Qt::MatchStartsWith | Qt::MatchRecursive).back());
}
int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    out = argv[1];
    QApplication::setStyle("fusion");
    // Takes the colours of the style instead of those of the desktop, so the pictures don't depend
    // on the user's settings.
    QApplication::setPalette(QApplication::style()->standardPalette());
    QResource::registerResource("/tmp/theme.rcc");
    QFile style("client/theme/panel.qss");
    style.open(QFile::ReadOnly);
    app.setStyleSheet(QString::fromUtf8(style.readAll()));
    KeyTranslator english("client/texts/english");
    // Any second argument leaves the translator out, and the pictures then show the text keys.
    if (argc < 3) QApplication::installTranslator(&english);
    {
        // The inner scope ends the page and its device before the next one opens.
        OpenPage open(SimulatedDevice::recorder(), 38);
        open.page->resize(740, 600);
        whenOpen<QDialog>([](QDialog* d) { shot(d, "user-add"); d->reject(); });
        click(open.page, "btnAddUser");
        whenOpen<QDialog>([](QDialog* d) { shot(d, "group-add"); d->reject(); });
        click(open.page, "btnAddGroup");
        choose(open, "guard");
        shot(open.page, "page38");
        whenOpen<QDialog>([](QDialog* d) { shot(d, "user-edit"); d->reject(); });
        click(open.page, "btnModifyUser");
        whenOpen<QDialog>([](QDialog* d) { shot(d, "password"); d->reject(); });
        click(open.page, "btnModifyPassword");
        choose(open, "lisa");
        open.find<autoHideLabel>("labelNote");
        choose(open, "admin");
        shot(open.page, "page38-own");
    }
    {
        OpenPage open(SimulatedDevice::recorder(), 6);
        open.page->resize(740, 600);
        open.find<QDateTimeEdit>("DateTimeEdit_Begin")->setDateTime(QDateTime::currentDateTime().addDays(-20));
        click(open.page, "btnQuery");
        shot(open.page, "log");
        whenOpen<QDialog>([](QDialog* d) { shot(d, "filter"); d->reject(); });
        click(open.page, "btnFilter");
    }
    {
        OpenPage open(SimulatedDevice::recorder(), 172);
        open.page->resize(740, 600);
        for (int type = 0; type < 4; ++type) {
            open.find<QComboBox>("reportTypeCombox")->setCurrentIndex(type);
            click(open.page, "statisticsPushButton");
            open.find<QTabWidget>("tabWidget")->setCurrentIndex(0);
            shot(open.page, QString("report%1").arg(type));
            open.find<QTabWidget>("tabWidget")->setCurrentIndex(1);
            shot(open.page, QString("chart%1").arg(type));
        }
    }
    for (int id : {147, 165, 131, 170, 171}) {
        OpenPage open(SimulatedDevice::camera(), id);
        open.page->resize(740, 600);
        if (id == 131) {
            click(open.page, "checkBox_audioUp");
            // Stays in force for the remaining pages of the loop, until it is reset before the
            // last picture.
            setBoxResponder([](const BoxRequest&) { return QMessageBox::Ok; });
            open.device->put(CgiItem::SmartReject, 0, SmartReject());
            open.save();
            // Keeps the event loop running for twelve seconds, so the page goes on working before
            // it is grabbed.
            QTest::qWait(12000);
        }
        shot(open.page, QString("page%1").arg(id));
    }
    BoxAnswers* none = nullptr; (void)none;
    whenOpen<QDialog>([](QDialog* d) { shot(d, "box"); d->reject(); });
    // With a responder set, the box would be answered without opening and there would be nothing
    // to grab.
    setBoxResponder(nullptr);
    DARED::MessageBox::Warning(nullptr, QObject::tr("K4705_Message"), QObject::tr("K6176_InvalidOldpassword"));
}
