#pragma once

class QWidget;

// Forms give their fields sizes for English in a font of this many pixels.
constexpr int FormFont = 14;

// Makes all sizes that the form fixes larger or smaller, as a font is that takes the place of another.
void scaleFields(QWidget* form, double factor);

// Lists, dates and times that the form gives one width may grow with what they have to show.
void letFieldsGrow(QWidget* form);
// Those below each other stay equally wide when one of them grows.
void alignFields(QWidget* form);
