/*
 * Tests the dialogs that link alarms to PTZ actions and copy settings to other channels, and the
 * toolbar of a table row. Links go in and come out as short text through linksOf and textOf, so a
 * data row can show a whole edit. Dialogs are driven through their child widgets, found by object
 * name, or by key presses. Where a function opens its own dialog, the clicks are handed to
 * whenOpen before the call. Channel counts come from the shared deviceContext, which is reset
 * after each test.
 */
#include "dialogs/copychannels.h"
#include "dialogs/linetoolbar.h"
#include "dialogs/ptzlinkage.h"
#include "platform/kit/buttons.h"
#include "platform/kit/edits.h"
#include "tests/support.h"

#include <QComboBox>
#include <QPushButton>
#include <QStackedWidget>
#include <QTranslator>

namespace {

// "2.1.5" for preset 5 on channel 2; a link that doesn't name its channel has none.
std::vector<CJTPTZLink> linksOf(const QString& text)
{
    std::vector<CJTPTZLink> links;
    for (const QString& each : text.split(' ', Qt::SkipEmptyParts)) {
        const QStringList parts = each.split('.');
        // The text has the channel first, but the struct takes action, number and channel. For
        // ".1.5" the channel is 0 and channelNamed is false.
        links.push_back({parts[1].toInt(), parts[2].toInt(), parts[0].toInt(), !parts[0].isEmpty()});
    }
    return links;
}

// Leaves the channel blank when the link doesn't name it, so the text from linksOf comes back
// unchanged and a stored 0 can't pass for a named channel.
QString textOf(const std::vector<CJTPTZLink>& links)
{
    QStringList text;
    for (const CJTPTZLink& link : links) {
        const QString channel = link.channelNamed ? QString::number(link.channel) : QString();
        text << QString("%1.%2.%3").arg(channel).arg(link.action).arg(link.number);
    }
    return text.join(' ');
}

// Shows itself on construction, because isVisible is false for the children of a hidden window.
// The helpers take channels from 1, padded to two digits, so channel 3 has action_03 and
// number_03.
struct PtzDialog : ptzLinkDlg {
    PtzDialog(const QString& links, int channelCount, int limit = 16)
        : ptzLinkDlg(linkage(links), channelCount, limit)
    {
        show();
    }
    static CJTAlarmLinkCfg linkage(const QString& links)
    {
        CJTAlarmLinkCfg result;
        result.ptzLinks = linksOf(links);
        return result;
    }
    QComboBox* action(int channel) const { return findChild<QComboBox*>(QString::asprintf("action_%02d", channel)); }
    QLineEdit* number(int channel) const { return findChild<QLineEdit*>(QString::asprintf("number_%02d", channel)); }
    void click(const char* button) const { findChild<QPushButton*>(button)->click(); }
};

// Stands in for another language by returning each source text backwards, so a text that was set
// anew can be told from a stale one.
class Reversed : public QTranslator {
public:
    // A translator that has loaded nothing counts as empty, and Qt sends no language change for an
    // empty one.
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* key, const char*, int) const override
    {
        QString text(key);
        std::reverse(text.begin(), text.end());
        return text;
    }
};

}

