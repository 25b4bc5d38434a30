#pragma once

#include "shell/pagetable.h"

#include <QTreeWidget>

constexpr int PageIdRole = Qt::UserRole;

// As wide as its widest text, whatever the language and the font.
class PageTree : public QTreeWidget {
    Q_OBJECT

public:
    using QTreeWidget::QTreeWidget;

    QSize sizeHint() const override;
};

// Fills the tree with what the facts allow. A group without pages is left out.
void buildPageTree(QTreeWidget* tree, TreeFacts facts);

// A tile of the client's icon sheet; empty when it has none.
QIcon treeIcon(int tile);
