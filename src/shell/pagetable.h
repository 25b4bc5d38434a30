#pragma once

#include "platform/device/context.h"

#include <functional>
#include <set>
#include <vector>

class CommonWidget;
class QWidget;

// What decides which pages a device offers to its user.
struct TreeFacts {
    DeviceContext device;
    bool webDevice = false;
    std::function<bool(int page)> hasPageRight;
    std::set<int> shown; // the pages and groups that the tree has so far
};

// A page of the panel, or a group of pages, which has no creator.
struct PageRow {
    static constexpr int Top = 0;
    static constexpr int Hidden = -1; // no tree item: opened by its identifier only

    using Condition = std::function<bool(const TreeFacts& facts, int page)>;
    using Text = std::function<QString(const TreeFacts& facts)>;
    using Creator = CommonWidget* (*)(QWidget* parent);

    int id;
    int parent;
    Text text;
    int iconTile;
    Condition condition;
    Creator create;
    bool isGroup;
};

// In the order of the tree.
const std::vector<PageRow>& pageTable();
const PageRow* pageRow(int id);
// Null when there is no such page. A page that gets its parent later takes its style twice.
CommonWidget* createPage(int id, QWidget* parent = nullptr);