class TestLinkDialogs : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Runs after every test and every data row, so channel counts set by one can't leak into the
    // next.
    void cleanup() { deviceContext() = {}; }

    void editsPtzLinks_data()
    {
        QTest::addColumn<QString>("links");
        QTest::addColumn<int>("channel"); // 0: no edit
        QTest::addColumn<int>("action");
        QTest::addColumn<QString>("typed");
        QTest::addColumn<QString>("result");
        const auto row = [](const char* name, const char* links, int channel, int action, const char* typed,
                            const char* result) {
            QTest::newRow(name) << links << channel << action << typed << result;
        };
        row("untouched", "1.1.5 3.2.4", 0, 0, "", "1.1.5 3.2.4");
        // A number is left alone as long as nobody edits its row. With action 3 in the next row, 9
        // becomes 1 even so.
        row("number beyond the range, untouched", "1.2.9", 0, 0, "", "1.2.9");
        row("only one pattern", "1.3.9", 0, 0, "", "1.3.1");
        // A link with action 0 is free to be reused, so the list doesn't grow. In the next row the
        // only link is in use and a second one is added.
        row("replaces the placeholder", "1.0.0", 5, 1, "9", "5.1.9");
        row("on the second page", "1.1.5", 40, 1, "200", "1.1.5 40.1.200");
        row("without a number", "1.0.0", 2, 1, "", "2.1.1");
        // Changing the action fits the number to the new range, here from 200 down to 4.
        row("number of another action", "1.1.200", 1, 2, "", "1.2.4");
        row("cleared", "1.1.5 2.1.6", 2, 0, "", "1.1.5 2.0.6");
        // Links in use move to the front and the list keeps its length. The second entry is left
        // over, so it keeps its 2 and 6 but gets action 0.
        row("first cleared", "1.1.5 2.1.6", 1, 0, "", "2.1.6 2.0.6");
        row("channel that the device lacks", "65.1.5 2.1.6", 0, 0, "", "2.1.6 2.0.6");
        // This is the smallest int, for which channel - 1 would overflow. The link has to be
        // dropped just like the one for channel 65.
        row("no channel at all", "-2147483648.1.5 2.1.6", 0, 0, "", "2.1.6 2.0.6");
        row("spent link for the same channel", "2.1.6 2.0.6", 0, 0, "", "2.1.6 2.0.6");
        // Without named channels the place in the list is the channel, so channel 3 edits the
        // third link. Clearing must keep the place as well, so the next row expects no shift.
        row("by position", ".0.0 .1.5 .0.3", 3, 1, "9", ".0.0 .1.5 .1.9");
        row("by position, cleared", ".1.4 .1.5", 1, 0, "", ".0.4 .1.5");
    }
    void editsPtzLinks()
    {
        QFETCH(QString, links);
        QFETCH(int, channel);
        QFETCH(int, action);
        QFETCH(QString, typed);
        // 40 channels need a second page, which the row for channel 40 relies on.
        PtzDialog dialog(links, 40);
        if (channel) {
            dialog.action(channel)->setCurrentIndex(action);
            QCOMPARE(dialog.number(channel)->isEnabled(), action != 0);
            if (!typed.isEmpty()) {
                // Typing has to replace the number that is already there, not extend it.
                dialog.number(channel)->selectAll();
                QTest::keyClicks(dialog.number(channel), typed);
            }
        }
        dialog.click("btn_ok");
        // 1 is QDialog::Accepted.
        QCOMPARE(dialog.result(), 1);
        QTEST(textOf(dialog.linkCfg.ptzLinks), "result");
    }

    void keepsAnEmptiedNumberInItsRange()
    {
        const PtzDialog dialog("1.3.1", 4);
        // Emptying the field leaves no number to read, yet OK must still store one within the
        // range of the action.
        dialog.number(1)->clear();
        dialog.click("btn_ok");
        QCOMPARE(textOf(dialog.linkCfg.ptzLinks), QString("1.3.1"));
    }

    void limitsPtzActions()
    {
        PtzDialog dialog("1.1.5 2.0.0", 4, 2);
        // The link for channel 2 has action 0 and doesn't count, so one of the two allowed actions
        // is still free.
        QVERIFY(dialog.action(3)->isEnabled());
        dialog.action(4)->setCurrentIndex(2);
        // With channels 1 and 4 the limit is reached. Rows without an action are locked, but those
        // with one stay open so that they can be cleared.
        QVERIFY(dialog.action(1)->isEnabled() && !dialog.action(2)->isEnabled() && !dialog.action(3)->isEnabled());
        dialog.action(1)->setCurrentIndex(0);
        QVERIFY(dialog.action(2)->isEnabled() && dialog.action(3)->isEnabled());

        // More than the limit came from the device: that stays.
        const PtzDialog full("1.1.5 2.1.6", 4, 1);
        full.click("btn_ok");
        QCOMPARE(textOf(full.linkCfg.ptzLinks), QString("1.1.5 2.1.6"));

        // Links by position can't gain a channel: one link leaves only channel 1 to edit, and an
        // empty list leaves none.
        const PtzDialog byPosition(".1.5", 4);
        QVERIFY(byPosition.action(1)->isEnabled() && !byPosition.action(2)->isEnabled());
        const PtzDialog empty("", 4);
        QVERIFY(!empty.action(1)->isEnabled());
        empty.click("btn_ok");
        // With no link to edit, OK doesn't close the dialog.
        QVERIFY(empty.isVisible());
    }

    void turnsPtzPages()
    {
        const PtzDialog dialog("1.1.5", 40);
        const auto shows = [&](int channel) { return dialog.action(channel)->isVisible(); };
        // A page holds 32 channels, so 40 channels make pages 1-32 and 33-40.
        QVERIFY(shows(1) && shows(32) && !shows(33));
        // Going back from the first page wraps round to the last, and going on from there returns
        // to the first.
        dialog.click("btn_pre");
        QVERIFY(!shows(32) && shows(33) && shows(40));
        dialog.click("btn_next");
        QVERIFY(shows(1));
        const PtzDialog small("1.1.5", 32);
        QVERIFY(!small.findChild<QPushButton*>("btn_next")->isVisible());
    }

    void keepsPtzLinksInAnotherLanguage()
    {
        const PtzDialog dialog("2.2.3", 4);
        const Reversed texts;
        // The cast is needed because installTranslator takes a non-const pointer. The translator
        // removes itself when it is destroyed, so later tests see the source texts again.
        QCoreApplication::installTranslator(const_cast<Reversed*>(&texts));
        // The language change reaches the windows as a posted event, so it has to be processed
        // before the texts are checked.
        QCoreApplication::processEvents();
        QCOMPARE(dialog.windowTitle(), QString("tcAZTP_1126K"));
        QCOMPARE(dialog.action(2)->currentText(), QString("ruoT_6626K"));
        // Renewing the texts of the actions must not reset the choice or the number of a row.
        QCOMPARE(dialog.number(2)->text(), QString("3"));
        QCOMPARE(dialog.action(1)->currentIndex(), 0);
    }

    void keepsOneCgiLinkForEachChannel_data()
    {
        QTest::addColumn<QString>("links");
        QTest::addColumn<QString>("kept");
        // An empty result is replaced by one link with action 0, so the list is never empty in
        // these rows.
        QTest::newRow("none") << "" << "1.0.0";
        QTest::newRow("spent") << "2.0.6 3.0.1" << "1.0.0";
        // 4.2.1 replaces 4.1.7, but 2.0.9 has action 0 and doesn't displace 2.1.5. The result is
        // in order of channel, not of input.
        QTest::newRow("by channel, the last one wins") << "4.1.7 2.1.5 4.2.1 2.0.9" << "2.1.5 4.2.1";
        QTest::newRow("no such channel") << "0.1.5 64.1.5 65.1.5" << "64.1.5";
    }
    void keepsOneCgiLinkForEachChannel()
    {
        QFETCH(QString, links);
        QTEST(textOf(cgiPtzLinks(linksOf(links))), "kept");
    }

    void takesPtzLinksBackWhenConfirmed()
    {
        deviceContext().deviceInfo.analogChannelCount = 4;
        CJTAlarmLinkCfg linkage = PtzDialog::linkage("1.1.5");
        // Cancel comes first and must leave the links alone, so OK starts from 1.1.5 too. Action 2
        // then turns the 5 into 4.
        for (const auto& [button, result] : {std::pair("btn_cancel", "1.1.5"), std::pair("btn_ok", "1.2.4")}) {
            // The handler has to be set before editPtzLinkage, which returns only after the dialog
            // has closed. The capture gives button a new name because C++17 lambdas can't capture
            // a structured binding directly.
            whenOpen<QDialog>([button = button](QDialog* dialog) {
                dialog->findChild<QComboBox*>("action_01")->setCurrentIndex(2);
                dialog->findChild<QPushButton*>(button)->click();
            });
            QCOMPARE(editPtzLinkage(nullptr, linkage), QString(button) == "btn_ok");
            QCOMPARE(textOf(linkage.ptzLinks), QString(result));
        }
    }

    void copiesToChannels_data()
    {
        QTest::addColumn<QString>("clicks"); // a for the button that chooses all
        QTest::addColumn<int>("failing");
        QTest::addColumn<bool>("done");
        QTest::addColumn<QString>("copied");
        // Clicks count channels from 1 and the copies count from 0, so "4 1" gives 0 and 3, in
        // ascending order whatever the order of the clicks.
        QTest::newRow("chosen") << "4 1" << -1 << true << "0 3";
        QTest::newRow("none") << "" << -1 << true << "";
        QTest::newRow("all") << "a" << -1 << true << "0 1 3";
        QTest::newRow("all but one") << "a 1" << -1 << true << "1 3";
        // After one channel was taken out, the second press of the button clears the rest instead
        // of choosing all again.
        QTest::newRow("all and back") << "a 1 a" << -1 << true << "";
        // 3 is the source itself and 5 is the first digital channel; neither can be chosen, so
        // only 2 is copied, as index 1.
        QTest::newRow("the source and a channel of the other kind") << "3 5 2" << -1 << true << "1";
        // The failing channel is noted before it reports failure, so 1 appears, but 3 is no longer
        // tried.
        QTest::newRow("stops") << "a" << 1 << false << "0 1";
        QTest::newRow("cancelled") << "a cancel" << -1 << false << "";
    }
    void copiesToChannels()
    {
        QFETCH(QString, clicks);
        QFETCH(int, failing);
        // Channels 0 to 3 are analog and 4 and 5 digital, so source 2 is of the analog kind.
        deviceContext().deviceInfo.analogChannelCount = 4;
        deviceContext().deviceInfo.digitalChannelCount = 2;
        whenOpen<QDialog>([clicks](QDialog* dialog) {
            for (const QString& click : clicks.split(' ', Qt::SkipEmptyParts)) {
                if (click == "a")
                    dialog->findChild<QPushButton*>("btn_all")->click();
                else if (const int channel = click.toInt())
                    dialog->findChild<channelsPanel*>()->clickBtn(channel - 1);
            }
            dialog->findChild<QPushButton*>(clicks.endsWith("cancel") ? "btn_cancel" : "btn_ok")->click();
        });
        QStringList copied;
        const bool done = copyToChannels(nullptr, 2, sameKindAs(2), [&](int channel) {
            copied << QString::number(channel);
            return channel != failing;
        });
        QTEST(done, "done");
        QTEST(copied.join(' '), "copied");
    }

    void choosesChannelsByKeyboard()
    {
        selectCopyChannelDlg dialog(12);
        dialog.setCurrentChannel(0);
        // Valid channels run from 0 to 11, so 12 here and -1 below must be ignored, and 0 must
        // stay checked.
        dialog.setCurrentChannel(12);
        dialog.disableChannel(-1);
        dialog.show();
        dialog.activateWindow();
        // Without an active window focusWidget can be null, and the key presses would have no
        // target.
        QVERIFY(QTest::qWaitForWindowActive(&dialog));
        const auto press = [](Qt::Key key) { QTest::keyClick(QApplication::focusWidget(), key); };
        press(Qt::Key_Tab);
        press(Qt::Key_Space);
        // Down moves to the next row of the grid, eight channels on, so the two Spaces check 1 and
        // 9.
        press(Qt::Key_Down);
        press(Qt::Key_Space);
        press(Qt::Key_Return);
        QCOMPARE(dialog.result(), 1);
        QVERIFY(dialog.isChecked(0) && dialog.isChecked(1) && dialog.isChecked(9));
        QVERIFY(!dialog.isChecked(2) && !dialog.isChecked(12) && !dialog.isChecked(-1));
    }

    void namesItsRow()
    {
        LineToolbar bar;
        bar.setStyleSheet("LineToolbar[select=\"true\"] { background: #ff0000; }");
        bar.setButtonsVisible(true);
        bar.resize(300, 31);
        bar.show();
        QStringList heard;
        connect(&bar, &LineToolbar::signalClicked, this, [&](int row) { heard << "row" + QString::number(row); });
        connect(&bar, &LineToolbar::signalClickEdit, this, [&](int row) { heard << "edit" + QString::number(row); });
        connect(&bar, &LineToolbar::signalClickDel, this, [&](int row) { heard << "delete" + QString::number(row); });
        // Children are listed in the order they were added: edit comes first, then delete.
        const auto buttons = bar.findChildren<QPushButton*>();
        QTest::mouseClick(buttons[0], Qt::LeftButton);
        // Signals carry the row as it is at the time of the click, so the first click says 0 and
        // the later ones 7.
        bar.row = 7;
        QTest::mouseClick(buttons[1], Qt::LeftButton);
        // A right click beside the buttons counts as a click on the row too.
        QTest::mouseClick(&bar, Qt::RightButton, {}, {20, 15});
        QCOMPARE(heard, QStringList({"edit0", "delete7", "row7"}));

        // The pixel near the corner shows the background, so this checks that the style sheet is
        // applied again whenever the selection changes.
        const auto isRed = [&] { return bar.grab().toImage().pixelColor(2, 2) == QColor(Qt::red); };
        bar.setSelected(true);
        QVERIFY(isRed());
        bar.setSelected(false);
        QVERIFY(!isRed());
    }
};

QTEST_MAIN(TestLinkDialogs)
#include "test_linkdialogs.moc"
