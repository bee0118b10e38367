/*
 * Multiplies design pixels by the factor from NuvoStyle::dpi(). The variants for Qt's geometry
 * types scale each number through dpiScaled and cut off the fraction.
 */
#include "ui/draw/style/NuvoStyleForCEF.h"

#include "ui/draw/style/NuvoStyle.h"

double NuvoStyleForCEF::dpi()
{
    return NuvoStyle::dpi();
}

double NuvoStyleForCEF::dpiScaled(double value)
{
    return dpi() * value;
}

QMargins NuvoStyleForCEF::dpiScaledMargins(const QMargins& margins)
{
    return QMargins(int(dpiScaled(margins.left())), int(dpiScaled(margins.top())),
                    int(dpiScaled(margins.right())), int(dpiScaled(margins.bottom())));
}

QPoint NuvoStyleForCEF::dpiScaledPoint(const QPoint& point)
{
    return QPoint(int(dpiScaled(point.x())), int(dpiScaled(point.y())));
}

// Position and size are truncated separately. At 1.5, x = 1 and width = 3 become 1 and 4.
QRect NuvoStyleForCEF::dpiScaledRect(const QRect& rect)
{
    return QRect(dpiScaledPoint(rect.topLeft()), dpiScaledSize(rect.size()));
}

QSize NuvoStyleForCEF::dpiScaledSize(const QSize& size)
{
    return QSize(int(dpiScaled(size.width())), int(dpiScaled(size.height())));
}
