// The panel's one promise: after "saved", the page opened anew shows what it showed before, and nothing else on the
// device has changed than what was edited. Random edits with real input, the same in each run. For more of them:
//     PAGES='recorder 150$' VISITS=50 build/test/tests/test_promise
// and FIRST=17 VISITS=1 for a single one.

#include "page/settingspage.h"
#include "tests/support.h"

#include <QAbstractSpinBox>
#include <QCheckBox>
#include <QComboBox>
#include <QPushButton>
#include <QRadioButton>
#include <QSlider>

#include <random>

namespace {

constexpr int MaintenancePage = 147;
constexpr int ClearPtzPage = 28;

class Chance {
public:
    explicit Chance(unsigned seed)
        : random_(seed)
    {
    }
    int below(int count) { return int(random_() % unsigned(count)); }

private:
    std::mt19937 random_;
};

// The fields that the user can reach, in the order of their making.
QWidgetList fieldsOf(const QWidget* page)
{
    QWidgetList fields;
    for (QWidget* widget : page->findChildren<QWidget*>()) {
        const bool edits = qobject_cast<QCheckBox*>(widget) || qobject_cast<QRadioButton*>(widget)
            || qobject_cast<QComboBox*>(widget) || qobject_cast<QSlider*>(widget)
            || qobject_cast<QAbstractSpinBox*>(widget)
            || (qobject_cast<QLineEdit*>(widget) && !qobject_cast<QAbstractSpinBox*>(widget->parentWidget()));
        if (edits && !widget->objectName().isEmpty() && !widget->objectName().startsWith("qt_"))
            fields << widget;
    }
    return fields;
}

bool isReachable(const QWidget* widget)
{
    const auto* edit = qobject_cast<const QLineEdit*>(widget);
    const auto* button = qobject_cast<const QAbstractButton*>(widget);
    // What ticks or clears many can't be taken back by another click.
    const bool isForMany = button && button->text() == "K6338_ALL";
    return widget->isVisible() && widget->isEnabled() && !isForMany && !(edit && edit->isReadOnly());
}

// The button of its group that the user would click to take the choice of another one back.
int chosenBefore(const QWidgetList& fields, int chosen)
{
    const auto* radio = qobject_cast<const QRadioButton*>(fields[chosen]);
    for (int i = 0; radio && i < fields.size(); ++i) {
        const auto* other = qobject_cast<const QRadioButton*>(fields[i]);
        const bool together = other && other->group() == radio->group() && (radio->group() || other->parent() == radio->parent());
        if (together && other->isChecked())
            return i;
    }
    return chosen;
}

QString stateOf(const QWidget* widget)
{
    const auto* spin = qobject_cast<const QAbstractSpinBox*>(widget);
    const auto* box = qobject_cast<const QComboBox*>(widget);
    return spin ? spin->text() : box ? QString::number(box->currentIndex()) : widgetValue(widget).toString();
}

void type(QWidget* widget, const QString& text)
{
    QTest::mouseClick(widget, Qt::LeftButton);
    QTest::keyClick(widget, Qt::Key_A, Qt::ControlModifier);
    QTest::keyClick(widget, Qt::Key_Delete);
    QTest::keyClicks(widget, text);
    QTest::keyClick(widget, Qt::Key_Tab);
}

// By hand, as far as the field lets one. `state` is what stateOf() gave.
void putBack(QWidget* widget, const QString& state)
{
    if (auto* button = qobject_cast<QAbstractButton*>(widget)) {
        if (button->isChecked() != (state == "true"))
            button->click();
    } else if (auto* box = qobject_cast<QComboBox*>(widget)) {
        for (int steps = box->count(); steps > 0 && stateOf(box) != state; --steps)
            QTest::keyClick(box, box->currentIndex() < state.toInt() ? Qt::Key_Down : Qt::Key_Up);
    } else if (auto* slider = qobject_cast<QSlider*>(widget)) {
        for (int steps = 1000; steps > 0 && stateOf(slider) != state; --steps)
            QTest::keyClick(slider, slider->value() < state.toInt() ? Qt::Key_Right : Qt::Key_Left);
    } else if (stateOf(widget) != state) {
        type(widget, state);
    }
}

void edit(QWidget* widget, Chance& chance)
{
    static const QStringList texts = {"1", "3", "12", "60", "5000", "192.168.1.77", "name", ""};
    if (auto* button = qobject_cast<QAbstractButton*>(widget))
        button->click();
    else if (auto* box = qobject_cast<QComboBox*>(widget))
        QTest::keyClick(box, box->currentIndex() + 1 < box->count() ? Qt::Key_Down : Qt::Key_Up);
    else if (auto* slider = qobject_cast<QSlider*>(widget))
        QTest::keyClick(slider, slider->value() < slider->maximum() ? Qt::Key_Right : Qt::Key_Left);
    else if (qobject_cast<QAbstractSpinBox*>(widget))
        QTest::keyClick(widget, Qt::Key_Up);
    else
        type(widget, texts[chance.below(texts.size())]);
}

}

