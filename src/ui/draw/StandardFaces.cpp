#include "ui/draw/StandardFaces.h"

#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/NuvoStyle.h"
#include "ui/draw/kuiopt.h"

#include <QPainter>

using namespace KDrawHelper;

QColor StandardFaces::color(const QString& themeClass, const QString& property, const QStyleOption* option)
{
    return getColorFromTheme(themeClass, tryGetColorPropertyName(themeClass, property, QString(), option),
                             QColor());
}

QColor StandardFaces::arrowColor(bool enabled)
{
    return color(QStringLiteral("arrow"),
                 enabled ? QStringLiteral("arrow-enable") : QStringLiteral("arrow-disable"));
}

bool StandardFaces::drawFace(QPainter* painter, const QRect& rect, const QString& themeClass,
                             const QStyleOption* option, const QString& prefix, int radius)
{
    if (!hasThemeClass(themeClass))
        return false;
    KDrawBackGroundExArgs look;
    look.propPrefix = prefix;
    look.fixedGeometry = radius >= 0;
    look.radius = qMax(0, radius);
    drawBackGround(painter, rect, themeClass, option, look);
    return true;
}

void StandardFaces::drawMark(QPainter* painter, StyleMark mark, const QRect& area, const QColor& color)
{
    drawStyleMark(painter, mark, kuiopt::calcCenterRect(area, NuvoStyle::dpiScaledSize(16, 16)), color);
}

void StandardFaces::fillRound(QPainter* painter, const QRectF& rect, const QColor& color)
{
    const double radius = qMin(rect.width(), rect.height()) / 2;
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(Qt::NoPen);
    painter->setBrush(color);
    painter->drawRoundedRect(rect, radius, radius);
    painter->restore();
}
