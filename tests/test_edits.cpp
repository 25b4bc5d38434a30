// How a user's edits get from widgets into records.

#include "page/bindings.h"
#include "platform/kit/edits.h"

#include <QCheckBox>
#include <QComboBox>
#include <QtTest>

namespace {

struct Area {
    QString name;
    int level = 0;
};

struct Plan {
    bool enable = false;
    std::vector<Area> areas;
};

// Two sets of bindings stand over one record: fields writes the plan itself and areaFields the one
// area on show. areaFields is built from fields, so it has to be declared after it.
struct Form {
    QCheckBox enable;
    QLineEdit name;
    QComboBox level;
    Bindings<Plan> fields;
    PartBindings<Plan, Area> areaFields{fields};

    Form()
    {
        level.addItem("low", 1);
        level.addItem("high", 2);
        fields.bind(&enable, &Plan::enable);
        areaFields.bind(&name, &Area::name);
        areaFields.bind(&level, &Area::level);
    }

    // The area is found by index in whatever plan is passed in, not by a pointer into the draft.
    // So an edit made while the draft was shown can be stored into a copy of it. The result is
    // false when the plan has no such area.
    bool showArea(Plan& draft, int index)
    {
        return areaFields.showPart(draft, [index](Plan& plan) { return elementAt(plan.areas, index); });
    }
};

}

class TestEdits : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void eachPartKeepsItsEdits()
    {
        Plan draft{true, {{"door", 7}, {"yard", 2}}};
        Form form;
        form.fields.show(draft);
        QVERIFY(form.showArea(draft, 0));
        form.name.setText("gate");
        QVERIFY(form.showArea(draft, 1));
        QCOMPARE(form.name.text(), QString("yard"));
        form.level.setCurrentIndex(0);
        // Two areas have indexes 0 and 1, so nothing is shown for 2. The text set next belongs to
        // no area and must not turn up in "yard", the last one shown.
        QVERIFY(!form.showArea(draft, 2));
        form.name.setText("nowhere");

        Plan saved = draft;
        form.fields.store(saved);
        QCOMPARE(saved.areas[0].name, QString("gate"));
        QCOMPARE(saved.areas[0].level, 7); // not on the list, so as it was read
        QCOMPARE(saved.areas[1].name, QString("yard"));
        QCOMPARE(saved.areas[1].level, 1);
    }

    void aPartNeverGetsIntoTheNextRecord()
    {
        Plan first{true, {{"door", 1}}};
        Plan second{true, {{"hall", 1}}};
        Form form;
        form.fields.show(first);
        form.showArea(first, 0);
        form.name.setText("edited");
        form.fields.show(second);
        form.showArea(second, 0);
        form.fields.store(second);
        QCOMPARE(second.areas[0].name, QString("hall"));
    }

    void anEditTakenBackLeavesMoreThanTheFormShows()
    {
        QCheckBox high;
        Bindings<Area> fields;
        // The box shows less than the level holds: 7 and 2 both check it. Writing back a checked
        // box would give 2, so 7 survives only if the box counts as unedited once it is checked
        // again.
        fields.bindValue(&high, [](const Area& area) { return area.level > 1; },
                         [](Area& area, const QVariant& on) { area.level = on.toBool() ? 2 : 1; });
        fields.show({"door", 7});
        Area saved;
        for (const bool on : {false, true}) { // the first save was refused
            high.setChecked(on);
            saved = {"door", 7};
            fields.store(saved);
        }
        QCOMPARE(saved.level, 7);
    }

    void aNumberBroughtIntoItsRangeIsAnEdit()
    {
        LineEditByLimit number;
        number.setRange(5, 60);
        number.setText("30");
        QStringList edits;
        onUserEdit(&number, [&] { edits << number.text(); });
        // From 30, "1" is raised to 5 and reported, "12" is in range, and "2" becomes 5 again,
        // which is new after 12. Six presses of Return give three edits.
        for (const char* typed : {"1", "12", "2"}) {
            number.selectAll();
            QTest::keyClicks(&number, typed);
            QTest::keyClick(&number, Qt::Key_Return);
            QTest::keyClick(&number, Qt::Key_Return); // says nothing new
        }
        QCOMPARE(edits, QStringList({"5", "12", "5"}));
    }

    void stepsInARowAreOneEdit()
    {
        QComboBox box;
        for (int i = 0; i < 5; ++i)
            box.addItem(QString::number(i), i);
        int edits = 0;
        onUserEdit(&box, [&] { ++edits; });
        box.show();
        box.setCurrentIndex(4);
        QCOMPARE(edits, 0);
        for (int i = 0; i < 3; ++i)
            QTest::keyClick(&box, Qt::Key_Up);
        // Nothing is reported straight after the keys. The report comes once the steps have
        // paused, so the check after this one polls for it. Three steps up from 4 end at 1.
        QCOMPARE(edits, 0);
        QTRY_COMPARE(edits, 1);
        QCOMPARE(box.currentIndex(), 1);

        // What the page shows before the steps have ended takes them back.
        QTest::keyClick(&box, Qt::Key_Up);
        box.setCurrentIndex(3);
        // Waits long enough for a pending report to arrive, so that an unchanged count means the
        // step was dropped.
        QTest::qWait(400);
        QCOMPARE(edits, 1);
    }
};

QTEST_MAIN(TestEdits)
#include "test_edits.moc"
