#pragma once

#include <QString>

class autoHideLabel;

// Says in a note line how an action went. A note goes after a while, unless it stays until the next.
void showNote(autoHideLabel* label, const QString& key, bool isError, bool stays = false);
