#include "pages/face/facedatabase.h"

#include "page/form.h"
#include "page/images.h"
#include "page/widgetvalue.h"
#include "pages/face/exportnames.h"
#include "pages/face/importresult.h"
#include "pages/face/person.h"
#include "pages/face/pictureimage.h"
#include "pages/face/pictureimport.h"
#include "pages/face/picturestorage.h"

#include <QBuffer>
#include <QSaveFile>

static bool writeFile(const QString& path, const QByteArray& content)
{
    QSaveFile file(path);
    return file.open(QFile::WriteOnly) && file.write(content) == content.size() && file.commit();
}

// True when all went well. After a time-out the others are left alone, since each may block the client as long.
static bool forEach(const std::vector<FacePictureInfo>& people, const std::function<int(const FacePictureInfo&)>& act)
{
    bool isDone = true;
    for (const FacePictureInfo& person : people) {
        const int result = act(person);
        isDone &= result == DeviceResult::Ok;
        if (result == DeviceResult::TimedOut)
            break;
    }
    return isDone;
}

FaceDatabase::FaceDatabase(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    ui_.databaseList->setUp(this, faces_);
    ui_.results->setUp(this, beside_);
    finishForm(this);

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
    connect(ui_.results, &FaceResults::choiceChanged, this, &FaceDatabase::updateButtons);
    for (QLineEdit* edit : {ui_.lineEdit_name, ui_.lineEdit_contactinformation, ui_.lineEdit_province,
                            ui_.lineEdit_city, ui_.lineEdit_certificatenumber})
        connect(edit, &QLineEdit::returnPressed, ui_.pushButton_search, &QPushButton::click);
    connect(ui_.toolButton_table, &QToolButton::toggled, ui_.results, &FaceResults::showAsTable);
    databasesChanged();
}

void FaceDatabase::refreshData()
{
    faces_->ensureOpen(loginRecord.cgiConnection);
    if (ui_.databaseList->read())
        askToRemodel();
}

void FaceDatabase::askToRemodel()
{
    FaceVersionCheck check;
    if (faces_->DatabaseVersionCheck(check) != DeviceResult::Ok || check.answer != 0
        || !confirm("K4602_LbTitle", "K6953_Remodel"))
        return;
    FaceRemodelRequest request;
    for (const FaceDatabaseEntry& entry : ui_.databaseList->databases())
        request.databaseIds.push_back(entry.id);
    if (faces_->DatabaseModelingEx(request) != DeviceResult::Ok)
        inform("K4602_LbTitle", "K6966_ModelingFail");
}

void FaceDatabase::databasesChanged()
{
    updateButtons();
    const FacePictures& found = ui_.results->pictures();
    if (!found.isEmpty() && !findBy(ui_.databaseList->databases(), &FaceDatabaseEntry::id, found.databaseId()))
        ui_.results->showResult({}, EmptyList::NotSearched);
}

void FaceDatabase::updateButtons()
{
    const bool hasDatabase = ui_.databaseList->chosen();
    enableAll({ui_.pushButton_more, ui_.pushButton_search, ui_.pushButton_reset, ui_.pushButton_addpicture,
               ui_.pushButton_import, ui_.pushButton_batchModeling},
              hasDatabase);
    ui_.pushButton_modify->setEnabled(hasDatabase && ui_.results->current());
    enableAll({ui_.pushButton_delete, ui_.pushButton_export, ui_.pushButton_Modeling},
              hasDatabase && !ui_.results->ticked().empty());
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
    for (OptionalDate* date : {ui_.dateTimeEdit_birthdaystart, ui_.dateTimeEdit_birthdayend})
        date->setGiven({});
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
        this, this, [faces = beside_, login = loginRecord, wanted, found] {
            faces->ensureOpen(login.cgiConnection);
            return faces->DatabasePictureListSearch(wanted, *found);
        });
    connect(wait, &DARED::BusyLoading::returned, this, [this, databaseId, found](int result) {
        if (result == DeviceResult::Ok) {
            ui_.results->showResult({databaseId, std::move(found->pictures)}, EmptyList::NothingFound);
            return;
        }
        ui_.results->showResult({}, EmptyList::NotSearched);
        warn("K4602_LbTitle", "K6404_OperationFail");
    });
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
    const FacePictureInfo* chosen = ui_.results->current();
    if (!chosen)
        return;
    const quint32 databaseId = ui_.results->pictures().databaseId();
    PictureStorage dialog("K6974_ModifyFacePicture", *chosen, this);
    QByteArray image;
    faces_->DatabaseGetPicture(chosen->pictureId, image);
    dialog.setPicture(image);
    if (!run(dialog))
        return;
    FacePictureInfo person = dialog.person();
    person.modelingState = FacePictureInfo::NotModeled; // the device's to say
    const bool modified = faces_->FacePictureModify(databaseId, person) == DeviceResult::Ok;
    if (inform("K6974_ModifyFacePicture", modified ? "K0646_SaveSuccess" : "K0645_SaveFailed") && modified)
        search(databaseId);
}

void FaceDatabase::deletePictures()
{
    if (!confirm("K4602_LbTitle", "K6971_SureToDelete"))
        return;
    const bool deleted = forEach(ui_.results->ticked(), [this](const FacePictureInfo& person) {
        return faces_->FacePictureDelete(person.pictureId);
    });
    if (deleted || inform("K4602_LbTitle", "K2356_Fail"))
        search(ui_.results->pictures().databaseId());
}

void FaceDatabase::exportPictures()
{
    const std::vector<FacePictureInfo> people = ui_.results->ticked();
    if (people.empty())
        return;
    const ExportNames names(ui_.results->pictures().all());
    const Busy busy(this);
    const QString folder = chooseFolder(this, {});
    if (folder.isEmpty() || hasEnded())
        return;
    const bool exported = forEach(people, [&](const FacePictureInfo& person) {
        QByteArray bytes;
        QBuffer picture;
        if (const int result = faces_->DatabaseGetPicture(person.pictureId, bytes))
            return result;
        const bool isWritten = readImage(bytes).save(&picture, "JPG")
            && writeFile(names.pathIn(folder, person, picture.data()), picture.data());
        return int(isWritten ? DeviceResult::Ok : DeviceResult::NoRecord);
    });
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
    for (const FacePictureInfo& person : ui_.results->ticked())
        request.pictureIds.push_back(person.pictureId);
    if (!request.pictureIds.empty())
        model("K6959_Modeling", ui_.results->pictures().databaseId(), request);
}

void FaceDatabase::modelDatabase()
{
    if (const FaceDatabaseEntry* chosen = ui_.databaseList->chosen())
        model("K6960_BatchModeling", chosen->id, {});
}

void FaceDatabase::model(const QString& title, quint32 databaseId, const FaceModelingRequest& request)
{
    if (!confirm("K4602_LbTitle", "K6975_ModelingTip"))
        return;
    if (faces_->DatabaseModeling(databaseId, request) != DeviceResult::Ok) {
        inform("K4602_LbTitle", "K6966_ModelingFail");
        return;
    }
    importResult progress(title, watchingModeling(faces_), this);
    run(progress);
}
