#include "ui/draw/StandardFaces.h"

#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/NuvoStyle.h"
#include "ui/draw/kuiopt.h"

#include <QPainter>
#include <QStyleOption>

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

bool StandardFaces::drawEditorFace(QPainter* painter, const QString& themeClass, const QStyleOption* option)
{
    QStyleOption face = *option;
    face.state &= ~(QStyle::State_Sunken | QStyle::State_Selected);
    if (option->state & QStyle::State_HasFocus)
        face.state &= ~QStyle::State_MouseOver;
    return drawFace(painter, option->rect, themeClass, &face);
}

bool StandardFaces::drawFocusRing(QPainter* painter, const QRect& rect, const QStyleOption* option)
{
    const QColor ring = color(QStringLiteral("NuvoFocusFrame"), QStringLiteral("border"));
    const QStyle::State shown = QStyle::State_HasFocus | QStyle::State_KeyboardFocusChange;
    if (ring.isValid() && (option->state & shown) == shown)
        drawRoundedRectBorder(*painter, rect, int(NuvoStyle::dpiScaled(3)), ring,
                              int(NuvoStyle::dpiScaled(1)));
    return ring.isValid();
}

void StandardFaces::drawMark(QPainter* painter, StyleMark mark, const QRect& area, const QColor& color)
{
    // The mark itself covers 7 of the 16 units, so that a small area gets a small one.
    const int size = qMin(int(NuvoStyle::dpiScaled(16)), qMin(area.width(), area.height()) * 16 / 7);
    drawStyleMark(painter, mark, kuiopt::calcCenterRect(area, QSize(size, size)), color);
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
