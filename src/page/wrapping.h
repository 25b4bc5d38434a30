#pragma once

class QWidget;

// When a form is too wide for the view that it lies in, because of long texts or a large font, its labels wrap.
void wrapToView(QWidget* form);
