/*
 * Checks the page for camera tours and the helpers that turn channel groups into text and sort
 * them. The page works on a CJTPatrolCfg in a simulated device, and the page tests look mainly at
 * what a save has stored there. Buttons that open a modal dialog are pressed through inDialog() or
 * pick(), which act inside the dialog while the click is still waiting for it. Channels count from
 * 0 in the configuration and from 1 in texts.
 */
#include "pages/system/tourgroups.h"
#include "tests/support.h"

#include <QComboBox>
#include <QLineEdit>
#include <QRadioButton>
#include <QTableWidget>
#include <QTextEdit>
#include <QTimer>

#include <climits>

using Group = CJTChannelGroup;
Q_DECLARE_METATYPE(Group)

namespace {

const auto readTour = JTDeviceIoCode::GetPatrolCfg;

CJTPatrolCfg stored(const OpenPage& open)
{
    return open.device->stored<CJTPatrolCfg>(readTour);
}

// Two split modes with two groups each, of which the device shows the second, and one mode without groups.
std::shared_ptr<SimulatedDevice> device(std::optional<int> currentSplit = 2)
{
    CJTPatrolCfg tour;
    tour.intervalSeconds = 10;
    tour.singleChannel = 3;
    tour.currentSplit = currentSplit;
    tour.splits = {{0, {}, 0},
                   {2, {{11, 2, 0, {0, 1, 2, 3}}, {12, 2, 4, {4, 5, 6, 7}}}, 12},
                   {1, {{21, 1, 0, {0, 1}}, {22, 1, 2, {2, 3}}}, 22},
                   {5, {}, 0}};
    // This id is the highest an int can hold, so an id for a new group can't be found by adding
    // one to the largest.
    tour.tourGroups = {{INT_MAX, 2, 0, {0, 1, 2, 3}}};
    auto made = SimulatedDevice::recorder();
    made->put(readTour, tour);
    return made;
}

void choose(const OpenPage& open, const char* box, int mode)
{
    auto* combo = open.find<QComboBox>(box);
    combo->setCurrentIndex(combo->findData(mode));
}

// Presses the button and acts in the dialog that it opens.
void inDialog(const OpenPage& open, const char* button, const std::function<void(QDialog&)>& act)
{
    bool opened = false;
    // The click returns only after the dialog has closed, so the action is queued first and runs
    // in the dialog's own event loop. act has to close the dialog, or the click never returns.
    QTimer::singleShot(0, [&] {
        auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        opened = dialog;
        if (dialog)
            act(*dialog);
    });
    open.find<QAbstractButton>(button)->click();
    QVERIFY(opened);
}

// Checks these rows one after the other, where a negative number unchecks ~row, and confirms.
void pick(const OpenPage& open, const char* button, const std::vector<int>& rows)
{
    // ~ serves better than a minus sign because row 0 can be unchecked too: ~0 is -1, and ~-1 is 0
    // again.
    inDialog(open, button, [&](QDialog& dialog) {
        auto* table = dialog.findChild<QTableWidget*>("tableWidget");
        for (const int row : rows)
            table->item(row < 0 ? ~row : row, 0)->setCheckState(row < 0 ? Qt::Unchecked : Qt::Checked);
        dialog.findChild<QAbstractButton*>("btn_ok")->click();
    });
}

}

