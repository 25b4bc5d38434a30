#pragma once

#include <QHeaderView>
#include <QSet>
#include <QTableWidget>

namespace DARED {

// Check boxes in chosen sections. They show by themselves whether all, some or none of the cells below are checked,
// so no page sets them. Tab enters the header, arrow keys move between its boxes, the space bar clicks.
class TableHeaderView : public QHeaderView {
    Q_OBJECT

public:
    TableHeaderView(int column, Qt::Orientation orientation, QWidget* parent = nullptr);

    void setCheckBoxShown(int column, bool shown);
    Qt::CheckState checkState(int column) const;

    void setModel(QAbstractItemModel* model) override;

Q_SIGNALS:
    // The user asks for this state; the cells are the receiver's.
    void columnCheckChanged(int column, Qt::CheckState state);

protected:
    void paintSection(QPainter* painter, const QRect& rect, int column) const override;
    QSize sectionSizeFromContents(int column) const override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    QSize boxSize() const;
    void clickBox(int column);
    // The nearest box from a place in the row, in the direction of the step; -1 when there is none.
    int boxFrom(int place, int step) const;

    QSet<int> boxes_;
    int focused_ = -1;
};

} // namespace DARED

// Screen readers call a tick without a text by its column and the texts of its row.
class TickItem : public QTableWidgetItem {
public:
    using QTableWidgetItem::QTableWidgetItem;

    QVariant data(int role) const override;
};

class CheckBoxHeaderTableWidget : public QTableWidget {
    Q_OBJECT

public:
    explicit CheckBoxHeaderTableWidget(QWidget* parent = nullptr);

    void setShowHeaderCheckbox(int column, bool shown) { header_->setCheckBoxShown(column, shown); }

Q_SIGNALS:
    void headerViewCheckboxChangetSignal(int column, Qt::CheckState state);

private:
    DARED::TableHeaderView* header_;
};

// The check box above the first column checks all its rows.
class TableWidget : public CheckBoxHeaderTableWidget {
    Q_OBJECT

public:
    explicit TableWidget(QWidget* parent = nullptr);
};
