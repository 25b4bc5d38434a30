#include "pages/vehicle/platelibraries.h"

#include "dialogs/formparts.h"
#include "page/bindings.h"
#include "page/form.h"
#include "pages/vehicle/workbook.h"
#include "platform/kit/edits.h"

#include <QDir>

namespace {

constexpr int CheckColumn = 0;
constexpr int PlateColumn = 2;
constexpr int LastFixedLibrary = 3; // the device's own come first
const char* const workbooks = "xls files (*.xls);;xlsx files (*.xlsx)";

}

licenceplatedatabase::licenceplatedatabase(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    finishForm(this);

    QTableWidget* table = ui_.tableWidget;
    const char* const headers[] = {"", "K4738_No", "K8042_LPNo"};
    table->setColumnCount(int(std::size(headers)));
    for (int column = 0; column < table->columnCount(); ++column) {
        auto* header = new QTableWidgetItem;
        setTextKey(header, headers[column]);
        header->setTextAlignment(Qt::AlignLeft | Qt::AlignVCenter);
        table->setHorizontalHeaderItem(column, header);
    }
    table->setColumnWidth(0, 50);
    table->setColumnWidth(1, 100);
    connect(table, &QTableWidget::itemChanged, this, [this](const QTableWidgetItem* item) {
        enableForChecked(item->checkState() == Qt::Checked || hasChecked());
    });
    showPlates({});

    ui_.tableWidget_DB->makeRoom(PlateLibrary::MostLibraries);
    connect(ui_.tableWidget_DB, &NamedRows::chosenChanged, this, &licenceplatedatabase::libraryChosen);
    connect(ui_.tableWidget_DB, &NamedRows::editClicked, this, &licenceplatedatabase::renameLibrary);
    connect(ui_.tableWidget_DB, &NamedRows::deleteClicked, this, &licenceplatedatabase::deleteLibrary);
    connect(ui_.btn_Add, &QPushButton::clicked, this, &licenceplatedatabase::addLibrary);
    connect(ui_.btn_search, &QPushButton::clicked, this, &licenceplatedatabase::search);
    connect(ui_.textEdit, &QLineEdit::returnPressed, ui_.btn_search, &QPushButton::click);
    connect(ui_.btn_LPAdd, &QPushButton::clicked, this, &licenceplatedatabase::addPlate);
    connect(ui_.btn_LPDel, &QPushButton::clicked, this, &licenceplatedatabase::deletePlates);
    connect(ui_.btn_Import, &QPushButton::clicked, this, &licenceplatedatabase::importPlates);
    connect(ui_.btn_Export, &QPushButton::clicked, this, [this] { exportPlates(plates(true)); });
    connect(ui_.btn_ExportAll, &QPushButton::clicked, this, [this] { exportPlates(plates(false)); });
}

// No library is chosen afterwards.
void licenceplatedatabase::refreshData()
{
    PlateLibraryList list;
    libraries_.clear();
    if (cgi().get(CgiItem::LicencePlateDatabase, -1, list) == DeviceResult::Ok)
        libraries_ = list.libraries;
    libraries_.resize(std::min<std::size_t>(libraries_.size(), PlateLibrary::MostLibraries));
    std::vector<NamedRows::Row> rows;
    for (const PlateLibrary& library : libraries_)
        rows.push_back({library.libraryId, library.libraryName, library.libraryId > LastFixedLibrary});
    ui_.tableWidget_DB->showRows(rows);
    libraryChosen();
}

void licenceplatedatabase::libraryChosen()
{
    const std::optional<int> id = ui_.tableWidget_DB->chosen();
    const PlateLibrary* library = id ? findBy(libraries_, &PlateLibrary::libraryId, *id) : nullptr;
    chosen_ = library ? std::optional(library->key()) : std::nullopt;
    enableAll({ui_.btn_search, ui_.btn_LPAdd, ui_.btn_Import}, chosen_.has_value());
    // Nothing must be deleted from the wrong library.
    if (chosen_ && shown_ != chosen_)
        showPlates({});
    enableForChecked(hasChecked());
}

