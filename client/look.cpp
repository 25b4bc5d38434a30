#include "client/look.h"

#include <QApplication>
#include <QFile>
#include <QFont>
#include <QStyle>

void dress()
{
    QApplication::setStyle("fusion");
    // A dark desktop's colours would mix with the style sheet's.
    QPalette palette = QApplication::style()->standardPalette();
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) {
        palette.setColor(role, QColor(0x1f2a3a));
        palette.setColor(QPalette::Disabled, role, QColor(0x626e7e));
    }
    palette.setColor(QPalette::Highlight, QColor(0x1a66c2));
    palette.setColor(QPalette::HighlightedText, Qt::white);
    QApplication::setPalette(palette);
    QFont font = QApplication::font();
    font.setFamilies({"Inter", "DejaVu Sans"});
    font.setStyleStrategy(QFont::PreferNoShaping); // ligatures would take a fifth of the time that pages need to open
    if (QGuiApplication::platformName() == "offscreen") // Qt's own size there is larger than any desktop's
        font.setPointSizeF(9.75); // 13 pixels
    QApplication::setFont(font); // not in the style sheet, which would set it again for each widget
    QFile styleSheet(":/theme/panel.qss");
    if (styleSheet.open(QFile::ReadOnly))
        qApp->setStyleSheet(QString::fromUtf8(styleSheet.readAll()));
}
