#include "pages/face/databaselist.h"

#include "dialogs/formparts.h"
#include "dialogs/namedrows.h"
#include "pages/face/facedatabaseconfig.h"

#include <QLabel>
#include <QToolButton>

DatabaseList::DatabaseList(QWidget* parent)
    : QWidget(parent)
    , add_(makeWidget<QToolButton>(this, "toolButton_addfaceDB"))
    , table_(makeWidget<NamedRows>(this, "tableWidget_facedb"))
{
    add_->setAutoRaise(true);
    add_->setIcon(QIcon(":res/default/image/icons/dev/title/add_normal.png"));
    setToolTipKey(add_, "K6972_AddFaceDB");
    table_->setFixedWidth(200);
    table_->makeRoom(FaceDatabaseList::Most);

    auto* title = new QHBoxLayout;
    title->addWidget(makeWidget<QLabel>(this, "label_face_database", "K6842_FaceDatabase"), 1);
    title->addWidget(add_);
    auto* column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addLayout(title);
    column->addWidget(table_);
    column->addStretch();
    connect(add_, &QToolButton::clicked, this, &DatabaseList::add);
    connect(table_, &NamedRows::chosenChanged, this, &DatabaseList::changed);
    connect(table_, &NamedRows::editClicked, this, &DatabaseList::rename);
    connect(table_, &NamedRows::deleteClicked, this, &DatabaseList::remove);
}

void DatabaseList::setUp(CommonWidget* page, std::shared_ptr<FaceSearch> faces)
{
    page_ = page;
    faces_ = std::move(faces);
}

const FaceDatabaseEntry* DatabaseList::chosen() const
{
    const std::optional<int> id = table_->chosen();
    return id ? findBy(databases_.entries, &FaceDatabaseEntry::id, quint32(*id)) : nullptr;
}

bool DatabaseList::read()
{
    FaceDatabaseList fresh;
    const bool isRead = faces_->DatabaseSearch(fresh) == DeviceResult::Ok;
    databases_ = isRead ? fresh : FaceDatabaseList();
    std::vector<NamedRows::Row> rows;
    for (const FaceDatabaseEntry& database : databases_.entries)
        rows.push_back({int(database.id), database.name});
    table_->showRows(rows, table_->chosen());
    Q_EMIT changed();
    return isRead;
}

void DatabaseList::inform(const QString& text)
{
    const CommonWidget::Busy busy(page_);
    DARED::MessageBox::Warning(this, translated("K4602_LbTitle", this), translated(text, this));
}

void DatabaseList::finish(int result)
{
    const CommonWidget::Busy busy(page_);
    inform(result == DeviceResult::Ok ? "K0646_SaveSuccess" : "K0645_SaveFailed");
    if (result == DeviceResult::Ok && !page_->hasEnded())
        read();
}

void DatabaseList::add()
{
    const CommonWidget::Busy busy(page_);
    FaceDatabaseConfig dialog("K6972_AddFaceDB", {}, this);
    if (!CommonWidget::runDialog(dialog))
        return;
    if (databases_.entries.size() >= FaceDatabaseList::Most)
        inform("K6968_FaceDatabaseLimited");
    else if (findBy(databases_.entries, &FaceDatabaseEntry::name, dialog.database().name))
        inform("K6969_NameAlreadyExist");
    else
        finish(faces_->DatabaseAdd(dialog.database()));
}

void DatabaseList::rename(int id)
{
    const FaceDatabaseEntry* entry = findBy(databases_.entries, &FaceDatabaseEntry::id, quint32(id));
    if (!entry)
        return;
    const CommonWidget::Busy busy(page_);
    FaceDatabaseConfig dialog("K6970_ModifyFaceDB", *entry, this);
    if (CommonWidget::runDialog(dialog))
        finish(faces_->DatabaseModify(dialog.database()));
}

void DatabaseList::remove(int id)
{
    const FaceDatabaseEntry* entry = findBy(databases_.entries, &FaceDatabaseEntry::id, quint32(id));
    if (!entry)
        return;
    const CommonWidget::Busy busy(page_);
    if (DARED::MessageBox::Question(this, translated("K4602_LbTitle", this), translated("K6971_SureToDelete", this),
                                    entry->name)
        && !page_->hasEnded())
        finish(faces_->DatabaseDelete(quint32(id)));
}
