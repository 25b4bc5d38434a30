/*
 * Checks which pages the settings tree offers for a given device, user and client, and under which
 * names. The tests of the tree start from facts that allow almost everything, change a few of
 * them, build the tree and look up its items by page id. A separate test writes the client's
 * rights files into a temporary directory and asks PageRights about them. That one changes the
 * current directory of the whole process while it runs.
 */
#include "shell/pagerights.h"
#include "shell/pagetree.h"
#include "tests/support.h"

#include <QTemporaryDir>
#include <QTreeWidget>

using Facts = std::function<void(TreeFacts&)>;
using Ids = QList<int>;
// QTest::addColumn and QFETCH keep values in a QVariant, which needs the function type to be
// registered.
Q_DECLARE_METATYPE(Facts)

static TreeFacts everything()
{
    // The starting point for the rows, which then only have to state what differs.
    TreeFacts facts;
    DeviceContext& device = facts.device;
    const auto recorder = SimulatedDevice::recorder();
    device.ability = recorder->stored<CJTAbilityFunctionOption>(JTDeviceIoCode::GetAbilityFunctionOption);
    device.deviceInfo = recorder->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    device.userAuth = recorder->stored<CJTUserAuth>(JTDeviceIoCode::GetUserAuth);
    // The records are filled in directly and not by a login, so they have to be marked as valid
    // here.
    device.abilityValid = device.deviceInfoValid = device.userAuthValid = true;
    for (const CgiOption option : {CgiOption::Raid, CgiOption::Body, CgiOption::Vehicle, CgiOption::PlateLibrary})
        device.ability.cgiAbilities.set(option);
    facts.hasPageRight = [](int) { return true; };
    return facts;
}

// Sorted by page id. Items that share an id leave only the text of the last one. The iterator
// wants a tree it could change, hence the cast, though nothing is changed here.
static QMap<int, QString> itemsOf(const QTreeWidget& tree)
{
    QMap<int, QString> items;
    for (QTreeWidgetItemIterator each(const_cast<QTreeWidget*>(&tree)); *each; ++each)
        items[(*each)->data(0, PageIdRole).toInt()] = (*each)->text(0);
    return items;
}

