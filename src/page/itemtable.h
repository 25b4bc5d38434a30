#pragma once

#include "page/readonlytable.h"

#include <QPushButton>
#include <QTableWidget>

// Ties a read-only table to what a device has several of, such as disks. What is chosen stays chosen, wherever a
// later reading has it.
template <class Item>
class ItemTable {
public:
    struct Column {
        Column(const char* title, const std::function<TableCell(const Item&)>& text,
               const std::function<void(const Item&)>& press = nullptr)
            : title(title)
            , text(text)
            , press(press)
        {
        }

        QString title; // a key
        std::function<TableCell(const Item&)> text;
        // Makes the texts keys of buttons that do this with their item. An item without a text has none. Only the
        // last column can have buttons.
        std::function<void(const Item&)> press;
    };

    ItemTable() = default;
    ItemTable(const ItemTable&) = delete;
    ItemTable& operator=(const ItemTable&) = delete;

    // The number tells one item from another.
    void bind(QTableWidget* table, int Item::*number, const std::vector<Column>& columns)
    {
        table_ = table;
        number_ = number;
        columns_ = columns;
        std::vector<QString> titles;
        for (const Column& column : columns)
            titles.push_back(column.title);
        setUpReadOnlyTable(table, titles);
        QObject::connect(table, &QTableWidget::itemSelectionChanged, table, [this] { updateButtons(); });
    }

    // The button works only while an item is chosen for which the condition holds.
    void bindButton(QPushButton* button, const std::function<bool(const Item&)>& condition)
    {
        buttons_.emplace_back(button, condition);
        updateButtons();
    }

    void show(const std::vector<Item>& items)
    {
        items_ = items;
        std::vector<std::vector<TableCell>> rows;
        std::vector<int> numbers;
        for (const Item& item : items) {
            numbers.push_back(item.*number_);
            rows.emplace_back();
            for (const Column& column : columns_)
                rows.back().push_back(column.press ? TableCell(isEmpty(column, item) ? "--" : "") : column.text(item));
        }
        showRows(table_, rows, numbers);
        if (columns_.back().press)
            showRowButtons(columns_.back());
        updateButtons();
    }

    const Item* at(int row) const { return elementAt(items_, row); }
    // The first of them where several can be chosen, null for none.
    const Item* chosen() const { return at(selectedRow(table_)); }
    std::set<int> chosenNumbers() const { return selectedNumbers(table_); }

private:
    static bool isEmpty(const Column& column, const Item& item) { return column.text(item).text.isEmpty(); }

    void showRowButtons(const Column& column)
    {
        for (int row = 0; row < table_->rowCount(); ++row) {
            const Item item = *at(row);
            table_->removeCellWidget(row, table_->columnCount() - 1);
            if (!isEmpty(column, item))
                QObject::connect(addButton(table_, row, column.text(item).text), &QPushButton::clicked, table_,
                                 [press = column.press, item] { press(item); });
        }
    }

    void updateButtons()
    {
        const Item* item = chosen();
        for (const auto& [button, condition] : buttons_)
            button->setEnabled(item && condition(*item));
    }

    QTableWidget* table_ = nullptr;
    int Item::*number_ = nullptr;
    std::vector<Column> columns_;
    std::vector<std::pair<QPushButton*, std::function<bool(const Item&)>>> buttons_;
    std::vector<Item> items_;
};
