#include "pages/face/faceresults.h"

#include "page/background.h"
#include "page/images.h"
#include "page/readonlytable.h"
#include "page/widgetvalue.h"
#include "pages/face/person.h"
#include "platform/kit/picturewidget.h"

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

FaceResults::FaceResults(QWidget* parent)
    : QWidget(parent)
{
    ui_.setupUi(this);
    setUpReadOnlyTable(ui_.tableWidget_faceinformation,
                       {"K3526_SerialNumber", "K6841_Name", "K6829_Gender", "K6843_Birthday", "K6967_Birthplace",
                        "K6845_CertificateType", "K6850_CertificateNumber", "K6851_ContactWay", "K6956_ModelingState"});
    ui_.tableWidget_faceinformation->horizontalHeader()->setSectionsClickable(true); // for its check box
    connect(ui_.pushButton_prePage, &QPushButton::clicked, this, [this] { turnTo(pictures_.page() - 1); });
    connect(ui_.pushButton_nextPage, &QPushButton::clicked, this, [this] { turnTo(pictures_.page() + 1); });
    connect(ui_.pushButton_jumpOK, &QPushButton::clicked, this,
            [this] { turnTo(ui_.lineEdit_jumpPage->text().toInt()); });
    connect(ui_.lineEdit_jumpPage, &QLineEdit::textChanged, this, [this](const QString& text) {
        if (text.toInt() > pictures_.pageCount())
            ui_.lineEdit_jumpPage->setText(QString::number(pictures_.pageCount()));
    });
    connect(ui_.tableWidget_faceinformation, &QTableWidget::itemChanged, this, &FaceResults::choiceChanged);
    connect(ui_.tableWidget_faceinformation, &QTableWidget::currentCellChanged, this, &FaceResults::choiceChanged);
    connect(ui_.listWidget_facepictureinformation, &QListWidget::currentRowChanged, this, &FaceResults::choiceChanged);
    showResult({}, EmptyList::NotSearched);
}

void FaceResults::setUp(CommonWidget* page, std::shared_ptr<FaceSearch> faces)
{
    page_ = page;
    faces_ = std::move(faces);
}

void FaceResults::showResult(const FacePictures& found, EmptyList whenNone)
{
    sayWhenEmpty(ui_.tableWidget_faceinformation, whenNone);
    sayWhenEmpty(ui_.listWidget_facepictureinformation, whenNone);
    pictures_ = found;
    turnTo(1);
}

void FaceResults::showAsTable(bool on)
{
    asTable_ = on;
    showPage();
}

void FaceResults::turnTo(int page)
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

void FaceResults::showPage()
{
    ++shownPages_;
    ui_.tableWidget_faceinformation->setVisible(asTable_);
    ui_.listWidget_facepictureinformation->setVisible(!asTable_);
    {
        // Nothing is chosen on the way.
        const QSignalBlocker quietTable(ui_.tableWidget_faceinformation);
        const QSignalBlocker quietList(ui_.listWidget_facepictureinformation);
        if (asTable_)
            showTable();
        else
            showThumbnails();
    }
    Q_EMIT choiceChanged();
}

void FaceResults::showTable()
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

void FaceResults::showThumbnails()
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
        connect(picture, &pictureWidget::ticked, list, [this, list, item] {
            list->setCurrentItem(item);
            Q_EMIT choiceChanged();
        });
    }
    fetchThumbnails(0);
}

pictureWidget* FaceResults::thumbnail(int row) const
{
    QListWidget* list = ui_.listWidget_facepictureinformation;
    return qobject_cast<pictureWidget*>(list->itemWidget(list->item(row)));
}

// One after the other, while the user goes on.
void FaceResults::fetchThumbnails(int row)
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
    runBeside(page_, fetch, [this, row, id = next->pictureId, shown = shownPages_](const QImage& image) {
        if (shown != shownPages_)
            return;
        pictures_.keepImage(id, image);
        thumbnail(row)->setPixmap(QPixmap::fromImage(image));
        fetchThumbnails(row + 1);
    });
}

const FacePictureInfo* FaceResults::current() const
{
    return pictures_.at(asTable_ ? ui_.tableWidget_faceinformation->currentRow()
                                 : ui_.listWidget_facepictureinformation->currentRow());
}

std::vector<FacePictureInfo> FaceResults::ticked() const
{
    std::vector<FacePictureInfo> people;
    for (int row = 0; row < pictures_.rowCount(); ++row) {
        const Qt::CheckState state = asTable_ ? ui_.tableWidget_faceinformation->item(row, 0)->checkState()
                                              : thumbnail(row)->getcheckboxstate();
        if (state == Qt::Checked)
            people.push_back(*pictures_.at(row));
    }
    return people;
}
