#pragma once

class QWidget;

// Lets Tab go through the form as it is read: row by row, and beside a tall widget column by column. A widget
// that floats above the others names the one in its own place by the property "place".
void orderTabsAsLaidOut(QWidget* form);
