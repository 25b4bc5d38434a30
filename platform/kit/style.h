#pragma once

#include <QColor>
#include <QString>

// What the client's style says to those who draw for themselves.

namespace DARED {

struct Customization {
    static QColor GetUxColor(const QString& name, const QColor& fallback);
};

} // namespace DARED

struct KELPUtility {
    // Ends in a separator.
    static QString GetStyleFolder() { return QStringLiteral(":res/default/"); }
};
