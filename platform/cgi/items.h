#pragma once

#include <QObject>

namespace Cgi {
Q_NAMESPACE

enum Item {
    SmartReject,
    SmartExclude,
    SmartPlan,
    SmartChoice,
    CloudAccount,
    UnbindCloudAccount,
};
Q_ENUM_NS(Item)
}

using CgiItem = Cgi::Item;

enum class CgiVerb { Get, Set, Run };

struct CgiCall {
    CgiVerb verb;
    CgiItem item;
    int key = -1;
    int subKey = -1;
};
