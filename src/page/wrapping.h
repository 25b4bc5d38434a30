#pragma once

class QWidget;

// When a form is too wide for the view that it lies in, because of long texts or a large font, its labels wrap, and
// then its columns and fields get narrower.
void wrapToView(QWidget* form);
