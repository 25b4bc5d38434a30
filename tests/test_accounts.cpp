#include "pages/admin/groupdialog.h"
#include "pages/admin/passworddialog.h"
#include "pages/admin/passwordrule.h"
#include "pages/admin/useraccounts.h"
#include "pages/admin/userdialog.h"
#include "platform/kit/labels.h"
#include "tests/recorddifference.h"
#include "tests/support.h"

#include <QDir>
#include <QSettings>
#include <QTemporaryDir>
#include <QTranslator>

namespace {

constexpr int AccountPage = 38;

using Change = std::function<void(std::vector<CJTGroupInfo>&)>;

// Translates a few keys for a test.
class Texts : public QTranslator {
public:
    explicit Texts(const QMap<QString, QString>& texts)
        : texts_(texts)
    {
        QCoreApplication::installTranslator(this);
    }
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* key, const char*, int) const override { return texts_.value(key); }

private:
    QMap<QString, QString> texts_;
};

CJTUserAccount accounts(const SimulatedDevice& device)
{
    return device.stored<CJTUserAccount>(JTDeviceIoCode::GetUserAccount);
}

std::optional<CJTUserInfo> userNamed(const SimulatedDevice& device, const QString& name)
{
    const std::vector<CJTUserInfo> users = accounts(device).users();
    const CJTUserInfo* user = findBy(users, &CJTUserInfo::name, name);
    return user ? std::optional<CJTUserInfo>(*user) : std::nullopt;
}

void choose(const OpenPage& open, const QString& name)
{
    auto* tree = open.find<QTreeWidget>("treeWidgetAccount");
    const auto items = tree->findItems(name, Qt::MatchStartsWith | Qt::MatchRecursive);
    // A group may be called like its user.
    if (!name.isEmpty())
        tree->setCurrentItem(items.back());
}

template <class Widget>
Widget* part(const QDialog* dialog, const char* name)
{
    auto* widget = dialog->findChild<Widget*>(name);
    if (!widget)
        qFatal("no widget %s", name);
    return widget;
}

void type(const QDialog* dialog, const char* name, const QString& text)
{
    part<QLineEdit>(dialog, name)->clear();
    QTest::keyClicks(part<QLineEdit>(dialog, name), text);
}

void click(const QWidget* window, const char* name)
{
    window->findChild<QAbstractButton*>(name)->click();
}

}

Q_DECLARE_METATYPE(Change)

