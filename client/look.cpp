#include "client/look.h"

#include <QApplication>
#include <QFile>
#include <QFont>
#include <QStyle>

void dress()
{
    QApplication::setStyle("fusion");
    // A dark desktop's colours would mix with the style sheet's.
    QApplication::setPalette(QApplication::style()->standardPalette());
    if (QGuiApplication::platformName() == "offscreen") { // Qt's own size there is larger than any desktop's
        QFont font = QApplication::font();
        font.setPointSizeF(9.75); // 13 pixels
        QApplication::setFont(font);
    }
    QFile styleSheet(":/theme/panel.qss");
    if (styleSheet.open(QFile::ReadOnly))
        qApp->setStyleSheet(QString::fromUtf8(styleSheet.readAll()));
}
