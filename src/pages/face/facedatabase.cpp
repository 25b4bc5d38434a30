#include "pages/face/facedatabase.h"

#include "page/background.h"
#include "page/images.h"
#include "page/readonlytable.h"
#include "page/widgetvalue.h"
#include "pages/face/exportnames.h"
#include "pages/face/importresult.h"
#include "pages/face/person.h"
#include "pages/face/pictureimage.h"
#include "pages/face/pictureimport.h"
#include "pages/face/picturestorage.h"
#include "platform/kit/picturewidget.h"

#include <QDir>
#include <QHeaderView>

namespace {

constexpr QSize thumbnailSize(125, 150);

QString modelingText(int state)
{
    return state == FacePictureInfo::NotModeled ? "K6965_Unmodeled"
        : state == FacePictureInfo::Modeled     ? "K6964_ModelingSuccess"
                                                : "K6966_ModelingFail";
}

}

FaceDatabase::FaceDatabase(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    ui_.databaseList->setUp(this, faces_);
    setUpReadOnlyTable(ui_.tableWidget_faceinformation,
                       {"K3526_SerialNumber", "K6841_Name", "K6829_Gender", "K6843_Birthday", "K6967_Birthplace",
                        "K6845_CertificateType", "K6850_CertificateNumber", "K6851_ContactWay", "K6956_ModelingState"});
    ui_.tableWidget_faceinformation->horizontalHeader()->setSectionsClickable(true); // for its check box
    translateForm(this);

    setChoices(ui_.comboBox_sex, orNone("K6963_NoLimit", sexChoices()));
    setChoices(ui_.comboBox_modeling_state, {{"K6963_NoLimit", 0},
                                             {"K6964_ModelingSuccess", 1},
                                             {"K6965_Unmodeled", 2},
                                             {"K6966_ModelingFail", 3}});
    setChoices(ui_.comboBox_certificatetype, orNone("K6963_NoLimit", certificateChoices()));
    connect(ui_.comboBox_certificatetype, qOverload<int>(&QComboBox::currentIndexChanged), this, [this](int row) {
        ui_.lineEdit_certificatenumber->setEnabled(row > 0);
        if (row <= 0)
            ui_.lineEdit_certificatenumber->clear();
    });
    resetConditions();
    showConditions(false);

    ui_.toolButton_table->setIcon(style()->standardIcon(QStyle::SP_FileDialogDetailedView));
    ui_.toolButton_picture->setIcon(style()->standardIcon(QStyle::SP_FileDialogListView));
    ui_.toolButton_table->setChecked(true);
    showAll({ui_.pushButton_Modeling, ui_.pushButton_batchModeling}, deviceContext().deviceInfo.isCamera());

    const std::pair<QAbstractButton*, void (FaceDatabase::*)()> actions[] = {
        {ui_.pushButton_search, &FaceDatabase::searchChosen},
        {ui_.pushButton_reset, &FaceDatabase::resetConditions},
        {ui_.pushButton_addpicture, &FaceDatabase::addPicture},
        {ui_.pushButton_modify, &FaceDatabase::modifyPicture},
        {ui_.pushButton_delete, &FaceDatabase::deletePictures},
        {ui_.pushButton_export, &FaceDatabase::exportPictures},
        {ui_.pushButton_import, &FaceDatabase::importPictures},
        {ui_.pushButton_Modeling, &FaceDatabase::modelPictures},
        {ui_.pushButton_batchModeling, &FaceDatabase::modelDatabase}};
    for (const auto& [button, action] : actions)
        connect(button, &QAbstractButton::clicked, this, action);
    connect(ui_.pushButton_more, &QPushButton::clicked, this,
            [this] { showConditions(ui_.lineEdit_province->isHidden()); });
    connect(ui_.databaseList, &DatabaseList::changed, this, &FaceDatabase::databasesChanged);
    connect(ui_.toolButton_table, &QToolButton::toggled, this, &FaceDatabase::showPage);

    connect(ui_.pushButton_prePage, &QPushButton::clicked, this, [this] { turnTo(pictures_.page() - 1); });
    connect(ui_.pushButton_nextPage, &QPushButton::clicked, this, [this] { turnTo(pictures_.page() + 1); });
    connect(ui_.pushButton_jumpOK, &QPushButton::clicked, this,
            [this] { turnTo(ui_.lineEdit_jumpPage->text().toInt()); });
    connect(ui_.lineEdit_jumpPage, &QLineEdit::textChanged, this, [this](const QString& text) {
        if (text.toInt() > pictures_.pageCount())
            ui_.lineEdit_jumpPage->setText(QString::number(pictures_.pageCount()));
    });
    showResult({});
    databasesChanged();
}

