#pragma once

class QWidget;

// For each page and dialog, once it has its widgets: texts in the user's language (page/texts.h), and a layout that
// follows these texts, the font and the window.
void finishForm(QWidget* form);
