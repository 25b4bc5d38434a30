#pragma once

#include "platform/config/account.h"

#include <QObject>

#include <functional>

class QCheckBox;
class QTableWidget;

// What the user reads for a right such as "NetConfig" or "Backup_07".
QString rightDisplayName(const QString& right);

// Lets the user choose among rights, one by one or with the box for all of them.
class RightsTable : public QObject {
    Q_OBJECT

public:
    using IsRight = std::function<bool(int id)>;

    RightsTable(QCheckBox* all, QTableWidget* table);

    // Shows these rights; all are ticked when nothing says which.
    void offer(const std::vector<CJTRightInfo>& rights, const IsRight& isTicked = {});
    // Asked before the user takes a single right away.
    void setKeeps(const IsRight& keeps) { keeps_ = keeps; }

    std::vector<int> unticked() const;
    // Gives and takes what the user chose. Rights that were not on offer stay.
    void store(std::vector<CJTRightInfo>& held, const std::vector<CJTRightInfo>& known) const;

    bool eventFilter(QObject* table, QEvent* event) override;

private:
    void showNames();
    void showWhetherAll();

    QCheckBox* all_;
    QTableWidget* table_;
    IsRight keeps_;
};
