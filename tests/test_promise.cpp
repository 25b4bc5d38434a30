// The panel's one promise: after "saved", the page opened anew shows what it showed before, and nothing else on the
// device has changed than what was edited; once that is taken back, the device is as before. Random edits with real
// input, the same in each run. For more of them:
//     PAGES='recorder 150$' VISITS=50 build/test/tests/test_promise
// and FIRST=17 VISITS=1 for a single one.

#include "page/settingspage.h"
#include "platform/kit/buttons.h"
#include "tests/support.h"

#include <QAbstractButton>
#include <QAbstractSpinBox>
#include <QComboBox>
#include <QSlider>

#include <random>

namespace {

constexpr int MaintenancePage = 147;
constexpr int ClearPtzPage = 28;

// Fields that are no settings of the device. They have to be chosen again when the page is opened anew.
const QRegularExpression isNoSetting(
    // whose settings are shown
    "^(cb|comboBox|ComboBox)?_?([Cc]hannels?|channel_2|Lan|Week|warnning|warnning_Left|areanum|streamtype|snapmode"
    "|diskpack|alarmin|alarmout|eventtype|LP|Type|StreamType|StreamType_2|Number|Direction|VideoOutput)$"
    "|^(comb_Index|checkBox_light\\d|m_btn(SmartRegulation|TriggerActions|ArmingTime)|[a-z]+day)$"
    "|^cb_(normal|detection|alarm)$" // draws periods of this kind
    "|^(hsPtzStepAdjust|lineEditStep)$" // how fast buttons turn the camera
    "|^rbtn_" // what to do with certificates
    "|^(lineEdit_Ip|IP)$"); // to be added to a list

// What goes along with an edit on the device, and not back with it.
const QRegularExpression goesAlong("^GetChannelsState" // whether the camera can be reached with its login
                                   "|^GetChannelSetting.*ip: \"\", then \"0.0.0.0\"" // no camera, in other words
                                   "|^GetEmailCfg.*editChannel" // what the last write was about
                                   "|^GetSmart(CrossLine|AreaIntrusion).*sensitivity" // of all areas, by a filter
                                   "|^GetDisplayCfg.*margin"); // as on the screen edited last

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
        const auto* button = qobject_cast<QAbstractButton*>(widget);
        const bool edits = (button && button->isCheckable()) || qobject_cast<QComboBox*>(widget)
            || qobject_cast<QSlider*>(widget) || qobject_cast<QAbstractSpinBox*>(widget)
            || qobject_cast<channelsPanel*>(widget)
            || (qobject_cast<QLineEdit*>(widget) && !qobject_cast<QAbstractSpinBox*>(widget->parentWidget()));
        if (edits && !widget->objectName().startsWith("qt_"))
            fields << widget;
    }
    return fields;
}

bool isReachable(const QWidget* widget)
{
    const auto* edit = qobject_cast<const QLineEdit*>(widget);
    return widget->isVisible() && widget->isEnabled() && !(edit && edit->isReadOnly());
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
    } else if (auto* panel = qobject_cast<channelsPanel*>(widget)) {
        for (int i = 0; i < panel->showChannels(); ++i) {
            if (panel->getBtnCheck(i) != testBit(state.toULongLong(), i))
                panel->clickBtn(i);
        }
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
    else if (auto* panel = qobject_cast<channelsPanel*>(widget))
        panel->clickBtn(chance.below(panel->showChannels()));
    else
        type(widget, texts[chance.below(texts.size())]);
}

// Where the user goes on.
void click(const OpenPage& open, QAbstractButton* button)
{
    QTest::mouseClick(button, Qt::LeftButton);
    open.settle();
}

// What an edit that was given up has left on the device.
QString leftOn(const std::shared_ptr<SimulatedDevice>& device, const SimulatedDevice::Store& before)
{
    QStringList lines = changes(before, device->contents()).split('\n');
    lines.erase(std::remove_if(lines.begin(), lines.end(),
                               [](const QString& line) { return goesAlong.match(line).hasMatch(); }),
                lines.end());
    return lines.join('\n');
}