class TestAccounts : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void findsTheLoggedInUser_data()
    {
        QTest::addColumn<QString>("url");
        QTest::addColumn<QString>("user");
        QTest::newRow("user part") << "bavo://oper:pw@10.0.0.1:9000" << "oper";
        QTest::newRow("named") << "roxa://x@host/authen=oper&x=1/cloudid=7" << "oper";
        QTest::newRow("app") << "hilp://host/authen=adminapp/cloudid=7" << "admin";
        QTest::newRow("another protocol") << "bavo://joe@host/authen=oper&x=1/cloudid=7" << "joe";
    }
    void findsTheLoggedInUser()
    {
        QFETCH(QString, url);
        QTEST(accountOfUrl(url), "user");
    }

    void buttonsFollowTheChoice_data()
    {
        QTest::addColumn<QString>("item");
        QTest::addColumn<QString>("enabled");
        QTest::newRow("nothing") << "" << "AddUser";
        QTest::newRow("fixed group") << "user" << "AddUser ModifyGourp";
        QTest::newRow("own group") << "visitors" << "AddUser ModifyGourp DelGroup";
        QTest::newRow("fixed user") << "admin" << "ModifyPassword";
        QTest::newRow("user of the URL") << "joe" << "ModifyPassword";
        QTest::newRow("user of the authentication") << "lisa" << "ModifyPassword";
        QTest::newRow("other user") << "guard" << "ModifyUser DelUser ModifyPassword";
        QTest::newRow("default user") << "default" << "ModifyUser";
    }
    void buttonsFollowTheChoice()
    {
        QFETCH(QString, item);
        QFETCH(QString, enabled);
        const auto device = SimulatedDevice::recorder();
        CJTUserAccount account = accounts(*device);
        for (const char* name : {"joe", "default"}) {
            CJTUserInfo user;
            user.id = 50 + int(account.users().size());
            user.name = name;
            account.groups[1].users.push_back(user);
        }
        device->put(JTDeviceIoCode::GetUserAccount, account);
        const OpenPage open(device, AccountPage, "roxa://joe@host/authen=lisa&x=1/cloudid=7");
        choose(open, item);
        for (const char* name : {"AddUser", "ModifyUser", "DelUser", "ModifyPassword", "ModifyGourp", "DelGroup"})
            QCOMPARE(open.find<QWidget>(("btn" + QByteArray(name)).constData())->isEnabled(),
                     enabled.split(' ').contains(name));
        QVERIFY(open.find<QWidget>("btnAddGroup")->isEnabled());
    }

    void onlyManagersChangeAccounts()
    {
        const OpenPage open(SimulatedDevice::recorder(), AccountPage, "bavo://guard@192.168.1.108");
        click(open.page, "btnAddUser");
        QCOMPARE(open.note(), QString("K6151_NoAccountPri"));
        choose(open, "visitors");
        click(open.page, "btnDelGroup");
        QCOMPARE(open.note(), QString("K6151_NoAccountPri"));
        choose(open, "admin");
        whenOpen<modifyUserPwdDlg>([](QDialog* dialog) {
            QVERIFY(!part<QWidget>(dialog, "btnSave")->isEnabled());
            dialog->reject();
        });
        click(open.page, "btnModifyPassword");

        // The right can come and go while the page is open.
        CJTUserAccount account = accounts(*open.device);
        account.groups[1].users[0].rights = account.rights;
        open.device->put(JTDeviceIoCode::GetUserAccount, account);
        click(open.page, "btnRefresh");
        whenOpen<groupDlg>([](QDialog* dialog) { dialog->reject(); });
        click(open.page, "btnAddGroup");
    }

    void addsAUser()
    {
        const BoxAnswers boxes;
        const Texts texts({{"K6174_PasswordRule", "at least 2 kinds and 6 characters"}});
        const OpenPage open(SimulatedDevice::recorder(), AccountPage);
        whenOpen<userDlg>([&](userDlg* dialog) {
            const auto saveIsRefused = [&](const char* reason) {
                click(dialog, "btnSave");
                QCOMPARE(boxes.texts.last(), QString(reason));
                QVERIFY(dialog->isVisible());
            };
            saveIsRefused("K6168_OperationFailed");
            type(dialog, "lineEditUserName", "guard");
            saveIsRefused("K6170_UserNameExists");
            type(dialog, "lineEditUserName", "jo");
            saveIsRefused("K6172_UsernameRule 3");
            type(dialog, "lineEditUserName", "jo-e!");
            QCOMPARE(part<QLineEdit>(dialog, "lineEditUserName")->text(), QString("joe"));
            type(dialog, "lineEditPwd", "abcdefgh");
            saveIsRefused("at least 2 kinds and 8 characters");
            type(dialog, "lineEditPwd", "abcdefg1");
            saveIsRefused("K6173_PasswordNotEqual");
            type(dialog, "lineEditPwd2", "abcdefg1");
            auto* groups = part<QComboBox>(dialog, "comboBoxGroup");
            groups->setCurrentIndex(groups->findText("user"));
            auto* rights = part<QTableWidget>(dialog, "tableWidgetPower");
            QVERIFY(part<QCheckBox>(dialog, "cb_all")->isChecked());
            rights->item(0, 0)->setCheckState(Qt::Unchecked);
            QVERIFY(!part<QCheckBox>(dialog, "cb_all")->isChecked());
            click(dialog, "btnSave");
        });
        click(open.page, "btnAddUser");
        QCOMPARE(open.note(), QString("K6152_AddUserSuccess"));
        const auto joe = userNamed(*open.device, "joe");
        QVERIFY(joe);
        QCOMPARE(joe->id, 4);
        QCOMPARE(joe->password, passwordDigest("abcdefg1"));
        QVERIFY(joe->reusable);
        const CJTGroupInfo group = *accounts(*open.device).groupOf(joe->id);
        QCOMPARE(group.name, QString("user"));
        QCOMPARE(joe->rights.size(), group.rights.size() - 1);
    }

    void aMovedUserLosesWhatTheGroupLacks()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), AccountPage);
        const CJTUserInfo before = *userNamed(*open.device, "lisa");
        const auto edit = [&](const char* group) {
            whenOpen<userDlg>([&](userDlg* dialog) {
                auto* groups = part<QComboBox>(dialog, "comboBoxGroup");
                groups->setCurrentIndex(groups->findText(group));
                type(dialog, "lineEditPwd2", "other");
                click(dialog, "btnSave");
                QCOMPARE(boxes.texts.last(), QString("K6173_PasswordNotEqual"));
                part<QLineEdit>(dialog, "lineEditPwd2")->setText(part<QLineEdit>(dialog, "lineEditPwd")->text());
                click(dialog, "btnSave");
            });
            choose(open, "lisa");
            click(open.page, "btnModifyUser");
        };
        edit("admin");
        QCOMPARE(userNamed(*open.device, "lisa")->rights.size(), before.rights.size());
        edit("visitors");
        QCOMPARE(open.note(), QString("K6154_ModifyUserSuccess"));
        const CJTUserInfo after = *userNamed(*open.device, "lisa");
        QCOMPARE(after.password, before.password);
        QCOMPARE(after.memo, before.memo);
        QCOMPARE(accounts(*open.device).groupOf(after.id)->name, QString("visitors"));
        QCOMPARE(after.rights.size(), accounts(*open.device).groups[2].rights.size());
    }

    // A user is sent whole: an old record would bring back the old password.
    void changesWaitUntilTheLastHasBeenRead_data()
    {
        QTest::addColumn<int>("result");
        QTest::addColumn<QString>("note");
        QTest::addColumn<QString>("password");
        QTest::newRow("done") << int(DeviceResult::Ok) << "K6159_ModifyPasswordSuccess" << "Long/er#1";
        QTest::newRow("refused") << -1 << "K6160_ModifyPasswordFailed" << "guard";
    }
    void changesWaitUntilTheLastHasBeenRead()
    {
        QFETCH(int, result);
        QFETCH(QString, password);
        const OpenPage open(SimulatedDevice::recorder(), AccountPage);
        if (result)
            open.device->fail("ModifyUserPassword", result);
        open.device->fail("GetUserAccount");
        whenOpen<modifyUserPwdDlg>([](modifyUserPwdDlg* dialog) {
            type(dialog, "lineEditPwdOld", "guard");
            for (const char* name : {"lineEditPwdNew", "lineEditPwdConfirm"})
                type(dialog, name, "Long/er#1");
            click(dialog, "btnSave");
        });
        choose(open, "guard");
        click(open.page, "btnModifyPassword");
        QTEST(open.note(), "note");

        int dialogs = 0;
        {
            const InsideDialogs inside([&](QDialog*) { ++dialogs; });
            for (const char* button : {"btnModifyUser", "btnDelUser", "btnAddGroup"}) {
                click(open.page, button);
                QCOMPARE(open.note(), QString("K0645_SaveFailed"));
            }
        }
        QCOMPARE(dialogs, 0);

        click(open.page, "btnRefresh");
        whenOpen<userDlg>([](userDlg* dialog) {
            type(dialog, "lineEditMemo", "Back door");
            click(dialog, "btnSave");
        });
        choose(open, "guard");
        click(open.page, "btnModifyUser");
        QCOMPARE(open.note(), QString("K6154_ModifyUserSuccess"));
        QCOMPARE(userNamed(*open.device, "guard")->password, passwordDigest(password));
    }

    void rightsAreNotDeniedUnread()
    {
        const auto device = SimulatedDevice::recorder();
        device->fail("GetUserAccount");
        const OpenPage open(device, AccountPage);
        click(open.page, "btnAddUser");
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
    }

    // The client closes the device while a dialog is open.
    void nothingIsSentWithoutThePage()
    {
        const OpenPage open(SimulatedDevice::recorder(), AccountPage);
        whenOpen<userDlg>([&](userDlg* dialog) {
            open.page->retire();
            QVERIFY(!dialog->isVisible());
        });
        choose(open, "guard");
        click(open.page, "btnModifyUser");
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QVERIFY(!open.page);
        QVERIFY(open.device->calls("ModifyUser").empty());
    }

    void fullDeviceTakesNoMore()
    {
        const auto device = SimulatedDevice::recorder();
        CJTUserAccount account = accounts(*device);
        for (int id = 1; id <= 199; ++id) {
            if (!account.groupOf(id)) {
                CJTUserInfo user;
                user.id = id;
                user.name = QString("u%1").arg(id);
                account.groups[2].users.push_back(user);
            }
        }
        device->put(JTDeviceIoCode::GetUserAccount, account);
        const OpenPage open(device, AccountPage);
        click(open.page, "btnAddUser");
        QCOMPARE(open.note(), QString("K6169_UserTooMany"));
        QVERIFY(device->calls("AddUser").empty());
    }

    void deletesWhatIsEmpty()
    {
        BoxAnswers boxes(QMessageBox::Cancel);
        const OpenPage open(SimulatedDevice::recorder(), AccountPage);
        choose(open, "guard");
        click(open.page, "btnDelUser");
        QVERIFY(userNamed(*open.device, "guard"));
        boxes.answer = QMessageBox::Yes;
        click(open.page, "btnDelUser");
        QVERIFY(!userNamed(*open.device, "guard"));
        choose(open, "visitors");
        click(open.page, "btnDelGroup");
        QCOMPARE(open.note(), QString("K6164_DeleteGroupSuccess"));
        QCOMPARE(accounts(*open.device).groups.size(), std::size_t(2));
        QCOMPARE(boxes.texts.size(), 3);

        CJTUserAccount account = accounts(*open.device);
        account.groups[1].name = "staff";
        std::swap(account.groups[1].users, account.groups[0].users);
        open.device->put(JTDeviceIoCode::GetUserAccount, account);
        open.page->refreshData();
        choose(open, "staff");
        click(open.page, "btnDelGroup");
        QCOMPARE(open.note(), QString("K6163_GroupContainingUsers"));
        QCOMPARE(boxes.texts.size(), 3);
    }

    void changesAPassword_data()
    {
        QTest::addColumn<QString>("stored");
        QTest::addColumn<int>("logins");
        QTest::addColumn<QByteArray>("url");
        const QByteArray url = "bavo://admin@192.168.1.108";
        QTest::newRow("known by its digest") << passwordDigest("guard") << 0 << url;
        QTest::newRow("proven by a login") << "another form" << 1 << url;
        QTest::newRow("panel has a login of its own")
            << "another form" << 1 << QByteArray("hilp://192.168.1.108/authen=admin&key/cloudid=7");
    }
    void changesAPassword()
    {
        QFETCH(QString, stored);
        QFETCH(int, logins);
        QFETCH(QByteArray, url);
        const BoxAnswers boxes;
        const Texts texts({{"K6174_PasswordRule", "rule"}});
        const auto device = SimulatedDevice::recorder();
        const OpenPage open(device, AccountPage, url.constData());
        CJTUserAccount account = accounts(*device);
        account.groups[1].users[0].password = stored;
        device->handle("GetUserAccount", [account](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            dynamic_cast<CJTUserAccount&>(*out) = account;
            return int(DeviceResult::Ok);
        });
        open.page->refreshData();
        device->clearCalls();
        whenOpen<modifyUserPwdDlg>([&](modifyUserPwdDlg* dialog) {
            const auto saveIsRefused = [&](const char* reason) {
                click(dialog, "btnSave");
                QCOMPARE(boxes.texts.last(), QString(reason));
                QVERIFY(dialog->isVisible());
            };
            type(dialog, "lineEditPwdNew", "short");
            saveIsRefused("K6173_PasswordNotEqual");
            QVERIFY(device->calls("Open").empty());
            type(dialog, "lineEditPwdConfirm", "short");
            saveIsRefused("K6176_InvalidOldpassword");
            type(dialog, "lineEditPwdOld", "wrong");
            saveIsRefused("K6176_InvalidOldpassword");
            type(dialog, "lineEditPwdOld", "guard");
            device->clearCalls();
            saveIsRefused("rule");
            QCOMPARE(int(device->calls("Open").size()), logins);
            QCOMPARE(int(device->calls("Close").size()), logins);
            for (const char* name : {"lineEditPwdNew", "lineEditPwdConfirm"})
                type(dialog, name, "Long/er#1");
            click(dialog, "btnSave");
        });
        choose(open, "guard");
        click(open.page, "btnModifyPassword");
        QCOMPARE(open.note(), QString("K6159_ModifyPasswordSuccess"));
        QCOMPARE(userNamed(*device, "guard")->password, passwordDigest("Long/er#1"));
    }

    void theRuleFollowsTheLanguage()
    {
        const OpenPage open(SimulatedDevice::recorder(), AccountPage);
        whenOpen<userDlg>([](userDlg* dialog) {
            const Texts texts({{"K6174_PasswordRule", "2 kinds, 6 characters"}});
            QCoreApplication::processEvents();
            QCOMPARE(part<QLabel>(dialog, "labelNote")->text(), QString("2 kinds, 8 characters"));
            dialog->reject();
        });
        click(open.page, "btnAddUser");
    }

    void changesAGroup()
    {
        const OpenPage open(SimulatedDevice::recorder(), AccountPage);
        const auto note = [](const QDialog* dialog) { return part<autoHideLabel>(dialog, "labelNote")->lastText(); };
        whenOpen<groupDlg>([&](groupDlg* dialog) {
            auto* rights = part<QTableWidget>(dialog, "tableWidgetPri");
            const auto monitor = rights->findItems("ugm_authdisp.Monitor_01", Qt::MatchExactly).value(0);
            monitor->setCheckState(Qt::Unchecked);
            QCOMPARE(note(dialog), QString("K6294_OperationFailedUserAuthority"));
            QCOMPARE(monitor->checkState(), Qt::Checked);
            click(dialog, "checkBoxAll");
            click(dialog, "checkBoxAll");
            QCOMPARE(monitor->checkState(), Qt::Unchecked);
            type(dialog, "lineEditGroup", "admin");
            click(dialog, "btnSave");
            QCOMPARE(note(dialog), QString("K6293_GroupNameExists."));
            type(dialog, "lineEditGroup", "desk 1");
            click(dialog, "btnSave");
            QCOMPARE(note(dialog), QString("K6295_OperationFailedInvalidCharacter"));
            type(dialog, "lineEditGroup", "desk1");
            type(dialog, "lineEditMemo", "a&&b");
            click(dialog, "btnSave");
            QCOMPARE(note(dialog), QString("K6601_CharUnavailable"));
            part<QLineEdit>(dialog, "lineEditMemo")->setText(QString::fromUtf8("Empfang für Gäste"));
            click(dialog, "btnSave");
            QCOMPARE(note(dialog), QString("K6294_OperationFailedUserAuthority"));
            click(dialog, "checkBoxAll");
            click(dialog, "btnSave");
        });
        choose(open, "user");
        click(open.page, "btnModifyGourp");
        QCOMPARE(open.note(), QString("K6162_ModifyGroupSuccess"));
        const CJTUserAccount account = accounts(*open.device);
        QCOMPARE(account.groups[1].name, QString("desk1"));
        QCOMPARE(memoText(account.groups[1].memo), QString::fromUtf8("Empfang für Gäste"));
        QCOMPARE(account.groups[1].rights.size(), account.rights.size());
        QCOMPARE(account.groups[1].users.size(), std::size_t(1));
    }

    // Other clients write longer ones than the field takes, and others than it allows.
    void longMemosStayWhole()
    {
        const auto device = SimulatedDevice::recorder();
        CJTUserAccount account = accounts(*device);
        const QByteArray memo = "&&" + QByteArray(40, 'm');
        account.groups[2].memo = memo;
        device->put(JTDeviceIoCode::GetUserAccount, account);
        const OpenPage open(device, AccountPage);
        whenOpen<groupDlg>([](groupDlg* dialog) {
            type(dialog, "lineEditGroup", "guests");
            click(dialog, "btnSave");
        });
        choose(open, "visitors");
        click(open.page, "btnModifyGourp");
        QCOMPARE(accounts(*device).groups[2].name, QString("guests"));
        QCOMPARE(accounts(*device).groups[2].memo, memo);
    }

    // Other clients allow what the panel refuses. Whoever edits a memo only leaves that alone.
    void accountsMadeElsewhereCanBeChanged_data()
    {
        QTest::addColumn<Change>("change");
        QTest::addColumn<QString>("chosen");
        QTest::newRow("user's name")
            << Change([](auto& groups) { groups[1].users[0].name = "john.doe"; }) << "john.doe";
        QTest::newRow("user in a group that is not on offer")
            << Change([](auto& groups) { groups[1].name = "Default"; }) << "guard";
        QTest::newRow("two users of one name")
            << Change([](auto& groups) { groups[0].users[1].name = "guard"; }) << "guard";
        QTest::newRow("group's name") << Change([](auto& groups) { groups[1].name = "night_shift"; }) << "night_shift";
        QTest::newRow("two groups of one name") << Change([](auto& groups) { groups[2].name = "user"; }) << "user";
        QTest::newRow("group without a right of its user")
            << Change([](auto& groups) { groups[1].rights.pop_back(); }) << "user";
    }
    void accountsMadeElsewhereCanBeChanged()
    {
        QFETCH(Change, change);
        QFETCH(QString, chosen);
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::recorder();
        CJTUserAccount before = accounts(*device);
        change(before.groups);
        device->put(JTDeviceIoCode::GetUserAccount, before);
        const OpenPage open(device, AccountPage);
        choose(open, chosen);
        const bool isUser = open.find<QWidget>("btnModifyUser")->isEnabled();
        const char* const code = isUser ? "ModifyUser" : "ModifyGroup";
        const InsideDialogs inside([](QDialog* dialog) {
            type(dialog, "lineEditMemo", "new");
            click(dialog, "btnSave");
        });
        click(open.page, isUser ? "btnModifyUser" : "btnModifyGourp");
        QCOMPARE(boxes.texts, QStringList());
        const auto calls = device->calls(code);
        QCOMPARE(calls.size(), std::size_t(1));
        auto sent = calls[0].sent<CJTGroupInfo>();
        const CJTGroupInfo* group = findBy(before.groups, &CJTGroupInfo::id, sent.id);
        QVERIFY(group);
        if (!isUser) {
            QCOMPARE(sent.memo, QByteArray("new"));
            sent.memo = group->memo;
            QCOMPARE(recordDifference(*group, sent), QString());
            return;
        }
        const CJTUserInfo* user = findBy(group->users, &CJTUserInfo::id, sent.users[0].id);
        QVERIFY(user);
        QCOMPARE(sent.users[0].memo, QByteArray("new"));
        QCOMPARE(sent.users[0].name, user->name);
        QCOMPARE(sent.users[0].rights.size(), user->rights.size());
    }

    void memosComeInTwoEncodings_data()
    {
        QTest::addColumn<QByteArray>("memo");
        QTest::addColumn<QString>("text");
        QTest::newRow("plain") << QByteArray("Front desk") << QString("Front desk");
        QTest::newRow("GBK") << QByteArray("\xb9\xdc\xc0\xed") << QString::fromUtf8("管理");
        QTest::newRow("not in GBK") << QByteArray("K\xc3\xb6ln") << QString::fromUtf8("Köln");
        QTest::newRow("its GBK is UTF-8, too") << QByteArray("\xe7\x8a\xac") << QString::fromUtf8("犬");
    }
    void memosComeInTwoEncodings()
    {
        QFETCH(QByteArray, memo);
        QFETCH(QString, text);
        QCOMPARE(memoText(memo), text);
        QCOMPARE(memoBytes(text), memo);
    }

    void namesRights()
    {
        const Texts texts({{"ugm_authdisp.Backup_key", "Backup %d of %s"}, {"ugm_authdisp.LocalReplay_key", "Replay %1"}});
        QCOMPARE(rightDisplayName("Backup_07"), QString("Backup 7 of %s"));
        QCOMPARE(rightDisplayName("LocalReplay_12"), QString("Replay 12"));
        QCOMPARE(rightDisplayName("Backup"), QString("ugm_authdisp.Backup"));
        QCOMPARE(rightDisplayName("Monitor_07"), QString("ugm_authdisp.Monitor_07"));
    }

    void clientsRuleCountsWithoutTheDevices()
    {
        const QTemporaryDir client;
        const QString before = QDir::currentPath();
        QDir::setCurrent(client.path());
        {
            QSettings file("custom.ini", QSettings::IniFormat);
            file.setValue("UIStyle/PasswordRule", 1);
            file.setValue("UIStyle/passwordLen", 8);
            file.setValue("UIStyle/PasswordType", 3);
        }
        const Texts texts({{"K6174_PasswordRule", "2 kinds, 6 characters, 26"}});
        const OpenPage open(SimulatedDevice::recorder(), AccountPage);
        DeviceContext& context = deviceContext();
        context.ability.functions.set(FunctionOption::PasswordRule, false);
        const CJTPasswordRule rule = passwordRule(open.page->deviceHandle);
        QCOMPARE(passwordRuleText(rule), QString("3 kinds, 8 characters, 26"));
        QVERIFY(isTooWeak("abcdefgh", rule));
        QVERIFY(!isTooWeak("abcdeFG1", rule));

        // The device's word counts, also when it has no rule.
        context.ability.functions.set(FunctionOption::PasswordRule);
        CJTPasswordRule none;
        none.minPasswordLength = 9;
        open.device->put(JTDeviceIoCode::GetPasswordRule, none);
        QCOMPARE(passwordRuleText(passwordRule(open.page->deviceHandle)), QString());
        QDir::setCurrent(before);
    }
};

QTEST_MAIN(TestAccounts)
#include "test_accounts.moc"