class TestTour : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void groupTexts_data()
    {
        QTest::addColumn<Group>("group");
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("withMode");
        // The star marks the key channel: 3 becomes *4. A single view shows none, and neither does
        // a group whose key channel isn't among its channels, as in the last row.
        QTest::newRow("split") << Group{1, 2, 3, {0, 3, 5}} << "1,*4,6" << "K6379_4Views_K0478_Channel:1,*4,6";
        QTest::newRow("single") << Group{1, 0, 3, {3}} << "4" << "K6373_SingleViewFullScreen_K0478_Channel:4";
        // INT_MAX + 1 doesn't fit an int, so the text has to be worked out in a wider type.
        QTest::newRow("no channel") << Group{1, 0, 0, {INT_MAX}} << "2147483648"
                                    << "K6373_SingleViewFullScreen_K0478_Channel:2147483648";
        QTest::newRow("empty") << Group{1, 2, 0, {}} << "" << "";
        QTest::newRow("two parts") << Group{1, 8, 9, {0}} << "1" << "K6359_Twelve K6360_View_K0478_Channel:1";
    }
    void groupTexts()
    {
        QFETCH(Group, group);
        QTEST(groupText(group), "text");
        QTEST(translated(groupTextWithMode(group)), "withMode");
    }

    void groupsAreInTheOrderOfTheirModes()
    {
        std::vector<Group> groups;
        for (const int mode : {6, 16, 15, 12, 2, 99, 13, 2, 0})
            groups.push_back({int(groups.size()), mode, 0, {0}});
        groups.push_back({100, 2, 0, {}});
        std::vector<int> ids;
        for (const Group& group : inModeOrder(groups))
            ids.push_back(group.id);
        // Ids are positions in the list of modes above. Mode 99 comes first, the two groups of
        // mode 2 keep their order as 4 and 7, and group 100 is dropped because it has no channels.
        QCOMPARE(ids, (std::vector<int>{5, 8, 4, 7, 6, 3, 2, 1, 0}));
    }

    // What a save stores, after the user has chosen a mode and perhaps one of its groups.
    void choosesTheView_data()
    {
        QTest::addColumn<int>("mode");
        QTest::addColumn<std::vector<int>>("rows");
        QTest::addColumn<int>("group");
        QTest::newRow("untouched") << 2 << std::vector<int>() << 12;
        QTest::newRow("first is checked at first") << 2 << std::vector<int>{0} << 11;
        QTest::newRow("other group") << 2 << std::vector<int>{1, 0} << 11;
        // Rows 0 and 1 are groups 11 and 12. Checking one after the other leaves the last in
        // force, while unchecking a row doesn't store 0 but ends with 12, the group the device
        // had.
        QTest::newRow("a choice can't be taken back") << 2 << std::vector<int>{1, ~1} << 12;
        QTest::newRow("no choice") << 2 << std::vector<int>{~0} << 12;
        QTest::newRow("other mode") << 1 << std::vector<int>() << 22;
        QTest::newRow("other mode and group") << 1 << std::vector<int>{1, 0} << 21;
        // Without groups there is nothing to pick, and the stored 0 stays.
        QTest::newRow("mode without groups") << 5 << std::vector<int>() << 0;
    }
    void choosesTheView()
    {
        QFETCH(int, mode);
        QFETCH(std::vector<int>, rows);
        const OpenPage open(device(), 47);
        choose(open, "cb_sepView", mode);
        if (!rows.empty())
            pick(open, "btn_selChannel", rows);
        open.page->refreshData(); // forgets the choice, and with it what the choice pointed at
        choose(open, "cb_sepView", mode);
        if (!rows.empty())
            pick(open, "btn_selChannel", rows);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        const CJTPatrolCfg tour = stored(open);
        QCOMPARE(tour.currentSplit, std::optional(mode));
        QTEST(findBy(tour.splits, &CJTSplitInfo::mode, mode)->currentGroup, "group");
        QCOMPARE(tour.singleChannel, 3);
    }

    void theGroupInUseIsOffered()
    {
        const OpenPage open(device(), 47);
        // Confirming untouched must keep group 12 and not take the first in the list.
        inDialog(open, "btn_selChannel", [](QDialog& dialog) { dialog.findChild<QAbstractButton*>("btn_ok")->click(); });
        open.save();
        const CJTPatrolCfg tour = stored(open);
        QCOMPARE(findBy(tour.splits, &CJTSplitInfo::mode, 2)->currentGroup, 12);
    }

    void choosesASingleChannel()
    {
        const OpenPage open(device(), 47);
        QCOMPARE(open.find<QComboBox>("cb_channel")->itemText(7), QString("8"));
        // The recorder has eight channels before the network ones, so index 8 is the first of
        // these.
        QCOMPARE(open.find<QComboBox>("cb_channel")->itemText(8), QString("9-K6033_Network"));
        open.find<QRadioButton>("rb_singleView")->click();
        choose(open, "cb_channel", 8);
        open.save();
        QCOMPARE(stored(open).currentSplit, std::optional(0));
        QCOMPARE(stored(open).singleChannel, 8);
    }

    void aTourWithoutViewStaysSo()
    {
        const OpenPage open(device(std::nullopt), 47);
        // A currentSplit without a value must not be taken for 0, the single view.
        QVERIFY(!open.find<QRadioButton>("rb_singleView")->isChecked());
        open.save();
        QVERIFY(!stored(open).currentSplit);
    }

    // A view that the device shows and doesn't offer is no reason to refuse another edit.
    void aViewThatIsNotOfferedStays_data()
    {
        QTest::addColumn<int>("mode");
        QTest::newRow("channel") << 0;
        QTest::newRow("mode") << 9;
    }
    void aViewThatIsNotOfferedStays()
    {
        QFETCH(int, mode);
        const auto recorder = device(mode);
        auto before = recorder->stored<CJTPatrolCfg>(readTour);
        // Channel 99 is not in the list, which matters for mode 0, and mode 9 is not among the
        // splits. Saving a new interval has to write both back as they were.
        before.singleChannel = 99;
        recorder->put(readTour, before);
        const OpenPage open(recorder, 47);
        open.find<QLineEdit>("lineEditTourTime")->setText("20");
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(stored(open).intervalSeconds, 20);
        QCOMPARE(stored(open).currentSplit, std::optional(mode));
        QCOMPARE(stored(open).singleChannel, 99);
    }

    void refusesATimeThatIsNoNumber()
    {
        const OpenPage open(device(), 47);
        open.find<QLineEdit>("lineEditTourTime")->clear();
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        // The empty text is refused before the device is asked, so the note doesn't come from a
        // failed write.
        QCOMPARE(open.device->calls("SetPatrolCfg").size(), std::size_t(0));
    }

    void addsAndDeletesGroups()
    {
        const OpenPage open(device(), 47);
        choose(open, "cb_singleView", 0);
        pick(open, "btn_add", {5});
        choose(open, "cb_singleView", 2);
        pick(open, "btn_add", {1});
        // Unchecking a row picks nothing, so no group is added: the table has the stored one and
        // the two new ones.
        pick(open, "btn_add", {~0});
        auto* table = open.find<QTableWidget>("tableWidgetViewMode");
        QCOMPARE(table->rowCount(), 3);
        // The table is ordered by mode, so the new single view comes before the stored group,
        // which is now in row 1.
        QCOMPARE(table->item(0, 1)->text(), QString("6"));
        QCOMPARE(table->item(2, 1)->text(), QString("*5,6,7,8"));
        QApplication::setActiveWindow(open.page);
        table->setFocus(Qt::TabFocusReason); // marks nothing
        open.find<QAbstractButton>("btn_del")->click();
        QCOMPARE(table->rowCount(), 3);
        table->setCurrentCell(1, 0);
        open.find<QAbstractButton>("btn_del")->click();
        open.save();

        // The group with the id INT_MAX was deleted, and the two added while it was there need
        // different ids.
        const std::vector<Group> groups = stored(open).tourGroups;
        QCOMPARE(groups.size(), std::size_t(2));
        QCOMPARE(groups[0].mode, 0);
        QCOMPARE(groups[0].keyChannel, 5);
        QCOMPARE(groups[0].channels, std::vector<int>{5});
        QCOMPARE(groups[1].channels, (std::vector<int>{4, 5, 6, 7}));
        QVERIFY(groups[0].id != groups[1].id);
    }

    void listsAllModes()
    {
        const OpenPage open(device(), 47);
        QString text;
        inDialog(open, "btn_mutilMode", [&](QDialog& dialog) {
            // The text is taken before the dialog goes, and reject() lets the click return.
            text = dialog.findChild<QTextEdit*>("textEdit")->toPlainText();
            dialog.reject();
        });
        QVERIFY(text.startsWith("K6373_SingleViewFullScreen:K6362_All\n\nK6379_4Views:K6363_Include\n"
                                "K0478_Channel:*1,2,3,4\nK0478_Channel:*5,6,7,8\n\n"));
    }
};

QTEST_MAIN(TestTour)
#include "test_tour.moc"