class TestPromise : public QObject {
    Q_OBJECT

    static bool save(const OpenPage& open)
    {
        if (!open.page)
            return false;
        QTest::mouseClick(qobject_cast<SettingsPage*>(open.page)->saveButton(), Qt::LeftButton);
        open.settle();
        return !open.notesError() && !open.note().isEmpty();
    }

    struct Edit {
        int field; // among those of the page
        QString before;
    };

    static void visit(bool camera, int id, unsigned seed)
    {
        Chance chance(seed);
        const BoxAnswers boxes;
        const InsideDialogs closed;
        const auto device = recorderOrCamera(camera);
        const SimulatedDevice::Store before = device->contents();
        std::vector<Edit> edits;
        std::vector<QString> after; // the states of the fields edited
        QStringList shown;
        QString story = QString("visit %1: ").arg(seed);
        {
            const ReadPage open(device, id);
            QApplication::setActiveWindow(open.page);
            for (int step = chance.below(3) + 1; step > 0; --step) {
                const QWidgetList fields = fieldsOf(open.page);
                QList<int> reachable;
                for (int i = 0; i < fields.size(); ++i) {
                    if (isReachable(fields[i]))
                        reachable << i;
                }
                if (reachable.isEmpty())
                    return;
                const int chosen = reachable[chance.below(reachable.size())];
                QWidget* field = fields[chosen];
                const int old = chosenBefore(fields, chosen);
                edits.push_back({old, stateOf(fields[old])});
                edit(field, chance);
                open.settle();
                if (!open.page)
                    return;
                story += QString("%1 from %2 to %3; ").arg(field->objectName(), edits.back().before, stateOf(field));
            }
            if (!save(open)) {
                QVERIFY2(!open.page || changes(before, device->contents()).isEmpty(),
                         qPrintable(story + "refused, but written:\n" + changes(before, device->contents())));
                return;
            }
            for (const Edit& each : edits)
                after.push_back(stateOf(fieldsOf(open.page)[each.field]));
            shown = shownValues(open.page);
        }
        const ReadPage open(device, id);
        QApplication::setActiveWindow(open.page);
        // What was chosen to look at has to be chosen again.
        const auto putFieldBack = [&](int field, const QString& state) {
            QWidget* widget = fieldsOf(open.page)[field];
            if (isReachable(widget))
                putBack(widget, state);
            open.settle();
        };
        for (std::size_t i = 0; i < edits.size(); ++i) {
            if (qobject_cast<QComboBox*>(fieldsOf(open.page)[edits[i].field]))
                putFieldBack(edits[i].field, after[i]);
        }
        const QString lost = changes(shown, shownValues(open.page));
        QVERIFY2(lost.isEmpty(), qPrintable(story + "shown anew:\n" + lost));
        const SimulatedDevice::Store saved = device->contents();
        save(open);
        const QString more = changes(saved, device->contents());
        QVERIFY2(more.isEmpty(), qPrintable(story + "saved once more:\n" + more));

        // One by one, since another channel may be shown after the next.
        for (std::size_t i = edits.size(); i-- > 0;) {
            putFieldBack(edits[i].field, edits[i].before);
            if (stateOf(fieldsOf(open.page)[edits[i].field]) != edits[i].before || !save(open))
                return;
        }
        const QString rest = changes(before, device->contents());
        QVERIFY2(rest.isEmpty(), qPrintable(story + "taken back, but left:\n" + rest));
    }

private Q_SLOTS:
    void showsWhatIsStored_data() { eachPageAndDevice(); }
    void showsWhatIsStored()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        {
            const BoxAnswers boxes;
            const ReadPage open(recorderOrCamera(camera), id);
            const auto* settings = qobject_cast<SettingsPage*>(open.page);
            if (!settings || !settings->saveButton())
                QSKIP("saves nothing");
        }
        if (id == MaintenancePage || id == ClearPtzPage)
            QSKIP("its boxes say what to do, not what is set");
        const int first = qEnvironmentVariableIntValue("FIRST");
        const int visits = qEnvironmentVariableIsSet("VISITS") ? qEnvironmentVariableIntValue("VISITS") : 2;
        for (int seed = first; seed < first + visits && !QTest::currentTestFailed(); ++seed)
            visit(camera, id, unsigned(1000 * id + seed));
    }
};

QTEST_MAIN(TestPromise)
#include "test_promise.moc"