// Nobody can choose again what is off.
QStringList shownSettings(const QWidget* page)
{
    QStringList shown = shownValues(page);
    shown.erase(std::remove_if(shown.begin(), shown.end(), [](const QString& line) {
        const QString name = line.section(" (disabled): ", 0, 0);
        return name != line && isNoSetting.match(name).hasMatch();
    }), shown.end());
    return shown;
}

QStringList statesOf(const QWidget* page)
{
    QStringList states;
    for (const QWidget* field : fieldsOf(page))
        states << stateOf(field);
    return states;
}

// Into each field for text or numbers, and out again.
void lookAtFields(const OpenPage& open)
{
    for (QWidget* field : fieldsOf(open.page)) {
        if (!isReachable(field) || !(qobject_cast<QLineEdit*>(field) || qobject_cast<QAbstractSpinBox*>(field)))
            continue;
        QTest::mouseClick(field, Qt::LeftButton);
        QTest::keyClick(field, Qt::Key_Tab);
    }
    open.settle();
}

// A page open before the user, and what was done there.
class Visit : public ReadPage {
public:
    Visit(const std::shared_ptr<SimulatedDevice>& device, int id)
        : ReadPage(device, id)
    {
        QApplication::setActiveWindow(page);
    }

    struct Edit {
        int field; // among those of the page
        QStringList before; // the states of all fields
        QStringList after;
    };

    bool save() const
    {
        if (!page)
            return false;
        click(*this, saveButton());
        return page && !notesError() && !note().isEmpty();
    }

    // Makes the page show this again by hand, where it lets one. The field comes first, since others may depend on it.
    bool putBack(int first, const QStringList& states) const
    {
        for (int pass = 0; pass < 3 && page && statesOf(page) != states; ++pass) {
            putFieldBack(first, states);
            for (int field = 0; field < states.size(); ++field)
                putFieldBack(field, states);
        }
        return page && statesOf(page) == states;
    }

    void putFieldBack(int field, const QStringList& states) const
    {
        const QWidgetList fields = fieldsOf(page);
        if (fields.size() != states.size() || !isReachable(fields[field]) || stateOf(fields[field]) == states[field])
            return;
        ::putBack(fields[field], states[field]);
        settle();
    }

    // False when the page has nothing to edit, or has ended.
    bool takeStep(Chance& chance)
    {
        const int kind = chance.below(8);
        if (kind == 0) {
            story += "look; ";
            lookAtFields(*this);
        } else if (kind == 1) {
            story += "refused save; ";
            device->fail(CallMatch::anyWrite(), -1, INT_MAX);
            save();
            device->clearScripts();
        } else {
            return editField(chance, kind == 2);
        }
        return page;
    }

    bool editField(Chance& chance, bool andBack)
    {
        const QWidgetList fields = fieldsOf(page);
        QList<int> reachable;
        for (int i = 0; i < fields.size(); ++i) {
            if (isReachable(fields[i]))
                reachable << i;
        }
        if (reachable.isEmpty())
            return false;
        const int chosen = reachable[chance.below(reachable.size())];
        const QPointer<QWidget> field = fields[chosen];
        edits.push_back({chosen, statesOf(page), {}});
        const QString before = edits.back().before[chosen];
        edit(field, chance);
        settle();
        if (!field)
            return false;
        story += QString("%1 from %2 to %3; ").arg(field->objectName(), before, stateOf(field));
        if (andBack) {
            story += "and back; ";
            putFieldBack(chosen, edits.back().before);
        }
        edits.back().after = statesOf(page);
        return page;
    }

    std::vector<Edit> edits;
    QString story;
};

}

class TestPromise : public QObject {
    Q_OBJECT

    // Reading again forgets the edits.
    static void refresh(const Visit& visit, const QString& story)
    {
        const SimulatedDevice::Store before = visit.device->contents();
        click(visit, qobject_cast<SettingsPage*>(visit.page)->refreshButton());
        visit.save();
        const QString kept = leftOn(visit.device, before);
        QVERIFY2(kept.isEmpty(), qPrintable(story + "refreshed, but saved:\n" + kept));
    }

