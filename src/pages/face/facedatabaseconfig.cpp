#include "pages/face/facedatabaseconfig.h"

#include "dialogs/formparts.h"
#include "page/form.h"
#include "platform/kit/edits.h"

#include <QHBoxLayout>
#include <QLabel>

FaceDatabaseConfig::FaceDatabaseConfig(const QString& title, const FaceDatabaseEntry& database, QWidget* parent)
    : FrameLessDialog(parent)
    , database_(database)
    , name_(makeWidget<LineEditByLimit>(GetMainWidget(), "lineEdit_facedb"))
{
    setWindowTitle(title);
    auto* row = new QHBoxLayout(GetMainWidget());
    row->addWidget(makeWidget<QLabel>(GetMainWidget(), "label_facedbee", "K6852_DatabaseName"));
    row->addWidget(name_, 1);
    name_->setMinimumSize(200, 31);
    name_->setCharLength(31);
    name_->setText(database.name);
    finishForm(this);
    SetDefaultButton(3);
}

void FaceDatabaseConfig::OnConfirm()
{
    const QString name = name_->text();
    const char* const fault = name.isEmpty()      ? "K6978_EmptyName"
        : name.contains(' ')                      ? "K6977_SpaceExist"
                                                  : nullptr;
    if (fault) {
        DARED::MessageBox::Information(this, translated("K4602_LbTitle", this), translated(fault, this));
        return;
    }
    database_.name = fitUtf8(name, FaceDatabaseEntry::NameBytes);
    accept();
}