void FaceDatabase::refreshData()
{
    faces_->ensureOpen(loginRecord.cgiConnection);
    ui_.databaseList->read();
    askToRemodel();
}

void FaceDatabase::askToRemodel()
{
    FaceVersionCheck check;
    if (faces_->DatabaseVersionCheck(check) != DeviceResult::Ok || check.answer != 0
        || !confirm("K4602_LbTitle", "K6953_Remodel", QMessageBox::Yes | QMessageBox::No))
        return;
    FaceRemodelRequest request;
    for (const FaceDatabaseEntry& entry : ui_.databaseList->databases())
        request.databaseIds.push_back(entry.id);
    if (faces_->DatabaseModelingEx(request) != DeviceResult::Ok)
        inform("K4602_LbTitle", "K6966_ModelingFail");
}

void FaceDatabase::databasesChanged()
{
    enableAll({ui_.pushButton_more, ui_.pushButton_search, ui_.pushButton_reset, ui_.pushButton_addpicture,
               ui_.pushButton_modify, ui_.pushButton_delete, ui_.pushButton_import, ui_.pushButton_export,
               ui_.pushButton_Modeling, ui_.pushButton_batchModeling},
              ui_.databaseList->chosen() != nullptr);
    if (!pictures_.isEmpty() && !findBy(ui_.databaseList->databases(), &FaceDatabaseEntry::id, pictures_.databaseId()))
        showResult({});
}

void FaceDatabase::showConditions(bool all)
{
    showAll({ui_.label_contact_information, ui_.lineEdit_contactinformation, ui_.label_modeling_state,
             ui_.comboBox_modeling_state, ui_.label_province, ui_.lineEdit_province, ui_.label_city, ui_.lineEdit_city,
             ui_.label_certificatetype, ui_.comboBox_certificatetype, ui_.label_certificatenumber,
             ui_.lineEdit_certificatenumber, ui_.label_birthdaystart, ui_.dateTimeEdit_birthdaystart,
             ui_.label_birthdayend, ui_.dateTimeEdit_birthdayend},
            all);
}

void FaceDatabase::resetConditions()
{
    for (QLineEdit* edit : {ui_.lineEdit_name, ui_.lineEdit_contactinformation, ui_.lineEdit_province,
                            ui_.lineEdit_city, ui_.lineEdit_certificatenumber})
        edit->clear();
    for (QComboBox* box : {ui_.comboBox_sex, ui_.comboBox_modeling_state, ui_.comboBox_certificatetype})
        box->setCurrentIndex(0);
}

// What is hidden restricts nothing.
FacePictureCondition FaceDatabase::condition() const
{
    using Info = FacePictureInfo;
    FacePictureCondition condition;
    condition.name = fitUtf8(ui_.lineEdit_name->text(), Info::NameBytes);
    condition.sex = ui_.comboBox_sex->currentData().toInt();
    if (ui_.lineEdit_province->isHidden())
        return condition;
    condition.contact = fitUtf8(ui_.lineEdit_contactinformation->text(), Info::TextBytes);
    condition.province = fitUtf8(ui_.lineEdit_province->text(), Info::TextBytes);
    condition.city = fitUtf8(ui_.lineEdit_city->text(), Info::TextBytes);
    condition.certificateType = ui_.comboBox_certificatetype->currentData().toInt();
    condition.certificateNumber = fitUtf8(ui_.lineEdit_certificatenumber->text(), Info::TextBytes);
    condition.birthdayFrom = ui_.dateTimeEdit_birthdaystart->given();
    condition.birthdayTo = ui_.dateTimeEdit_birthdayend->given();
    condition.modelingState = ui_.comboBox_modeling_state->currentData().toInt();
    return condition;
}

void FaceDatabase::searchChosen()
{
    if (const FaceDatabaseEntry* chosen = ui_.databaseList->chosen())
        search(chosen->id);
}

void FaceDatabase::search(quint32 databaseId)
{
    FacePictureCondition wanted = condition();
    setBit(wanted.databaseMask, int(databaseId % 32), true);
    const auto found = std::make_shared<FacePictureList>();
    const auto* wait = DARED::BusyLoading::animate(
        this, this, [faces = faces_, wanted, found] { return faces->DatabasePictureListSearch(wanted, *found); });
    connect(wait, &DARED::BusyLoading::returned, this, [this, databaseId, found](int result) {
        const bool isOk = result == DeviceResult::Ok;
        showResult(isOk ? FacePictures(databaseId, std::move(found->pictures)) : FacePictures());
        if (!isOk)
            inform("K4602_LbTitle", "K0622_NoData");
    });
}