    static void visit(bool camera, int id, unsigned seed)
    {
        Chance chance(seed);
        const BoxAnswers boxes;
        const InsideDialogs closed;
        const auto device = recorderOrCamera(camera);
        const SimulatedDevice::Store before = device->contents();
        std::vector<Visit::Edit> edits;
        QStringList states;
        QStringList shown;
        QString story;
        {
            Visit first(device, id);
            for (int step = chance.below(4) + 1; step > 0; --step) {
                if (!first.takeStep(chance))
                    return;
            }
            edits = first.edits;
            story = QString("visit %1: ").arg(seed) + first.story;
            if (chance.below(5) == 0 && qobject_cast<SettingsPage*>(first.page)->refreshButton()) {
                refresh(first, story);
                return;
            }
            if (!first.save()) {
                QVERIFY2(!first.page || changes(before, device->contents()).isEmpty(),
                         qPrintable(story + "refused, but written:\n" + changes(before, device->contents())));
                return;
            }
            states = statesOf(first.page);
            shown = shownSettings(first.page);
        }
        const SimulatedDevice::Store saved = device->contents();
        const Visit anew(device, id);
        const auto chooseAgain = [&](const Visit::Edit& edit, const QStringList& chosen) {
            if (isNoSetting.match(fieldsOf(anew.page)[edit.field]->objectName()).hasMatch())
                anew.putFieldBack(edit.field, chosen);
        };
        for (const Visit::Edit& edit : edits)
            chooseAgain(edit, edit.after);
        for (const Visit::Edit& edit : edits)
            chooseAgain(edit, states); // the page may have changed it when it saved
        const QString lost = changes(shown, shownSettings(anew.page));
        QVERIFY2(lost.isEmpty(), qPrintable(story + "shown anew:\n" + lost));
        anew.save();
        const QString more = changes(saved, device->contents());
        QVERIFY2(more.isEmpty(), qPrintable(story + "saved once more:\n" + more));

        // One by one, since another channel may be shown after the next.
        for (std::size_t i = edits.size(); i-- > 0;) {
            if (!anew.putBack(edits[i].field, edits[i].before) || !anew.save())
                return;
        }
        const QString rest = leftOn(device, before);
        QVERIFY2(rest.isEmpty(), qPrintable(story + "taken back, but left:\n" + rest));
    }

private Q_SLOTS:
    void lookingEditsNothing_data() { eachPageAndDevice(); }
    void lookingEditsNothing()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const auto device = recorderOrCamera(camera);
        const SimulatedDevice::Store before = device->contents();
        const Visit open(device, id);
        const QStringList shown = shownValues(open.page);
        lookAtFields(open);
        QCOMPARE(changes(shown, shownValues(open.page)), QString());
        if (open.saveButton() && open.saveButton()->isEnabled())
            open.save();
        QCOMPARE(changes(before, device->contents()), QString());
    }

    // Else the next one would say "saved" for values that the user has replaced.
    void aRefusedSaveKeepsTheEdits_data() { eachPageAndDevice(); }
    void aRefusedSaveKeepsTheEdits()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const InsideDialogs closed;
        for (unsigned seed = 0; seed < 4; ++seed) {
            Chance chance(1000 * unsigned(id) + seed);
            Visit open(recorderOrCamera(camera), id);
            if (!open.saveButton() || !open.editField(chance, false) || !open.editField(chance, false))
                return;
            const QStringList edited = shownValues(open.page);
            open.device->fail(CallMatch::anyWrite(), -1, INT_MAX);
            open.save();
            const QString lost = changes(edited, shownValues(open.page));
            QVERIFY2(lost.isEmpty(), qPrintable(open.story + "refused:\n" + lost));
        }
    }

    void showsWhatIsStored_data() { eachPageAndDevice(); }
    void showsWhatIsStored()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        {
            const BoxAnswers boxes;
            const ReadPage open(recorderOrCamera(camera), id);
            if (!open.saveButton())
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
