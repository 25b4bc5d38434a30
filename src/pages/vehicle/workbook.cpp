/*
 * Writes a list of plates into a new workbook and reads such a list back. Writing goes through
 * libxlsxwriter into a temporary folder, and the finished bytes then pass through a QSaveFile, so
 * the target is replaced in one step or stays as it was. Reading opens the workbook as a zip
 * archive, loads the shared texts, finds the part of the first sheet through its relation and
 * walks that sheet's XML once. The shared texts must come before the sheet, since its cells may
 * hold just an index into them.
 */
#include "pages/vehicle/workbook.h"

#include "platform/base/values.h"

#include <KZip>
#include <QFile>
#include <QSaveFile>
#include <QTemporaryDir>
#include <QXmlStreamReader>
#include <xlsxwriter.h>

#include <map>
#include <memory>

namespace {

constexpr int PlateColumn = 1; // B
constexpr int MostRows = 1 << 20; // of a sheet

// A small file may unpack to more than the memory holds. A part that is too long for plates is cut, which no XML
// survives.
QByteArray partOf(const KZip& workbook, const QString& path)
{
    // 16 * 1,048,576 = 16,777,216 bytes, counted after unpacking.
    constexpr int mostBytes = 16 << 20;
    // A missing part gives an empty array. The device belongs to the caller, hence the unique_ptr.
    const KArchiveFile* file = workbook.directory()->file(path);
    const std::unique_ptr<QIODevice> part(file ? file->createDevice() : nullptr);
    return part ? part->read(mostBytes) : QByteArray();
}

// The parts of a workbook name each other by relations.
QString firstSheet(const KZip& workbook)
{
    // The prefix of the id attribute is up to the program that wrote the file, so the attribute is
    // looked up by namespace.
    const QString relation = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";
    QXmlStreamReader book(partOf(workbook, "xl/workbook.xml"));
    QString id;
    while (id.isEmpty() && !book.atEnd()) {
        if (book.readNext() == QXmlStreamReader::StartElement && book.name() == "sheet")
            id = book.attributes().value(relation, "id").toString();
    }
    QXmlStreamReader relations(partOf(workbook, "xl/_rels/workbook.xml.rels"));
    while (!relations.atEnd()) {
        if (relations.readNext() != QXmlStreamReader::StartElement || relations.attributes().value("Id") != id)
            continue;
        const QString target = relations.attributes().value("Target").toString();
        // "/xl/worksheets/sheet1.xml" counts from the root of the archive and loses its slash;
        // "worksheets/sheet1.xml" counts from the folder of workbook.xml and gets "xl/" in front.
        return target.startsWith('/') ? target.mid(1) : "xl/" + target;
    }
    return {};
}

// The text of a cell or of an entry of the shared texts, which may come in pieces with formats and reading aids.
QString readText(QXmlStreamReader& xml)
{
    QString text;
    // The caller has just entered the element, so depth starts at 1. Reading a text or skipping an
    // element consumes its end tag too, so runs ("r") alone raise the depth. Two runs with "AB"
    // and "12" take it through 2, 1, 2, 1, 0 and give "AB12".
    for (int depth = 1; depth > 0 && !xml.atEnd();) {
        const auto token = xml.readNext();
        if (token == QXmlStreamReader::EndElement)
            --depth;
        else if (token != QXmlStreamReader::StartElement)
            continue;
        else if (xml.name() == "t")
            text += xml.readElementText();
        else if (xml.name() == "r")
            ++depth;
        else
            xml.skipCurrentElement();
    }
    return text;
}

// Nothing when they can't be read. A workbook may have none.
std::optional<std::vector<QString>> sharedTexts(const KZip& workbook)
{
    const QByteArray part = partOf(workbook, "xl/sharedStrings.xml");
    std::vector<QString> texts;
    QXmlStreamReader xml(part);
    while (!xml.atEnd()) {
        if (xml.readNext() == QXmlStreamReader::StartElement && xml.name() == "si")
            texts.push_back(readText(xml));
    }
    // An empty part is an error to the XML reader as well, but here it means that there are no
    // shared texts.
    return xml.hasError() && !part.isEmpty() ? std::nullopt : std::optional(texts);
}

QString readCell(QXmlStreamReader& xml, const std::vector<QString>& shared)
{
    // Attributes are gone once the reader moves on, so the type is taken first.
    const QString type = xml.attributes().value("t").toString();
    QString value;
    while (xml.readNextStartElement()) {
        if (xml.name() == "v")
            value = xml.readElementText();
        else if (xml.name() == "is")
            value = readText(xml);
        else
            xml.skipCurrentElement();
    }
    if (type == "s") {
        const QString* text = elementAt(shared, value.toInt());
        return text ? *text : QString();
    }
    bool isNumber = false;
    const double number = value.toDouble(&isNumber);
    // Plates of digits may be stored as numbers, even as "1.2345E4", which becomes "12345". Other
    // types keep their text, so "007" keeps its zeros.
    return isNumber && (type.isEmpty() || type == "n") ? QString::number(number, 'g', 15) : value;
}

// The writer knows files only.
bool writeWorkbook(const QString& file, const QStringList& headers, const QStringList& plates)
{
    lxw_workbook* book = workbook_new(QFile::encodeName(file).constData());
    if (!book)
        return false;
    lxw_worksheet* sheet = workbook_add_worksheet(book, nullptr);
    lxw_format* bold = workbook_add_format(book);
    format_set_font_size(bold, 12);
    format_set_bold(bold);
    format_set_align(bold, LXW_ALIGN_LEFT);
    format_set_align(bold, LXW_ALIGN_VERTICAL_CENTER);
    format_set_border_color(bold, LXW_COLOR_BLACK);
    bool isWhole = true;
    const auto write = [&](int row, int column, const QString& text, lxw_format* format) {
        const QByteArray utf8 = text.toUtf8();
        isWhole &= worksheet_write_string(sheet, lxw_row_t(row), lxw_col_t(column), utf8.constData(), format)
            == LXW_NO_ERROR;
    };
    for (int column = 0; column < headers.size(); ++column)
        write(0, column, headers[column], bold);
    for (int i = 0; i < plates.size(); ++i) {
        write(i + 1, 0, QString::number(i + 1), nullptr);
        write(i + 1, PlateColumn, plates[i], nullptr);
    }
    // Closing also frees the book, so it comes first in the condition and runs even after a failed
    // cell.
    return workbook_close(book) == LXW_NO_ERROR && isWhole;
}

}