void FaceDatabase::showResult(const FacePictures& found)
{
    pictures_ = found;
    turnTo(1);
}

void FaceDatabase::turnTo(int page)
{
    pictures_.turnTo(page);
    const int current = pictures_.page();
    const int count = pictures_.pageCount();
    enableAll({ui_.lineEdit_jumpPage, ui_.pushButton_jumpOK}, count > 0);
    ui_.pushButton_prePage->setEnabled(current > 1);
    ui_.pushButton_nextPage->setEnabled(current < count);
    ui_.lineEdit_jumpPage->setText(count > 0 ? QString::number(current) : QString());
    ui_.label_curPageofTotal->setText(QString("%1/%2").arg(current).arg(count));
    showPage();
}

void FaceDatabase::showPage()
{
    ++shownPages_;
    ui_.tableWidget_faceinformation->setVisible(showsTable());
    ui_.listWidget_facepictureinformation->setVisible(!showsTable());
    if (showsTable())
        showTable();
    else
        showThumbnails();
}

void FaceDatabase::showTable()
{
    static const std::vector<Choice> sexes = orNone("K6329_None", sexChoices());
    static const std::vector<Choice> certificates = orNone("K6329_None", certificateChoices());
    QTableWidget* table = ui_.tableWidget_faceinformation;
    table->setRowCount(0);
    for (int row = 0; row < pictures_.rowCount(); ++row) {
        const FacePictureInfo& person = *pictures_.at(row);
        showRow(table, row,
                {pictures_.number(row), person.name, TableCell::key(textFor(sexes, person.sex)),
                 person.birthday.toString("yyyy-MM-dd"), person.province + person.city,
                 TableCell::key(textFor(certificates, person.certificateType)),
                 person.certificateNumber, person.contact, TableCell::key(modelingText(person.modelingState))});
        table->item(row, 0)->setCheckState(Qt::Unchecked);
    }
}

void FaceDatabase::showThumbnails()
{
    QListWidget* list = ui_.listWidget_facepictureinformation;
    list->clear();
    for (int row = 0; row < pictures_.rowCount(); ++row) {
        auto* item = new QListWidgetItem(list);
        auto* picture = new pictureWidget(list);
        picture->setInfo(pictures_.at(row)->name);
        picture->select(true);
        item->setSizeHint(picture->sizeHint());
        list->setItemWidget(item, picture);
        connect(picture, &pictureWidget::ticked, list, [list, item] { list->setCurrentItem(item); });
    }
    fetchThumbnails(0);
}

pictureWidget* FaceDatabase::thumbnail(int row) const
{
    QListWidget* list = ui_.listWidget_facepictureinformation;
    return qobject_cast<pictureWidget*>(list->itemWidget(list->item(row)));
}

// One after the other, while the user goes on.
void FaceDatabase::fetchThumbnails(int row)
{
    for (; row < pictures_.rowCount(); ++row) {
        const QImage known = pictures_.image(row);
        if (known.isNull())
            break;
        thumbnail(row)->setPixmap(QPixmap::fromImage(known));
    }
    const FacePictureInfo* next = pictures_.at(row);
    if (!next)
        return;
    const auto fetch = [faces = faces_, id = next->pictureId] {
        QByteArray bytes;
        return faces->DatabaseGetPicture(id, bytes) == DeviceResult::Ok ? smallImage(bytes, thumbnailSize) : QImage();
    };
    runBeside(this, fetch, [this, row, id = next->pictureId, shown = shownPages_](const QImage& image) {
        if (shown != shownPages_)
            return;
        pictures_.keepImage(id, image);
        thumbnail(row)->setPixmap(QPixmap::fromImage(image));
        fetchThumbnails(row + 1);
    });
}

std::vector<int> FaceDatabase::checkedRows() const
{
    std::vector<int> rows;
    for (int row = 0; row < pictures_.rowCount(); ++row) {
        const Qt::CheckState state = showsTable() ? ui_.tableWidget_faceinformation->item(row, 0)->checkState()
                                                  : thumbnail(row)->getcheckboxstate();
        if (state == Qt::Checked)
            rows.push_back(row);
    }
    return rows;
}

