#include "platform/kit/style.h"

#include <QGuiApplication>
#include <QPalette>

QColor DARED::Customization::GetUxColor(const QString& name, const QColor& fallback)
{
    if (name == "UX_CanvasBackground")
        return QGuiApplication::palette().color(QPalette::Window);
    if (name == "UX_CanvasBackgroundLight")
        return QGuiApplication::palette().color(QPalette::Base);
    return fallback;
}
