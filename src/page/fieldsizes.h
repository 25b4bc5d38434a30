#pragma once

class QWidget;

// Forms fix the sizes of many fields, for a font of usual size. This makes them fit the form's own.
void fitFieldsToFont(QWidget* form);

// Lists, dates and times that the form gives one width may grow with what they have to show.
void letFieldsGrow(QWidget* form);
// Those below each other stay equally wide when one of them grows.
void alignFields(QWidget* form);
