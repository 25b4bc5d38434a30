#pragma once

#include <QVariant>

#include <functional>
#include <set>
#include <vector>

class QPushButton;
class QTableWidget;
class QWidget;

// A value as it stands, or a key that follows the language.
struct TableCell {
    TableCell(const QString& value) : text(value) {}
    TableCell(int number) : text(QString::number(number)) {}

    static TableCell key(const QString& key)
    {
        TableCell cell(key);
        cell.isKey = true;
        return cell;
    }

    QString text;
    bool isKey = false;
};

// For a function that describes something by a key.
template <class Text>
auto asKey(Text text)
{
    return [text](const auto& item) { return TableCell::key(text(item)); };
}

// A table that only shows what the device says. Titles are keys.
void setUpReadOnlyTable(QTableWidget* table, const std::vector<QString>& titles);

// Replaces the contents in place: a table that is read again and again keeps its scroll position and selection.
void showRows(QTableWidget* table, const std::vector<std::vector<TableCell>>& rows);
// The same for rows with numbers of their own: the selection stays with its numbers, wherever they are now.
void showRows(QTableWidget* table, const std::vector<std::vector<TableCell>>& rows, const std::vector<int>& numbers);
void showRow(QTableWidget* table, int row, const std::vector<TableCell>& cells);
// The cells of this column are links: a click, or Enter on one, opens its row.
void setLinkColumn(QTableWidget* table, int column, const std::function<void(int row)>& open);
// A button in the last column, with room around it. The text is a key.
QPushButton* addButton(QTableWidget* table, int row, const QString& text);
// The row that the user has chosen, -1 for none.
int selectedRow(const QTableWidget* table);
// These work only while a row is chosen.
void enableWithRow(const QTableWidget* table, const std::vector<QWidget*>& widgets);
std::set<int> selectedNumbers(const QTableWidget* table);
