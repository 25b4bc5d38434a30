/*
 * Drives the kit's input widgets and dialogs with synthetic keys, clicks, wheel turns and focus
 * changes, then compares the resulting text, value, signals or return code. Most field tests build
 * a Form, which puts the widget under test beside a second field, so that moving focus there ends
 * the editing. Table-driven tests take their rows from a slot with the same name plus _data. Modal
 * dialogs block their caller, so those tests queue their input with a zero timer before opening
 * one. The clipboard and the box responder are shared by the whole process; the widgets are built
 * anew in each test.
 */
#include "platform/base/background.h"
#include "platform/kit/buttons.h"
#include "platform/kit/dialogs.h"
#include "platform/kit/edits.h"
#include "platform/kit/forminput.h"
#include "platform/kit/labels.h"
#include "platform/kit/tables.h"

#include <QAccessible>
#include <QApplication>
#include <QClipboard>
#include <QComboBox>
#include <QFileDialog>
#include <QRegExpValidator>
#include <QScrollArea>
#include <QScrollBar>
#include <QSpinBox>
#include <QTimeEdit>
#include <QVBoxLayout>
#include <QtTest>

#include <memory>

namespace {

// A form with a second field to leave for.
struct Form : QWidget {
    // Puts a new field in front of other and gives it focus. It can be called again on the same
    // form: adding other to the layout a second time moves it behind the newest field.
    template <class Edit>
    Edit* add()
    {
        auto* edit = new Edit(this);
        layout()->addWidget(edit);
        layout()->addWidget(&other);
        show();
        activateWindow();
        // Focus changes take effect only in an active window. Without one, every check made after
        // leaving a field would be meaningless, so the whole run is aborted instead of failing one
        // test.
        if (!QTest::qWaitForWindowActive(this))
            qFatal("no active window");
        edit->setFocus();
        return edit;
    }
    // A layout built with a widget as its parent installs itself there, so layout() in add() is
    // not null.
    Form() { new QVBoxLayout(this); }

    // A member that also becomes a child of the form. Members are destroyed before the QWidget
    // base, so it leaves the list of children before the base deletes what is left there.
    QLineEdit other;
};

enum Selected { Part, All, Nothing }; // of a time, before it is typed

// "<" goes left, "^" to the start, "#" deletes backwards, "~" forwards; all else is typed.
void type(QWidget* widget, const QString& keys)
{
    // These four characters can't be typed literally through this helper. Characters outside
    // Latin-1 can't either, since toLatin1() turns them into 0.
    static const QMap<QChar, Qt::Key> special{
        {'<', Qt::Key_Left}, {'^', Qt::Key_Home}, {'#', Qt::Key_Backspace}, {'~', Qt::Key_Delete}};
    for (const QChar key : keys) {
        if (special.contains(key))
            QTest::keyClick(widget, special[key]);
        else
            QTest::keyClick(widget, key.toLatin1());
    }
}

// As from the user: it gives focus and goes on to the widgets around.
void turnWheel(QWidget* widget, int steps)
{
    const QPoint at = widget->rect().center();
    for (int i = 0; i < std::abs(steps); ++i) {
        // An angle delta of 120 is one notch of a common wheel. Negative steps turn towards the
        // user, which scrolls a page down.
        QWheelEvent wheel(at, widget->mapToGlobal(at), {}, {0, steps < 0 ? -120 : 120}, Qt::NoButton, Qt::NoModifier,
                          Qt::NoScrollPhase, false);
        // QApplication moves focus by the wheel only for spontaneous events. sendEvent() would
        // clear that flag again, so the event goes straight to notify().
        QSpontaneKeyEvent::setSpontaneous(&wheel);
        qApp->notify(widget, &wheel);
    }
}

} // namespace