// From the end, since all are checked and cleared from the start, one by one.
bool licenceplatedatabase::hasChecked() const
{
    int row = ui_.tableWidget->rowCount() - 1;
    while (row >= 0 && ui_.tableWidget->item(row, CheckColumn)->checkState() != Qt::Checked)
        --row;
    return row >= 0;
}

void licenceplatedatabase::enableForChecked(bool hasChecked)
{
    ui_.btn_LPDel->setEnabled(hasChecked && chosen_);
    ui_.btn_Export->setEnabled(hasChecked);
}

std::optional<QString> licenceplatedatabase::ask(const QString& title, const QString& label, const QString& name)
{
    LPDatabase dialog(title, label, name, this);
    if (!run(dialog))
        return {};
    if (dialog.text().isEmpty()) {
        warn("K0648_NameCanNotBeEmpty");
        return {};
    }
    return fitUtf8(dialog.text(), PlateLibrary::NameBytes);
}

bool licenceplatedatabase::report(int result)
{
    if (result == DeviceResult::Ok)
        return inform("K4602_LbTitle", "K6403_OperationSuccess");
    warn("K6404_OperationFail");
    return false;
}

void licenceplatedatabase::addLibrary()
{
    const auto name = ask("K0007_Add", "K8041_LPLibraryName");
    if (!name)
        return;
    PlateLibrary library;
    library.libraryName = *name;
    const int result = cgi().run(CgiItem::LicencePlateDatabaseAdd, -1, &library);
    if (result != DeviceResult::Ok)
        return warn(result == PlateLibraryList::Full ? "K8043_LPAddError" : "K0517_AddFail");
    if (inform("K4602_LbTitle", "K0518_AddSuccess"))
        refreshData();
}

void licenceplatedatabase::renameLibrary(int libraryId)
{
    const PlateLibrary* found = findBy(libraries_, &PlateLibrary::libraryId, libraryId);
    PlateLibrary library = found ? *found : PlateLibrary();
    const auto name = ask("K6936_Modify", "K8041_LPLibraryName", library.libraryName);
    if (!name)
        return;
    library.libraryName = *name;
    if (report(cgi().run(CgiItem::LicencePlateDatabaseModify, libraryId - 1, &library)))
        refreshData();
}

void licenceplatedatabase::deleteLibrary(int libraryId)
{
    const PlateLibrary* library = findBy(libraries_, &PlateLibrary::libraryId, libraryId);
    if (!library || !confirm("K4602_LbTitle", "K6156_ConfirmDelete", library->libraryName)
        || !report(cgi().run(CgiItem::LicencePlateDatabaseDelete, libraryId - 1)))
        return;
    refreshData();
    showPlates({});
}

void licenceplatedatabase::search()
{
    showPlates({});
    if (!chosen_)
        return;
    PlateSearch request;
    request.keyword = ui_.textEdit->text();
    const auto found = std::make_shared<PlateList>();
    const auto session = std::make_shared<CgiSession>();
    const auto* wait = DARED::BusyLoading::animate(
        ui_.widget_right, this, [found, session, request, login = loginRecord, library = *chosen_] {
            session->ensureOpen(login.cgiConnection);
            return session->run(CgiItem::LicencePlateDatabaseLPSearch, library, &request, found.get());
        });
    connect(wait, &DARED::BusyLoading::returned, this, [this, found, library = chosen_, search = ++searches_](int result) {
        // Meanwhile the user may have chosen another library, or searched again by keyboard.
        if (library != chosen_ || search != searches_)
            return;
        if (result == DeviceResult::Ok)
            showPlates(found->plates, EmptyList::NothingFound);
        else
            warn("K6404_OperationFail");
    });
}

