#include "pages/image/scheduledialog.h"

#include "dialogs/formparts.h"
#include "page/form.h"
#include "pages/image/weekeditor.h"

LightScheduleDialog::LightScheduleDialog(const LightWeek& week, QWidget* parent)
    : CustomFrame(parent)
    , editor_(makeWidget<CustomSchedule>(this, "widgetSchedule"))
{
    setWindowTitle("K8603_Illumination");
    editor_->setWeek(week);
    editor_->setMinimumWidth(600);
    auto* column = new QVBoxLayout(this);
    column->addWidget(editor_);
    column->addLayout(makeConfirmRow(this, [this] { accept(); }));
    finishForm(this);
}

LightWeek LightScheduleDialog::week() const
{
    return editor_->week();
}