// Qt Test runs the private slots in the order of their declaration. A slot that has a _data
// partner runs once for each row, and a failed check leaves only the current run.
class TestKit : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void limitsWhatIsTyped_data()
    {
        QTest::addColumn<QString>("fromPage");
        // keys is in the notation of type(). typed is the text expected while the field still has
        // focus, left the text after focus has gone to the other field. The range is 10 to 120 in
        // all rows.
        QTest::addColumn<QString>("keys");
        QTest::addColumn<QString>("typed");
        QTest::addColumn<QString>("left");
        // 7 is below the minimum but could still grow to 70, so it has to be accepted while
        // typing. Only leaving the field raises it to 10.
        QTest::newRow("on the way to a number") << "" << "7" << "7" << "10";
        QTest::newRow("in range") << "" << "42" << "42" << "42";
        // The third 9 would make 999, above 120, and is refused as it is typed, so 99 remains and
        // needs no correction on leaving.
        QTest::newRow("too large") << "" << "999" << "99" << "99";
        QTest::newRow("not a number") << "" << "1 a,-5" << "15" << "15";
        QTest::newRow("stays empty") << "55" << "##" << "" << "";
        QTest::newRow("not offered by the device") << "0" << "" << "0" << "0";
        // A value from the page survives a visit even if it is out of range. Once edited it is
        // held to the range: 4000 loses a digit, 400 stays while typing, and leaving makes it 120.
        QTest::newRow("beyond the range and untouched") << "4000" << "" << "4000" << "4000";
        QTest::newRow("beyond the range and edited") << "4000" << "#" << "400" << "120";
    }
    void limitsWhatIsTyped()
    {
        QFETCH(QString, fromPage);
        QFETCH(QString, keys);
        Form form;
        auto* edit = form.add<LineEditByLimit>();
        edit->setRange(10, 120);
        edit->setText(fromPage);
        // Puts the cursor behind the text without selecting it, so that keys add to the text or
        // delete from its end instead of replacing it.
        edit->end(false);
        type(edit, keys);
        QTEST(edit->text(), "typed");
        form.other.setFocus();
        QTEST(edit->text(), "left");
    }

    void keepsOtherLimits()
    {
        LineEditByLimit edit;
        // With a negative minimum the minus sign has to be accepted. Return ends the editing as
        // leaving does, and the result must not be below -5.
        edit.setRange(-5, 100);
        type(&edit, "-75");
        QTest::keyClick(&edit, Qt::Key_Return);
        QCOMPARE(edit.text(), QString("-5"));

        edit.clear();
        // A validator works together with the digit limit and doesn't replace it: of "71a2" the
        // validator refuses the 7 and the limit the a, which leaves 12.
        const QRegExpValidator noSeven(QRegExp("[^7]*"));
        edit.setValidator(&noSeven);
        type(&edit, "71a2");
        QCOMPARE(edit.text(), QString("12"));

        LineEditByLimit name;
        name.setOnlyNumChar();
        // Refused characters don't use up the length: underscore, space and hyphen drop out, a, B,
        // 1 and c fill the four places, and the 9 finds none.
        name.setCharLength(4);
        type(&name, "a_B 1-c9");
        QCOMPARE(name.text(), QString("aB1c"));

        LineEditByLimit label;
        label.setCharLength(4);
        label.setText("abc");
        label.setCursorPosition(1);
        // One character of four UTF-8 bytes, which takes two units in a QString. Three plus two
        // exceeds the limit of four, so it must be refused whole; cutting it to fit would leave
        // half a surrogate pair. The cursor must not move either.
        label.insert(QString::fromUtf8("\xf0\x9f\x93\xb7"));
        QCOMPARE(label.text(), QString("abc"));
        QCOMPARE(label.cursorPosition(), 1);
    }

    void editsAddresses_data()
    {
        QTest::addColumn<QString>("before");
        QTest::addColumn<QString>("keys");
        QTest::addColumn<QString>("address");
        QTest::newRow("with dots") << "" << "10.0.0.7" << "10.0.0.7";
        // A third digit completes an octet and the dot comes by itself: 192, 168 and 100 each
        // close, and the 7 begins the last one.
        QTest::newRow("third digit moves on") << "" << "1921681007" << "192.168.100.7";
        // The dot is already there after 192, so the typed one must be absorbed, or the second
        // octet would be empty.
        QTest::newRow("dot after the third digit") << "" << "192.168.1.1" << "192.168.1.1";
        // The second 0 would make 300 and is refused. The dot then closes 30, and the 1 starts the
        // next octet.
        QTest::newRow("octets stay below 256") << "" << "300.1" << "30.1";
        // Both keys are refused: three dots are already present, and a further digit would turn
        // 255 into 2551.
        QTest::newRow("no fifth octet") << "1.2.3.255" << ".1" << "1.2.3.255";
        QTest::newRow("no letters, no empty octets") << "" << ".a1..b2" << "1.2";
        QTest::newRow("retype from the start") << "10.20.30.40" << "^~~192.168.1.99" << "192.168.1.99";
        // After Home and two deletions the first octet is empty. 172 fills it and moves on with
        // the next octet ready to be replaced, so the 5 takes the place of 20 instead of joining
        // it.
        QTest::newRow("third digit replaces the next octet") << "10.20.30.40" << "^~~1725" << "172.5.30.40";
        QTest::newRow("backspace passes dots") << "10.20.30.40" << "<<<##" << "10.20..40";
        // The cursor stands just behind the third dot. Backspace steps over the dot and removes
        // the 3, because removing the dot would join 3 and 4 to 34.
        QTest::newRow("backspace never joins octets") << "1.2.3.4" << "<#" << "1.2..4";
        // The first Delete empties the first octet. The second meets a dot, keeps it and takes the
        // 2 behind it.
        QTest::newRow("delete never joins octets") << "1.2.3.4" << "^~~" << "..3.4";
        // A dot with nothing behind it is not kept: the 2 goes first, then the dot, then the 1, so
        // the field can be emptied completely.
        QTest::newRow("backspace to nothing") << "1.2" << "###" << "";
    }
    void editsAddresses()
    {
        QFETCH(QString, before);
        QFETCH(QString, keys);
        DARED::IPEditWidget edit;
        edit.setText(before);
        QSignalSpy changes(&edit, &QLineEdit::textChanged);
        type(&edit, keys);
        QTEST(edit.text(), "address");
        // Listeners must end up with the final text, even if one key changes the field in several
        // steps. Rows that refuse all keys may send no signal, and last() needs at least one.
        if (edit.text() != before)
            QCOMPARE(changes.last().first().toString(), edit.text());
    }

    void pastesAddresses()
    {
        DARED::IPEditWidget edit;
        // The highest byte is the first octet: 0x0a, 0, 0 and 1 give 10.0.0.1.
        edit.setValue(0x0a000001);
        QCOMPARE(edit.text(), QString("10.0.0.1"));
        // A pasted address replaces the whole text, and white space around it is dropped. Text
        // that is no address leaves the field as it was.
        QGuiApplication::clipboard()->setText(" 192.168.1.20\n");
        QTest::keySequence(&edit, QKeySequence::Paste);
        QCOMPARE(edit.text(), QString("192.168.1.20"));
        QGuiApplication::clipboard()->setText("camera.in.the.hall");
        QTest::keySequence(&edit, QKeySequence::Paste);
        QCOMPARE(edit.text(), QString("192.168.1.20"));
    }

    void commitsEveryWayOfSliding()
    {
        Form form;
        auto* slider = form.add<JTSliderWithEdit>();
        auto* edit = new LineEditByLimit(&form);
        form.layout()->addWidget(edit);
        edit->show();
        slider->setBoundEdit(edit);
        slider->setRange(0, 100);
        slider->resize(300, 31);
        // Entries are removed with takeFirst() as they are checked, so a later size of 0 means
        // that nothing new was committed. A surplus commit would also show up as a wrong value in
        // the next takeFirst().
        QSignalSpy committed(slider, &JTSliderWithEdit::committed);

        // Setting the value from code updates the bound edit but commits nothing; committed tells
        // of the user's changes only.
        slider->setValue(50);
        QCOMPARE(edit->text(), QString("50"));
        QCOMPARE(committed.size(), 0);

        QTest::keyClick(slider, Qt::Key_Right);
        QCOMPARE(committed.takeFirst(), QVariantList{51});

        // Wheel steps are gathered: nothing is committed during the five steps, and one commit
        // with the final value follows after a pause.
        turnWheel(slider, 5);
        QCOMPARE(committed.size(), 0);
        QVERIFY(committed.wait());
        QCOMPARE(committed.takeFirst(), QVariantList{slider->value()});

        turnWheel(slider, 5);
        // Leaving the slider must not lose a wheel change that is still waiting, so the commit
        // comes at once instead of after the pause.
        form.other.setFocus();
        QCOMPARE(committed.takeFirst(), QVariantList{slider->value()});

        const int beforeClick = slider->value();
        QTest::mouseClick(slider, Qt::LeftButton, {}, {5, 15});
        QVERIFY(slider->value() < beforeClick);
        QCOMPARE(committed.takeFirst(), QVariantList{slider->value()});

        slider->setValue(0);
        QTest::mousePress(slider, Qt::LeftButton, {}, {5, 15});
        // A move event names no button that caused it, but lists the left one as held, which makes
        // it a drag. The edit follows while dragging, and the commit waits for the release.
        QMouseEvent drag(QEvent::MouseMove, {100, 15}, Qt::NoButton, Qt::LeftButton, {});
        QApplication::sendEvent(slider, &drag);
        QCOMPARE(committed.size(), 0);
        QCOMPARE(edit->text(), QString::number(slider->value()));
        QTest::mouseRelease(slider, Qt::LeftButton, {}, {100, 15});
        QVERIFY(slider->value() > 10);
        QCOMPARE(committed.takeFirst(), QVariantList{slider->value()});

        edit->setFocus();
        edit->selectAll();
        type(edit, "77");
        form.other.setFocus();
        QCOMPARE(slider->value(), 77);
        QCOMPARE(committed.takeFirst(), QVariantList{77});

        edit->setFocus();
        // An emptied edit bound to a slider takes the slider's value back, here 77, without a
        // commit. An edit without a slider stays empty, as limitsWhatIsTyped shows.
        edit->clear();
        QTest::keyClick(edit, Qt::Key_Return);
        QCOMPARE(edit->text(), QString("77"));
        QCOMPARE(committed.size(), 0);
    }

    void sliderKeepsNumberOutsideItsRange()
    {
        Form form;
        auto* slider = form.add<JTSliderWithEdit>();
        auto* edit = form.add<LineEditByLimit>();
        slider->setBoundEdit(edit);
        slider->setRange(1, 38);
        // number() keeps 50 although the range ends at 38. Visiting either widget, or pressing
        // Return without a change, must neither correct nor commit it.
        slider->setNumber(50);
        QSignalSpy committed(slider, &JTSliderWithEdit::committed);

        // The casts give both elements one type, without which the loop couldn't deduce its list.
        for (QWidget* each : {static_cast<QWidget*>(edit), static_cast<QWidget*>(slider)}) {
            each->setFocus();
            form.other.setFocus();
        }
        QTest::keyClick(edit, Qt::Key_Return);
        QCOMPARE(edit->text(), QString("50"));
        QCOMPARE(slider->number(), 50);
        QCOMPARE(committed.size(), 0);

        edit->selectAll();
        // The 3 replaces the selected 50. The 9 would make 39, above 38, and is refused, so Return
        // leaves 3.
        type(edit, "39");
        QTest::keyClick(edit, Qt::Key_Return);
        QCOMPARE(edit->text(), QString("3"));
        slider->setNumber(50);
        edit->end(false);
        // A key typed behind the 50 is enough to end the special treatment: Return now brings the
        // number to 38 and commits it. The untouched 50 passed the same Return above.
        type(edit, "1");
        QTest::keyClick(edit, Qt::Key_Return);
        QCOMPARE(edit->text(), QString("38"));
        QCOMPARE(slider->number(), 38);
        QCOMPARE(committed.last(), QVariantList{38});
    }

    void slidersTakeAnyRange()
    {
        // All 49 pairs are tried. From INT_MIN to INT_MAX the span doesn't fit in an int, so
        // painting and the conversion from mouse position to value must not calculate it in one.
        // Some pairs have max below min, which is why the result is compared with the slider's own
        // bounds.
        const auto extremes = {INT_MIN, INT_MIN + 1, -1, 0, 1, INT_MAX - 1, INT_MAX};
        for (const int min : extremes) {
            for (const int max : extremes) {
                JTSliderWithEdit slider;
                slider.setRange(min, max);
                slider.setValue(max);
                // Paints the slider without showing it, so that the drawing code runs with these
                // bounds too.
                slider.grab();
                QTest::mouseClick(&slider, Qt::LeftButton);
                QVERIFY(slider.value() >= slider.minimum() && slider.value() <= slider.maximum());
            }
        }
    }

    void wheelScrollsPastFields()
    {
        QScrollArea page;
        auto* content = new QWidget;
        auto* column = new QVBoxLayout(content);
        auto* list = new QComboBox;
        auto* number = new QSpinBox;
        auto* slider = new JTSliderWithEdit;
        list->addItems({"a", "b", "c"});
        for (QWidget* field : std::initializer_list<QWidget*>{list, number, slider})
            column->addWidget(field);
        // Makes the content far taller than the page, or there would be nothing to scroll.
        column->addSpacing(2000);
        page.setWidget(content);
        new FormInput(&page);
        page.show();
        QVERIFY(QTest::qWaitForWindowActive(&page));
        // No field may have focus here: the wheel over an unfocused field scrolls the page and
        // leaves both the field's value and the focus alone.
        page.setFocus();

        for (QWidget* field : std::initializer_list<QWidget*>{list, number, slider}) {
            const int before = page.verticalScrollBar()->value();
            turnWheel(field, -1);
            QVERIFY(page.verticalScrollBar()->value() > before);
        }
        // All three start at 0 and can't go below it here, so a sum of 0 means that none has
        // changed.
        QCOMPARE(list->currentIndex() + number->value() + slider->value(), 0);

        page.verticalScrollBar()->setValue(1000);
        // Focus that arrives by Tab scrolls its field into view; the list is at the top, so the
        // bar returns to 0. With focus, the wheel belongs to the list, and one notch down selects
        // index 1.
        list->setFocus(Qt::TabFocusReason);
        QCOMPARE(page.verticalScrollBar()->value(), 0);
        turnWheel(list, -1);
        QCOMPARE(list->currentIndex(), 1);
    }

    void clickSelectsPartOfTime()
    {
        Form form;
        // FormInput comes before the field here and after the fields in wheelScrollsPastFields, so
        // it has to serve both present and later children.
        new FormInput(&form);
        auto* time = form.add<QTimeEdit>();
        time->setDisplayFormat("HH:mm:ss");
        time->setTime({12, 30, 45});
        auto* line = time->findChild<QLineEdit*>();
        // The click goes to the inner line edit, eight pixels from its left edge and so in the
        // hour. It must select that part, for 14 to replace the 12 and leave minutes and seconds
        // alone.
        QTest::mouseClick(line, Qt::LeftButton, {}, {8, line->height() / 2});
        type(time, "14");
        QCOMPARE(time->time(), QTime(14, 30, 45));
    }

    void returnInAFieldPressesNoButton()
    {
        QDialog client;
        auto* column = new QVBoxLayout(&client);
        auto* form = new QWidget;
        column->addWidget(form);
        auto* fields = new QVBoxLayout(form);
        // Declared after client, so they are destroyed before it and leave its list of children in
        // time.
        QLineEdit edits[2];
        QPushButton save;
        QPushButton close;
        fields->addWidget(&edits[0]);
        fields->addWidget(&save);
        column->addWidget(&edits[1]);
        column->addWidget(&close);
        // Covers only the inner form with edits[0] and save. A QDialog otherwise passes Return in
        // a field on to a default button, as edits[1] and close still show.
        new FormInput(form);
        client.show();
        QVERIFY(QTest::qWaitForWindowActive(&client));
        const QSignalSpy saved(&save, &QPushButton::clicked);
        const QSignalSpy closed(&close, &QPushButton::clicked);
        QTest::keyClick(&edits[0], Qt::Key_Return);
        QTest::keyClick(&edits[0], Qt::Key_Enter);
        QCOMPARE(closed.size(), 0);
        // The client's own fields go on pressing its button.
        QTest::keyClick(&edits[1], Qt::Key_Return);
        QCOMPARE(closed.size(), 1);
        // Checked last, so it also covers the Return in the client's own field: that must press
        // close, although save comes earlier in the dialog.
        QCOMPARE(saved.size(), 0);
    }

    void typesTimesAsShown_data()
    {
        QTest::addColumn<QString>("format");
        QTest::addColumn<int>("selected");
        QTest::addColumn<QString>("keys");
        QTest::addColumn<QDateTime>("expected");
        // Makes three rows of each case, one for each state of the selection, since the same keys
        // must give the same result from all of them. The state is stored as an int because the
        // enum is not registered as a metatype.
        const auto add = [](const char* name, const char* format, const char* keys, const QDateTime& expected) {
            QTest::addRow("%s", name) << format << int(Part) << keys << expected; // as after a click
            QTest::addRow("%s, all selected", name) << format << int(All) << keys << expected;
            QTest::addRow("%s, after the Home key", name) << format << int(Nothing) << keys << expected;
        };
        const QDate date(2024, 2, 13);
        // The date and time the field holds before typing. Parts that are not typed or not shown
        // must keep these values: "18" alone gives 18:59:59, and "8:30 PM" gives 20:30:59.
        const QDate kept(2026, 12, 31);
        const QTime rest(23, 59, 59);
        add("time", "HH:mm:ss", "18:00:00", {kept, {18, 0, 0}});
        add("time without separators", "HH:mm:ss", "180000", {kept, {18, 0, 0}});
        add("short numbers", "HH:mm:ss", "7:8:9", {kept, {7, 8, 9}});
        add("only the hour", "HH:mm:ss", "18", {kept, {18, 59, 59}});
        add("hour without zero", "H:mm:ss", "8:05:06", {kept, {8, 5, 6}});
        add("afternoon", "h:mm AP", "8:30 PM", {kept, {20, 30, 59}});
        add("morning", "h:mm AP", "11:30 am", {kept, {11, 30, 59}});
        add("date and time", "yyyy-MM-dd HH:mm:ss", "2024-02-13 21:02:03", {date, {21, 2, 3}});
        add("German", "dd.MM.yyyy", "13.02.2024", {date, rest});
        // The month is typed first, while the day is still 31. On the way the field passes 31
        // February, which doesn't exist, and must still arrive at the 13th.
        add("short American", "M/d/yyyy", "2/13/2024", {date, rest});
        add("wide separators", "d. M. yyyy", "13. 2. 2024", {date, rest});
    }
    void typesTimesAsShown()
    {
        QFETCH(QString, format);
        QFETCH(int, selected);
        QFETCH(QString, keys);
        Form form;
        new FormInput(&form);
        auto* edit = form.add<QDateTimeEdit>();
        edit->setDisplayFormat(format);
        edit->setDateTime({{2026, 12, 31}, {23, 59, 59}});
        // Selects the first part shown, whichever the format begins with. The other two states are
        // made from this one: all of the text, or none of it with the cursor at the start.
        edit->setSelectedSection(edit->sectionAt(0));
        if (selected == All)
            edit->selectAll();
        else if (selected == Nothing)
            QTest::keyClick(edit, Qt::Key_Home);
        type(edit, keys);
        QTEST(edit->dateTime(), "expected");
    }

    void limitsChannels()
    {
        channelsPanel panel;
        panel.setShowChannels(8);
        panel.setMaxBtnCheckNum(2);
        panel.setBtnCheck(7, true);
        // Beyond the eight channels shown, so it must not count towards the limit of two: with 7
        // checked, there is still room for 0. Index 64 has no button and reads as unchecked.
        panel.setBtnCheck(40, true);
        panel.setBtnCheck(64, true);
        QSignalSpy clicked(&panel, &channelsPanel::btnClicked);

        const auto click = [&](int index) {
            panel.clickBtn(index);
            return panel.getBtnCheck(index);
        };
        QVERIFY(click(0));
        QCOMPARE(clicked.size(), 1);
        // 7 and 0 fill the limit, so a click on 1 has no effect. Once 0 is unchecked, the same
        // click succeeds.
        QVERIFY2(!click(1), "a third one");
        QVERIFY(!click(0));
        QVERIFY(click(1));

        // Hiding a button changes neither its check nor its enabled state.
        panel.setBtnVisible(1, false);
        QVERIFY(!panel.isBtnVisible(1) && panel.getBtnCheck(1) && panel.getBtnEnable(1));
        QVERIFY(!panel.isBtnVisible(8) && !panel.getBtnCheck(64) && !panel.getBtnCheck(-1));
    }

    void walksChannelsByArrows()
    {
        Form form;
        auto* panel = form.add<channelsPanel>();
        panel->setShowChannels(20);
        form.resize(600, 100);
        // Lets the new width reach the panel first, as the number of buttons in a row depends on
        // it.
        QCoreApplication::processEvents();
        panel->setBtnEnable(2, false);
        panel->setFocus();
        QTest::keyClick(panel, Qt::Key_Right);
        QTest::keyClick(panel, Qt::Key_Right);
        // Right goes from 0 to 1 and then skips the disabled 2. At this width a row holds 16, so
        // Down leads from 3 to 19.
        QCOMPARE(panel->currentBtn(), 3);
        QTest::keyClick(panel, Qt::Key_Down);
        QCOMPARE(panel->currentBtn(), 19);
        QTest::keyClick(panel, Qt::Key_Space);
        QVERIFY(panel->getBtnCheck(19));
        QTest::keyClick(panel, Qt::Key_Up);
        // The panel is a single Tab stop: arrows move inside it, and Tab leaves it from whichever
        // button is current.
        QTest::keyClick(panel, Qt::Key_Tab);
        QCOMPARE(QApplication::focusWidget(), &form.other);
    }

    void clicksChannels()
    {
        Form form;
        auto* panel = form.add<channelsPanel>();
        panel->setShowChannels(20);
        panel->setBtnVisible(3, false);
        panel->setBtnEnable(5, false);
        form.resize(600, 100);
        QCoreApplication::processEvents();
        // Asks for the position at each click, since it depends on the width and on which buttons
        // are visible.
        const auto centre = [&](int index) { return panel->btnRect(index).center(); };
        for (const int index : {4, 5, 19})
            QTest::mouseClick(panel, Qt::LeftButton, {}, centre(index));
        QTest::mousePress(panel, Qt::LeftButton, {}, centre(7));
        // A click counts only if press and release meet the same button, so neither 7 nor 8
        // changes.
        QTest::mouseRelease(panel, Qt::LeftButton, {}, centre(8)); // thought better of it
        for (int i = 0; i < 20; ++i)
            QCOMPARE(panel->getBtnCheck(i), i == 4 || i == 19);
    }

    void readsChannelsOut()
    {
        Form form;
        auto* panel = form.add<channelsPanel>();
        panel->setShowChannels(16);
        panel->setBtnEnable(2, false);
        QAccessibleInterface* group = QAccessible::queryAccessibleInterface(panel);
        QCOMPARE(group->childCount(), 16);
        // Children are counted from 0 but named from 1, so child 1 reads "2". The comparisons
        // below are of pointers: the panel has to return the same interface for the same button
        // each time.
        QAccessibleInterface* second = group->child(1);
        QCOMPARE(second->text(QAccessible::Name), QString("2"));
        QCOMPARE(group->indexOfChild(second), 1);
        // Both rect() and childAt() use screen coordinates, so the centre can be handed over as it
        // is.
        QCOMPARE(group->childAt(second->rect().center().x(), second->rect().center().y()), second);
        second->actionInterface()->doAction(QAccessibleActionInterface::toggleAction());
        QVERIFY(panel->getBtnCheck(1) && second->state().checked);
        QVERIFY(group->child(2)->state().disabled);
        panel->setFocus();
        QTest::keyClick(panel, Qt::Key_Right);
        QCOMPARE(group->focusChild(), second);
    }

    void wrapsChannels()
    {
        channelsPanel panel;
        panel.setShowChannels(20);
        panel.show();
        const int oneRow = panel.btnRect(0).height();
        const int narrow = panel.minimumSizeHint().width();
        panel.resize(narrow, panel.heightForWidth(narrow));
        // At its smallest width the panel holds eight buttons in a row, so 20 need three rows of
        // 8, 8 and 4. Button 8 starts the second row, and Right and Down lead from 0 over 1 to 9.
        QVERIFY(panel.height() >= 3 * oneRow);
        QCOMPARE(panel.btnRect(8).x(), 0);
        QVERIFY(panel.rect().contains(panel.btnRect(7)) && panel.rect().contains(panel.btnRect(19)));
        QTest::keyClick(&panel, Qt::Key_Right);
        QTest::keyClick(&panel, Qt::Key_Down);
        QCOMPARE(panel.currentBtn(), 9);
    }

    void tellsTheIndexBefore()
    {
        JTComboBox box;
        box.addItems({"a", "b", "c"});
        // Created after addItems(), which has already selected index 0 in the empty box. The
        // signal carries the old index first: 0 to 2, then 2 to 1.
        QSignalSpy changes(&box, &JTComboBox::currentIndexChangedIncludeOldIndex);
        box.setCurrentIndex(2);
        box.setCurrentIndex(1);
        QCOMPARE(changes.value(0), (QVariantList{0, 2}));
        QCOMPARE(changes.value(1), (QVariantList{2, 1}));
    }

    void checksRowsByTheHeader()
    {
        TableWidget table;
        table.setColumnCount(2);
        table.setRowCount(3);
        for (int row = 0; row < 3; ++row) {
            table.setItem(row, 0, new QTableWidgetItem);
            table.item(row, 0)->setCheckState(Qt::Unchecked);
        }
        auto* header = static_cast<DARED::TableHeaderView*>(table.horizontalHeader());
        const auto click = [&](int column) {
            const int x = header->sectionViewportPosition(column) + 20;
            QTest::mouseClick(header->viewport(), Qt::LeftButton, {}, {x, 5});
            // Reads column 0 whichever column was clicked. Column 1 has no checkbox yet, so a
            // click there must leave the state of column 0 as it is.
            return header->checkState(0);
        };
        QCOMPARE(click(0), Qt::Checked);
        QCOMPARE(click(1), Qt::Checked);
        table.item(1, 0)->setCheckState(Qt::Unchecked);
        QCOMPARE(header->checkState(0), Qt::PartiallyChecked);
        // From a partial state a click checks all rows first; only the next click unchecks them.
        QCOMPARE(click(0), Qt::Checked);
        QCOMPARE(click(0), Qt::Unchecked);

        table.setShowHeaderCheckbox(1, true);
        // The table is never shown and can't get real focus, so the event is sent by hand. Space
        // then toggles the box of column 0, and after Right that of column 1, whose number the
        // signal carries.
        QFocusEvent byTab(QEvent::FocusIn, Qt::TabFocusReason);
        QApplication::sendEvent(header, &byTab);
        QSignalSpy clicked(&table, &TableWidget::headerViewCheckboxChangetSignal);
        type(header, " ");
        QCOMPARE(header->checkState(0), Qt::Checked);
        QTest::keyClick(header, Qt::Key_Right);
        type(header, " ");
        QCOMPARE(clicked.last().first().toInt(), 1);
    }

    void onlyYesConfirms()
    {
        const auto ask = [](QWidget* parent, const std::function<void(QDialog*)>& act) {
            // Question() blocks, so the timer fires inside the dialog's own event loop. act has to
            // end the dialog, or the call never returns; until then the references captured here
            // stay valid.
            QTimer::singleShot(0, parent, [&] { act(qobject_cast<QDialog*>(QApplication::activeModalWidget())); });
            return DARED::MessageBox::Question(parent, "Message", "Delete <b>?");
        };
        auto page = std::make_unique<QWidget>();
        const auto choose = [&](const QString& text) {
            return ask(page.get(), [&](QDialog* box) {
                for (QPushButton* button : box->findChildren<QPushButton*>()) {
                    if (button->text() == text)
                        return button->click();
                }
            });
        };
        QVERIFY(choose("K6432_Yes"));
        QVERIFY(!choose("K8318_No"));
        QVERIFY(!ask(page.get(), [](QDialog* box) { box->reject(); }));
        // Neither Escape nor Return may confirm, so a key pressed in haste deletes nothing.
        for (const auto key : {Qt::Key_Escape, Qt::Key_Return})
            QVERIFY(!ask(page.get(), [key](QDialog* box) { QTest::keyClick(box, key); }));
        // Destroys the parent while the question is open, which must count as a no. It comes last
        // because the page is gone afterwards, and it is why the page is held by a pointer.
        QVERIFY(!ask(page.get(), [&](QDialog*) { page.reset(); }));
    }

    void questionsNameTheirSubject()
    {
        QStringList asked;
        // The responder answers in place of a dialog, so nothing blocks and the text can be read
        // from the request. It has to be removed again, because it refers to a local list and
        // would also answer later tests.
        setBoxResponder([&](const BoxRequest& request) {
            asked << request.text;
            return QMessageBox::Yes;
        });
        QVERIFY(DARED::MessageBox::Question(nullptr, "User", "Delete?", "{guest}"));
        // A very long subject is shortened: 1000 characters must give a text of fewer than 100,
        // question included.
        DARED::MessageBox::Question(nullptr, "User", "Delete?", QString(1000, 'x'));
        setBoxResponder(nullptr);
        QCOMPARE(asked.first(), QString("{guest}\nDelete?"));
        QVERIFY(asked.last().size() < 100);
    }

    void choosesFiles()
    {
        const QTemporaryDir folder;
        QTimer::singleShot(0, [] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            QTest::keyClick(dialog->findChild<QLineEdit*>(), Qt::Key_Return);
        });
        const QString proposed = folder.filePath("device.log");
        QCOMPARE(chooseSaveFile(nullptr, "Save as", proposed, "Log File(*.log)"), proposed);
        QTimer::singleShot(0, [] {
            auto* dialog = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
            // Stands for the user choosing the second filter. The name has no extension, so it
            // comes from the chosen filter, .xlsx, and not from the first one in the list.
            Q_EMIT dialog->filterSelected("xlsx files (*.xlsx)");
            QTest::keyClick(dialog->findChild<QLineEdit*>(), Qt::Key_Return);
        });
        const QString bare = folder.filePath("plates");
        QCOMPARE(chooseSaveFile(nullptr, "Save as", bare, "xls files (*.xls);;xlsx files (*.xlsx)"), bare + ".xlsx");
        // Cancelling gives an empty string.
        QTimer::singleShot(0, [] { qobject_cast<QDialog*>(QApplication::activeModalWidget())->reject(); });
        QCOMPARE(chooseOpenFile(nullptr, "Open", folder.path()), QString());
    }

    void tabComesBackToTheFirstField()
    {
        DARED::FrameLessDialog dialog;
        auto* row = new QVBoxLayout(dialog.GetMainWidget());
        auto* name = new QLineEdit;
        row->addWidget(name);
        dialog.SetDefaultButton(3);
        dialog.show();
        QVERIFY(QTest::qWaitForWindowActive(&dialog));
        // Focus begins on the field, passes two other stops and is back on the field after the
        // third Tab.
        for (int stop = 0; stop < 3; ++stop) {
            QCOMPARE(dialog.focusWidget() == name, stop == 0);
            QTest::keyClick(dialog.focusWidget(), Qt::Key_Tab);
        }
        QCOMPARE(dialog.focusWidget(), name);
    }

    void endsFramedDialogs()
    {
        struct Dialog : DARED::FrameLessDialog {
            // Counts the ways out that pass through here. done(0) ends exec() with 0.
            void OnCancel() override
            {
                ++cancelled;
                done(0);
            }
            int cancelled = 0;
        };
        Dialog dialog;
        auto* form = new LineEditByLimit;
        dialog.SetMainWidget(form);
        dialog.SetDefaultButton(3);
        const auto run = [&](Qt::Key key) {
            // The key goes to the inner field, not to the dialog, so this also shows that the
            // field passes Return and Escape on.
            QTimer::singleShot(0, &dialog, [&, key] { QTest::keyClick(form, key); });
            return dialog.exec(1);
        };
        QCOMPARE(run(Qt::Key_Return), 1);
        QCOMPARE(run(Qt::Key_Escape), 0);
        QCOMPARE(dialog.cancelled, 1);

        // Nothing but the page ends it now.
        dialog.setCloseBtnVisible(false);
        QTimer::singleShot(0, &dialog, [&] {
            QTest::keyClick(form, Qt::Key_Escape);
            QVERIFY(dialog.isVisible());
            // Ends the dialog from code. exec() gives 0 as after Escape, but OnCancel() is not
            // called, so the count stays at 1.
            dialog.reject();
        });
        QCOMPARE(dialog.exec(1), 0);
        QCOMPARE(dialog.cancelled, 1);
    }

    void keepsTheTextsOfFrameButtons()
    {
        DARED::FrameLessDialog dialog;
        dialog.SetDefaultButton(1);
        // Sent by hand to make the dialog renew its texts, after which the button must still have
        // its own.
        QEvent change(QEvent::LanguageChange);
        QCoreApplication::sendEvent(&dialog, &change);
        QCOMPARE(dialog.findChild<QPushButton*>()->text(), QString("K0420_Confirm"));
    }

    void runsJobsBesideTheWindow()
    {
        QWidget page;
        page.show();
        QThread* worker = nullptr;
        auto* busy = DARED::BusyLoading::animate(&page, &page, [&] {
            // Written in the job's thread and read only after returned has arrived, when the job
            // is done.
            worker = QThread::currentThread();
            return 7;
        });
        QSignalSpy returned(busy, &DARED::BusyLoading::returned);
        QVERIFY(returned.wait());
        QCOMPARE(returned.first(), QVariantList{7});
        QVERIFY(worker != QThread::currentThread());
        // The animation removes itself from the page, but perhaps only in a later turn of the
        // event loop, so this check is repeated.
        QTRY_VERIFY(page.findChildren<DARED::BusyLoading*>().isEmpty());
    }

    void survivesWhatGoesDuringAJob_data()
    {
        QTest::addColumn<QString>("gone");
        for (const char* gone : {"page", "receiver", "busy"})
            QTest::newRow(gone) << gone;
    }
    void survivesWhatGoesDuringAJob()
    {
        QFETCH(QString, gone);
        QSemaphore start;
        auto page = std::make_unique<QWidget>();
        auto receiver = std::make_unique<QObject>();
        QPointer<DARED::BusyLoading> busy = DARED::BusyLoading::animate(page.get(), receiver.get(), [&start] {
            // Holds the job until the object is gone, so that the loss always falls within the
            // job.
            start.acquire();
            return 1;
        });
        int results = 0;
        connect(busy, &DARED::BusyLoading::returned, this, [&] { ++results; });
        if (gone == "page")
            page.reset();
        else if (gone == "receiver")
            receiver.reset();
        else
            delete busy;
        // Whichever of the three goes, the animation must go too; the QPointer then becomes null.
        QTRY_VERIFY(!busy);
        start.release();
        // The job refers to start, a local variable, so it has to finish before this function
        // returns. Processing events afterwards gives a late result its chance to arrive, and none
        // may.
        QVERIFY(workers().waitForDone(5000));
        QCoreApplication::processEvents();
        QCOMPARE(results, 0);
    }
};

// Creates the QApplication that widgets need and runs the tests. The moc file is included below
// because the class with Q_OBJECT is declared in a source file, not in a header.
QTEST_MAIN(TestKit)
#include "test_kit.moc"
