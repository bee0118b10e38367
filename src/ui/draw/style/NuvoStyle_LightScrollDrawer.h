#pragma once

#include "platform/Export.h"

#include <QStyle>

class QStyleOptionSlider;

// The light look of a scroll bar: thin, without arrow buttons, with a flat capsule as its handle. A property
// of the scroll bar turns it on, and the application style then uses this class for the whole bar.
class CORVANE_EXPORT NuvoStyle_LightScrollDrawer
{
public:
    static bool addStyleHint(QWidget* scrollBar);
    static bool removeStyleHint(QWidget* scrollBar);
    static bool checkStyleHint(const QWidget* scrollBar);

    // Returns 1 or 2. Version 2 reads the handle's colours, margins and minimum length from the scroll bar's
    // theme class.
    static int drawerVersion(const QWidget* scrollBar);
    static void setDrawerVersion(QWidget* scrollBar, int version);

    static void draw(QPainter* painter, const QStyleOption* option, const QWidget* scrollBar);
    static void drawV1(QPainter* painter, const QStyleOption* option, const QWidget* scrollBar);
    static void drawV2(QPainter* painter, const QStyleOption* option, const QWidget* scrollBar);

    static int pixelMetric(QStyle::PixelMetric metric, const QStyleOption* option, const QWidget* scrollBar);
    static QSize sizeFromContents(const QStyleOption* option, const QSize& contentsSize,
                                  const QWidget* scrollBar);
    static QRect subControlRect(const QStyleOption* option, QStyle::SubControl subControl,
                                const QWidget* scrollBar);
    static int thickness();

private:
    static QRect rectForSubControl(const QStyleOptionSlider* option, QStyle::SubControl subControl,
                                   int sliderLength);
    // Draws the handle, whose round ends are outside the rectangle.
    static void drawHandle(QPainter* painter, const QRect& rect, Qt::Orientation orientation,
                           const QColor& color);
};
