/*
 * Supplies the default adjustments for widgets that draw themselves: each hands back the value it
 * was given, except that a negative focus radius is raised to zero, so a widget overrides just
 * what it wants to change.
 */
#include "ui/draw/style/INuvoStyleOptionDrawer.h"

INuvoStyleOptionDrawer::~INuvoStyleOptionDrawer() = default;

QString INuvoStyleOptionDrawer::styledAdjustedThemeProperty(const QString& property)
{
    return property;
}

QRect INuvoStyleOptionDrawer::styledAdjustedRect(const QRect& rect, QStyle::SubControl)
{
    return rect;
}

QRect INuvoStyleOptionDrawer::styledAdjustedFocusRect(const QRect& rect)
{
    return rect;
}

int INuvoStyleOptionDrawer::styledAdjustedFocusBorderRadius(int radius) const
{
    // A radius of -1 becomes 0, while 4 stays 4.
    return qMax(radius, 0);
}

int INuvoStyleOptionDrawer::styledAdjustedFocusRoundFlag(int flags) const
{
    return flags;
}

QColor INuvoStyleOptionDrawer::styledAdjustedFocusFrameShadowColor(const QColor& color)
{
    return color;
}
