#pragma once

#include "page/texts.h"
#include "platform/face/search.h"

// What is known of the people in the face databases, in words.

std::vector<Choice> sexChoices();
// For any of these the user may be asked for a number.
std::vector<Choice> certificateChoices();
// With a choice for 0 before them.
std::vector<Choice> orNone(const char* none, std::vector<Choice> choices);
// The key for a value; empty for an unknown one.
QString textFor(const std::vector<Choice>& choices, int value);

// The person whom the name of a picture file tells of: name, sex, birthday, province, city, kind and number of
// a document and contact, joined by "_". Words are those of the user's language.
FacePictureInfo personFromFile(const QString& path);
