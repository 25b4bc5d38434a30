/*
 * Turns the page table into the tree that the user sees. buildPageTree goes through the rows once,
 * in table order, asks each row's condition and hangs the new item under its group, so a group's
 * row has to come before the rows of its pages. Each item keeps its row's id under PageIdRole, and
 * by that id a chosen item is led back to its row. The width hint is measured from the items in
 * the tree.
 */
#include "shell/pagetree.h"

#include <QIcon>
#include <QPixmap>
#include <QScrollBar>

#include <map>

QIcon treeIcon(int tile)
{
    constexpr int size = 16;
    // Never destroyed: a pixmap must not outlive the application object.
    static std::map<int, QIcon>& icons = *new std::map<int, QIcon>;
    QIcon& icon = icons[tile];
    if (icon.isNull()) // also when the client has added its theme since
        icon = QIcon(QPixmap(":res/default/image/remotetree.png").copy(tile * size, 0, size, size));
    return icon;
}

QSize PageTree::sizeHint() const
{
    if (topLevelItemCount() == 0)
        return QTreeWidget::sizeHint(); // until there are texts
    int widest = 0;
    for (QTreeWidgetItemIterator each(const_cast<PageTree*>(this)); *each; ++each) {
        // A decorated root costs one indentation itself, so a page inside a top-level group counts
        // two: at 20 pixels each its text starts at 40.
        int indents = rootIsDecorated();
        for (const QTreeWidgetItem* parent = (*each)->parent(); parent; parent = parent->parent())
            ++indents;
        widest = std::max(widest, indents * indentation() + sizeHintForIndex(indexFromItem(*each)).width());
    }
    return {widest + verticalScrollBar()->sizeHint().width() + 2 * frameWidth(), QTreeWidget::sizeHint().height()};
}

static QTreeWidgetItem* makeItem(const PageRow& row, const TreeFacts& facts)
{
    auto* item = new QTreeWidgetItem;
    const QString text = row.text(facts);
    item->setText(0, text);
    item->setToolTip(0, text);
    item->setIcon(0, treeIcon(row.iconTile));
    item->setData(0, PageIdRole, row.id);
    return item;
}

void buildPageTree(QTreeWidget* tree, TreeFacts facts)
{
    tree->clear();
    std::map<int, QTreeWidgetItem*> groups;
    for (const PageRow& row : pageTable()) {
        const bool top = row.parent == PageRow::Top;
        // A page whose group was refused is skipped as well, since the group is then missing from
        // groups.
        if (row.parent == PageRow::Hidden || !(top || groups.count(row.parent)) || !row.condition(facts, row.id))
            continue;
        QTreeWidgetItem* item = makeItem(row, facts);
        // Conditions of later rows can ask what is in the tree already. facts is a copy, so the
        // caller's set stays as it was.
        facts.shown.insert(row.id);
        if (row.isGroup)
            groups[row.id] = item;
        if (top)
            tree->addTopLevelItem(item);
        else
            groups[row.parent]->addChild(item);
    }
    // Which groups stayed empty is known only after the last row. Deleting an item also takes it
    // out of its tree.
    for (const auto& [id, item] : groups) {
        if (item->childCount() == 0)
            delete item;
        else
            item->setExpanded(true);
    }
    tree->updateGeometry();
}
