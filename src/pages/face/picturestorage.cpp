#include "pages/face/picturestorage.h"

#include "page/form.h"
#include "page/images.h"
#include "pages/face/person.h"
#include "pages/face/pictureimage.h"

PictureStorage::PictureStorage(const QString& title, const FacePictureInfo& person, QWidget* parent)
    : FrameLessDialog(parent)
    , person_(person)
{
    using Info = FacePictureInfo;
    ui_.setupUi(GetMainWidget());
    setWindowTitle(title);
    finishForm(this);
    SetDefaultButton(3);
    setChoices(ui_.comboBox_sex, sexChoices());
    setChoices(ui_.comboBox_certificatetype, orNone("K6329_None", certificateChoices()));
    showAll({ui_.labelFaceDatabase, ui_.comboBoxFaceDatabase}, false);
    fields_.bindText(ui_.lineEdit_name, &Info::name, Info::NameBytes);
    fields_.bind(ui_.comboBox_sex, &Info::sex);
    fields_.bindText(ui_.lineEdit_province, &Info::province, Info::TextBytes);
    fields_.bindText(ui_.lineEdit_city, &Info::city, Info::TextBytes);
    fields_.bind(ui_.comboBox_certificatetype, &Info::certificateType);
    fields_.bindText(ui_.lineEdit_certificatenumber, &Info::certificateNumber, Info::TextBytes);
    fields_.bindText(ui_.lineEdit_contactinformation, &Info::contact, Info::TextBytes);

    const auto offerNumber = [this] {
        ui_.lineEdit_certificatenumber->setEnabled(ui_.comboBox_certificatetype->currentData().toInt() != 0);
    };
    connect(ui_.comboBox_certificatetype, qOverload<int>(&QComboBox::currentIndexChanged), this, offerNumber);
    connect(ui_.pushButton_upload, &QPushButton::clicked, this, &PictureStorage::chooseFile);
    fields_.show(person);
    ui_.dateTimeEdit_birthday->setGiven(person.birthday);
    shownBirthday_ = ui_.dateTimeEdit_birthday->date();
    offerNumber();
}

void PictureStorage::showPicture(const QByteArray& image)
{
    ui_.label_picture->setPixmap(QPixmap::fromImage(smallImage(image, ui_.label_picture->minimumSize())));
}

void PictureStorage::setPicture(const QByteArray& image)
{
    ui_.pushButton_upload->hide();
    showPicture(image);
}

void PictureStorage::setDatabases(const FaceDatabaseList& databases)
{
    showAll({ui_.labelFaceDatabase, ui_.comboBoxFaceDatabase}, true);
    for (const FaceDatabaseEntry& database : databases.entries)
        ui_.comboBoxFaceDatabase->addItem(database.name, database.id);
}

std::optional<quint32> PictureStorage::databaseId() const
{
    const QVariant id = ui_.comboBoxFaceDatabase->currentData();
    return id.isValid() ? std::optional(id.toUInt()) : std::nullopt;
}

void PictureStorage::chooseFile()
{
    path_ = chooseOpenFile(this, translated("{K7019_Open}", this), ".", translated("image files(*.jpg)", this));
    showPicture(readPicture(path_).value_or(QByteArray()));
}

void PictureStorage::OnConfirm()
{
    // A picture may have come without a name from an import.
    const bool isNameless = person_.pictureId != 0 && person_.name.isEmpty();
    if (ui_.lineEdit_name->text().isEmpty() && !isNameless) {
        DARED::MessageBox::Information(this, translated("K4602_LbTitle", this), translated("K6978_EmptyName", this));
        return;
    }
    fields_.store(person_);
    // The field can't show every birthday.
    if (ui_.dateTimeEdit_birthday->date() != shownBirthday_)
        person_.birthday = ui_.dateTimeEdit_birthday->given();
    accept();
}