bool writePlates(const QString& file, const QStringList& headers, const QStringList& plates)
{
    const QTemporaryDir folder;
    QFile whole(folder.filePath("plates.xlsx"));
    QSaveFile target(file);
    if (!folder.isValid() || !writeWorkbook(whole.fileName(), headers, plates) || !whole.open(QFile::ReadOnly)
        || !target.open(QFile::WriteOnly))
        return false;
    const QByteArray content = whole.readAll();
    // Without commit() the old file stays.
    return target.write(content) == content.size() && target.commit();
}

std::optional<QStringList> readPlates(const QString& file)
{
    KZip workbook(file);
    if (!workbook.open(QIODevice::ReadOnly))
        return {};
    const std::optional<std::vector<QString>> shared = sharedTexts(workbook);
    if (!shared)
        return {};
    QXmlStreamReader xml(partOf(workbook, firstSheet(workbook)));
    std::map<int, QString> plates; // by row, counted from 1
    int row = 0;
    int column = 0;
    int lastRow = 0;
    while (!xml.atEnd()) {
        if (xml.readNext() != QXmlStreamReader::StartElement)
            continue;
        // Rows and cells that don't say where they are follow the one before.
        if (xml.name() == "row") {
            const int number = xml.attributes().value("r").toInt();
            // The cap of 1,048,577 keeps the count from overflowing and still fails the check
            // against MostRows below.
            row = std::min(number > 0 ? number : row + 1, MostRows + 1);
            column = 0;
        } else if (xml.name() == "c") {
            const QString place = xml.attributes().value("r").toString();
            // In row 7 the place must be "B7". Without a place, the second cell of the row counts,
            // where column is 1.
            const bool isPlate = place.isEmpty() ? column == PlateColumn : place == 'B' + QString::number(row);
            ++column;
            const QString text = readCell(xml, *shared);
            // Text in any column extends the list, so a numbered row without a plate still counts.
            if (!text.isEmpty())
                lastRow = std::max(lastRow, row);
            if (isPlate && !text.isEmpty())
                plates[row] = text;
        }
    }
    if (xml.hasError() || lastRow < 2 || lastRow > MostRows)
        return {};
    QStringList found;
    // Rows without a plate give empty strings, which keeps entry i at row i + 2.
    for (int each = 2; each <= lastRow; ++each)
        found << plates[each];
    return found;
}