// Pages are named by their ids throughout, so the expectations hold whatever texts the items have.
class TestPageTree : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void conditions_data()
    {
        QTest::addColumn<Facts>("change");
        QTest::addColumn<Ids>("shown");
        QTest::addColumn<Ids>("absent");
        const auto row = [](const char* name, Facts change, Ids shown, Ids absent) {
            QTest::newRow(name) << change << shown << absent;
        };
        const auto without = [](auto option) {
            return [option](TreeFacts& facts) {
                if constexpr (std::is_same_v<decltype(option), const FunctionOption>)
                    facts.device.ability.functions.set(option, false);
                else if constexpr (std::is_same_v<decltype(option), const CustomOption>)
                    facts.device.ability.customAbilities.set(option, false);
                else
                    facts.device.userAuth.rights.set(option, false);
            };
        };
        // Replaces the right to pages with one that refuses just these ids. The set is copied into
        // both lambdas, as they run long after this call has returned.
        const auto denied = [](std::set<int> pages) {
            return [pages](TreeFacts& facts) { facts.hasPageRight = [pages](int id) { return !pages.count(id); }; };
        };

        row("recorder", [](TreeFacts&) {}, {8, 1, 150, 145, 158, 182, 186, 188, 176, 180, 139}, {111, 47});
        row("camera", [](TreeFacts& facts) { facts.device.deviceInfo.deviceType = 101; }, {9, 138}, {51, 139, 145, 111, 37});
        row("web device", [](TreeFacts& facts) { facts.webDevice = true; }, {148, 150, 151, 9}, {16, 44, 149, 57, 158});
        // Resetting the device also clears the marks of validity. The client still allows every
        // page, so what is absent is absent for lack of facts about the device.
        row("nothing known", [](TreeFacts& facts) { facts.device = {}; }, {}, {8, 148, 22, 157, 185, 176});
        row("no network right", without(UserRight::Network), {157}, {148, 149, 144});
        // Refusing page 9 makes 142 appear, while 158 goes although it is not refused itself.
        row("encoding refused by the client", denied({9}), {142}, {9, 158});
        // Pages 145 and 111 stand in for each other: in this row and the next, exactly one of them
        // is shown.
        row("channel type: the extended page is refused", denied({145}), {111}, {145});
        row("channel type: only remote channels", without(UserRight::ChannelType), {145}, {111});
        row("no base disk page", denied({138}), {157, 144}, {138, 139, 140, 19, 184});
        row("a group refused takes its page along", denied({185}), {187, 188}, {185, 186});
        row("pages without a check of their own", denied({133, 182, 186, 188}), {133, 182, 186, 188}, {});
        // All custom abilities are cleared before the single one is set, so no other can keep the
        // group alive.
        row("timed tasks alone make no group", [](TreeFacts& facts) {
            facts.device.ability.customAbilities = {};
            facts.device.ability.customAbilities.set(CustomOption::PtzTimedTasks);
            facts.device.ability.functions.set(FunctionOption::PtzSmartTrack, false);
        }, {}, {25, 182});
        row("a group whose pages are all hidden", denied({178, 179}), {176, 180, 189}, {177});
    }
    // Only the listed ids are checked, one by one, so that the message names the page. Others may
    // come or go without failing a row.
    void conditions()
    {
        QFETCH(Facts, change);
        QFETCH(Ids, shown);
        QFETCH(Ids, absent);
        TreeFacts facts = everything();
        change(facts);
        QTreeWidget tree;
        buildPageTree(&tree, facts);
        const Ids items = itemsOf(tree).keys();
        for (int id : shown)
            QVERIFY2(items.contains(id), qPrintable(QString("%1 is missing").arg(id)));
        for (int id : absent)
            QVERIFY2(!items.contains(id), qPrintable(QString("%1 is shown").arg(id)));
    }

    void textsDependOnTheDevice()
    {
        TreeFacts facts = everything();
        QTreeWidget tree;
        buildPageTree(&tree, facts);
        QCOMPARE(itemsOf(tree)[93], QString("3G/4G"));
        // No translator is installed, so the keys themselves appear as texts.
        QCOMPARE(itemsOf(tree)[18], QString("K6037_UPNP"));
        QCOMPARE(itemsOf(tree)[148], QString("K6033_Network K6034_Base"));
        // The same tree is then built a second time, and its items must show the texts of the
        // changed device.
        facts.device.ability.functions.set(FunctionOption::Mobile3G, false);
        facts.device.ability.functions.set(FunctionOption::NatName);
        buildPageTree(&tree, facts);
        QCOMPARE(itemsOf(tree)[93], QString("4G"));
        QCOMPARE(itemsOf(tree)[18], QString("K6036_NAT"));
    }

    void clientsRightsNarrowThePages_data()
    {
        QTest::addColumn<QString>("value");
        QTest::addColumn<QString>("user");
        QTest::addColumn<bool>("allowed");
        QTest::newRow("no entry") << "" << "guard" << true;
        QTest::newRow("has the right") << "QueryLog" << "guard" << true;
        QTest::newRow("lacks it") << "Account" << "guard" << false;
        QTest::newRow("any one of several") << "QueryLog|Account" << "guard" << true;
        QTest::newRow("none of several") << "Account|NetConfig" << "guard" << false;
        // Splitting "Account|" at the bar leaves an empty second part, and that alone is enough to
        // allow the page.
        QTest::newRow("an empty one opens") << "Account|" << "guard" << true;
        QTest::newRow("unknown user") << "Account" << "nobody" << true;
        QTest::newRow("no user name") << "Account" << "" << true;
    }
    // PageRights finds the files by a path relative to the current directory, so the test moves
    // into a temporary one and goes back at the end, before that directory is deleted.
    void clientsRightsNarrowThePages()
    {
        QFETCH(QString, value);
        QFETCH(QString, user);
        const QTemporaryDir client;
        const QString before = QDir::currentPath();
        QDir(client.path()).mkdir("UA");
        QDir::setCurrent(client.path());
        for (const char* family : {"I", "U", "N"}) {
            // The file is written when the object is destroyed at the end of each turn, so all
            // three are on disk before they are read.
            QSettings file(QString("UA/%1.ini").arg(family), QSettings::IniFormat);
            file.setValue(QString("Page/%1").arg(int(*family)), value);
        }
        const auto accounts = SimulatedDevice::recorder()->stored<CJTUserAccount>(JTDeviceIoCode::GetUserAccount);
        CJTDeviceInfo device;
        const auto allows = [&](char family) { return PageRights(device, accounts, user).allows(family); };
        QTEST(allows('N'), "allowed");
        // The device changes from step to step, so each family is asked about with a device of its
        // own kind. The camera type comes last and has to count although uvr is still set.
        device.uvr = true;
        QTEST(allows('U'), "allowed");
        device.deviceType = CJTDeviceInfo::Camera;
        QTEST(allows('I'), "allowed");
        QDir::setCurrent(before);
    }
};

QTEST_MAIN(TestPageTree)
#include "test_pagetree.moc"