void licenceplatedatabase::showPlates(const std::vector<QString>& plates, EmptyList whenNone)
{
    QTableWidget* table = ui_.tableWidget;
    shown_ = chosen_;
    sayWhenEmpty(table, whenNone);
    const QSignalBlocker quiet(table);
    table->setRowCount(0);
    table->setRowCount(int(plates.size()));
    for (int row = 0; row < table->rowCount(); ++row) {
        auto* box = new TickItem;
        box->setCheckState(Qt::Unchecked);
        table->setItem(row, CheckColumn, box);
        table->setItem(row, 1, new QTableWidgetItem(QString::number(row + 1)));
        table->setItem(row, PlateColumn, new QTableWidgetItem(plates[std::size_t(row)]));
    }
    enableForChecked(false);
    ui_.btn_ExportAll->setEnabled(!plates.empty());
}

QStringList licenceplatedatabase::plates(bool onlyChecked) const
{
    QStringList plates;
    for (int row = 0; row < ui_.tableWidget->rowCount(); ++row) {
        if (!onlyChecked || ui_.tableWidget->item(row, CheckColumn)->checkState() == Qt::Checked)
            plates << ui_.tableWidget->item(row, PlateColumn)->text();
    }
    return plates;
}

int licenceplatedatabase::send(CgiItem item, const QStringList& plates)
{
    PlateList list;
    for (const QString& plate : plates)
        list.plates.push_back(fitUtf8(plate, PlateList::PlateBytes));
    return cgi().run(item, *chosen_, &list);
}

void licenceplatedatabase::addPlate()
{
    if (!chosen_)
        return;
    const auto plate = ask("K0007_Add", "K8042_LPNo");
    if (plate && report(send(CgiItem::LicencePlateDatabaseLPAdd, {*plate})))
        search();
}

void licenceplatedatabase::deletePlates()
{
    const QStringList checked = plates(true);
    if (chosen_ && !checked.isEmpty() && confirm("K4602_LbTitle", "K6156_ConfirmDelete")
        && report(send(CgiItem::LicencePlateDatabaseLPDelete, checked)))
        search();
}

void licenceplatedatabase::importPlates()
{
    if (!chosen_)
        return;
    const Busy busy(this);
    const QString file = chooseOpenFile(this, translated("K0614_ImportSelect"), QDir::currentPath(), workbooks);
    if (file.isEmpty() || hasEnded())
        return;
    const std::optional<QStringList> plates = readPlates(file);
    if (!plates)
        return warn("K6404_OperationFail");
    report(send(CgiItem::LicencePlateDatabaseLPAdd, *plates));
    if (!hasEnded())
        search();
}

void licenceplatedatabase::exportPlates(const QStringList& plates)
{
    if (plates.isEmpty())
        return;
    const Busy busy(this);
    const QString name = CJTTime::now().isoText().replace(':', '-');
    const QString file = chooseSaveFile(this, translated("K0009_Save"), name, workbooks);
    if (file.isEmpty() || hasEnded())
        return;
    const bool isWritten = writePlates(file, {translated("K4738_No"), translated("K8042_LPNo")}, plates);
    report(isWritten ? DeviceResult::Ok : DeviceResult::NoRecord);
}

LPDatabase::LPDatabase(const QString& title, const QString& label, const QString& text, QWidget* parent)
    : FrameLessDialog(parent, Qt::WindowCloseButtonHint)
    , edit_(makeWidget<LineEditByLimit>(GetMainWidget(), "lineEdit"))
{
    auto* row = new QHBoxLayout(GetMainWidget());
    row->addWidget(makeWidget<QLabel>(GetMainWidget(), "label", label));
    row->addWidget(edit_, 1);
    edit_->setMinimumSize(240, 31);
    Bindings<PlateLibrary>().bindText(edit_, &PlateLibrary::libraryName, PlateLibrary::NameBytes); // limits typing
    edit_->setText(text);
    SetTitle(title);
    SetDefaultButton(3);
    finishForm(this);
}

QString LPDatabase::text() const
{
    return edit_->text();
}
