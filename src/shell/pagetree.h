#pragma once

#include "shell/pagetable.h"

class QIcon;
class QTreeWidget;

constexpr int PageIdRole = Qt::UserRole;

// Fills the tree with what the facts allow. A group without pages is left out.
void buildPageTree(QTreeWidget* tree, TreeFacts facts);

// A tile of the client's icon sheet; empty when it has none.
QIcon treeIcon(int tile);
