#pragma once

#include <QString>

#include <algorithm>

// Host names and certificates take printable ASCII without the backquote.
inline bool isPlainText(const QString& text)
{
    return std::all_of(text.begin(), text.end(), [](QChar c) { return c >= ' ' && c <= '~' && c != '`'; });
}
