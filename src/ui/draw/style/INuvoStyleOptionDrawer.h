#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QObject>
#include <QRect>
#include <QString>
#include <QStyle>

class QPainter;
class QStyleOption;

// A widget that does its own drawing when the application style is asked to draw it. Derive from this class
// and QWidget, and add it to Q_INTERFACES.
class CORVANE_EXPORT INuvoStyleOptionDrawer
{
public:
    virtual ~INuvoStyleOptionDrawer();

    virtual void styledDraw(const QStyleOption* option, QPainter* painter) const = 0;
    virtual QString styledAdjustedThemeProperty(const QString& property);
    virtual QRect styledAdjustedRect(const QRect& rect, QStyle::SubControl subControl);

    // Returns the rectangle of the frame that shows the keyboard focus.
    virtual QRect styledAdjustedFocusRect(const QRect& rect);
    virtual int styledAdjustedFocusBorderRadius(int radius) const;
    virtual int styledAdjustedFocusRoundFlag(int flags) const;
    virtual QColor styledAdjustedFocusFrameShadowColor(const QColor& color);
};

Q_DECLARE_INTERFACE(INuvoStyleOptionDrawer, "INuvoStyleOptionDrawer")
