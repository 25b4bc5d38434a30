/*
 * Lets the user pick one channel group from a list with check marks, and shows a longer text
 * read-only in a second dialog. The marks themselves hold the choice: a change to one of them goes
 * through checkOnly, which leaves a single row marked, and the caller asks choice() once the
 * dialog has been run.
 */
#include "pages/system/tourdialogs.h"

#include "dialogs/formparts.h"
#include "page/form.h"
#include "platform/base/values.h"

#include <QHeaderView>
#include <QSignalBlocker>
#include <QTableWidget>
#include <QTextEdit>

selectViewGroup::selectViewGroup(const QString& title, const std::vector<Choice>& choices, const QVariant& value,
                                 QWidget* parent)
    : CustomFrame(parent)
    , table_(new QTableWidget(int(choices.size()), 1, this))
{
    table_->setObjectName("tableWidget");
    table_->setMinimumSize(300, 360);
    table_->setEditTriggers(QTableWidget::NoEditTriggers);
    table_->verticalHeader()->hide();
    table_->horizontalHeader()->setStretchLastSection(true);
    auto* header = new QTableWidgetItem;
    setTextKey(header, "K6375_ViewCombines");
    table_->setHorizontalHeaderItem(0, header);
    // Null if the value isn't among the choices, and the first row is then checked. The loop
    // compares addresses and not values, so just one row is checked even if two have the same
    // value. An empty list never reaches front().
    const Choice* begin = findBy(choices, &Choice::value, value);
    for (int row = 0; row < table_->rowCount(); ++row) {
        const Choice& choice = choices[std::size_t(row)];
        auto* item = new QTableWidgetItem(choice.text);
        item->setData(Qt::UserRole, choice.value);
        item->setCheckState(&choice == (begin ? begin : &choices.front()) ? Qt::Checked : Qt::Unchecked);
        table_->setItem(row, 0, item);
    }
    connect(table_, &QTableWidget::itemChanged, this, [this](QTableWidgetItem* item) {
        // If row 0 is checked and the user checks row 2, chosenRow_ becomes 2 and checkOnly clears
        // row 0.
        if (item->checkState() == Qt::Checked)
            chosenRow_ = item->row();
        // The user's choice moves, but can't be taken back.
        if (item->row() == chosenRow_)
            checkOnly(chosenRow_);
    });

    auto* column = new QVBoxLayout(this);
    column->addWidget(table_);
    column->addLayout(makeConfirmRow(this, [this] { accept(); }));
    setWindowTitle(title);
    finishForm(this);
}

void selectViewGroup::checkOnly(int chosen)
{
    // Without this, each mark changed here would send itemChanged and enter the handler again.
    const QSignalBlocker quiet(table_);
    for (int row = 0; row < table_->rowCount(); ++row)
        table_->item(row, 0)->setCheckState(row == chosen ? Qt::Checked : Qt::Unchecked);
}

QVariant selectViewGroup::choice() const
{
    for (int row = 0; row < table_->rowCount(); ++row) {
        if (table_->item(row, 0)->checkState() == Qt::Checked)
            return table_->item(row, 0)->data(Qt::UserRole);
    }
    // An empty list ends here. The invalid value tells the caller that there is no choice.
    return {};
}

showMultiViewMode::showMultiViewMode(const QString& text, QWidget* parent)
    : CustomFrame(parent)
{
    auto* edit = makeWidget<QTextEdit>(this, "textEdit", text);
    edit->setReadOnly(true);
    edit->setMinimumSize(480, 400);
    auto* column = new QVBoxLayout(this);
    column->addWidget(edit);
    setWindowTitle("K6375_ViewCombines");
    finishForm(this);
}