void FaceDatabase::addPicture()
{
    const FaceDatabaseEntry* chosen = ui_.databaseList->chosen();
    if (!chosen)
        return;
    const quint32 databaseId = chosen->id;
    FacePictureInfo person;
    person.sex = FacePictureInfo::Male;
    person.birthday = {2000, 1, 1};
    PictureStorage dialog("K6973_AddFacePicture", person, this);
    if (!run(dialog))
        return;
    const std::optional<QByteArray> bytes = readPicture(dialog.picturePath());
    if (!bytes) {
        inform("K4602_LbTitle", "K2356_Fail");
        return;
    }
    FacePictureData picture;
    picture.bytes = *bytes;
    picture.info = dialog.person();
    const bool added = faces_->FacePictureAdd(databaseId, picture) == DeviceResult::Ok;
    if (inform("K6973_AddFacePicture", added ? "K0646_SaveSuccess" : "K0645_SaveFailed") && added)
        search(databaseId);
}

void FaceDatabase::modifyPicture()
{
    const FacePictureInfo* chosen = pictures_.at(showsTable() ? ui_.tableWidget_faceinformation->currentRow()
                                                              : ui_.listWidget_facepictureinformation->currentRow());
    if (!chosen)
        return;
    const quint32 databaseId = pictures_.databaseId();
    PictureStorage dialog("K6974_ModifyFacePicture", *chosen, this);
    QByteArray image;
    faces_->DatabaseGetPicture(chosen->pictureId, image);
    dialog.setPicture(image);
    if (!run(dialog))
        return;
    const bool modified = faces_->FacePictureModify(databaseId, dialog.person()) == DeviceResult::Ok;
    if (inform("K6974_ModifyFacePicture", modified ? "K0646_SaveSuccess" : "K0645_SaveFailed") && modified)
        search(databaseId);
}

void FaceDatabase::deletePictures()
{
    if (pictures_.isEmpty() || !confirm("K4602_LbTitle", "K6971_SureToDelete"))
        return;
    bool deleted = true;
    for (const int row : checkedRows())
        deleted &= faces_->FacePictureDelete(pictures_.at(row)->pictureId) == DeviceResult::Ok;
    if (deleted || inform("K4602_LbTitle", "K2356_Fail"))
        search(pictures_.databaseId());
}

void FaceDatabase::exportPictures()
{
    const std::vector<int> rows = checkedRows();
    if (rows.empty())
        return;
    const Busy busy(this);
    const QString folder = chooseFolder(this, {});
    if (folder.isEmpty() || hasEnded())
        return;
    bool exported = true;
    ExportNames names;
    for (const int row : rows) {
        const FacePictureInfo& person = *pictures_.at(row);
        QByteArray bytes;
        exported &= faces_->DatabaseGetPicture(person.pictureId, bytes) == DeviceResult::Ok
            && QImage::fromData(bytes).save(QDir(folder).filePath(names.next(person.name) + ".jpg"), "JPG");
    }
    inform("K4602_LbTitle", exported ? "K4715_ExportComplete" : "K2356_Fail");
}

void FaceDatabase::importPictures()
{
    const FaceDatabaseEntry* chosen = ui_.databaseList->chosen();
    if (!chosen)
        return;
    const quint32 databaseId = chosen->id;
    pictureimport choice(this);
    if (!run(choice))
        return;
    importResult progress("K0604_Import", importing(faces_, databaseId, choice.files()), this);
    run(progress);
    if (!hasEnded())
        search(databaseId);
}

void FaceDatabase::modelPictures()
{
    FaceModelingRequest request;
    for (const int row : checkedRows())
        request.pictureIds.push_back(pictures_.at(row)->pictureId);
    if (!request.pictureIds.empty())
        model("K6959_Modeling", pictures_.databaseId(), request);
}

void FaceDatabase::modelDatabase()
{
    if (const FaceDatabaseEntry* chosen = ui_.databaseList->chosen())
        model("K6960_BatchModeling", chosen->id, {});
}

void FaceDatabase::model(const QString& title, quint32 databaseId, const FaceModelingRequest& request)
{
    if (!confirm("K4602_LbTitle", "K6975_ModelingTip", QMessageBox::Ok | QMessageBox::No))
        return;
    if (faces_->DatabaseModeling(databaseId, request) != DeviceResult::Ok) {
        inform("K4602_LbTitle", "K6966_ModelingFail");
        return;
    }
    importResult progress(title, watchingModeling(faces_), this);
    run(progress);
}
