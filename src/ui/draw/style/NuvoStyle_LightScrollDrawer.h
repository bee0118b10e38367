#pragma once

#include "platform/Export.h"

#include <QStyle>

class QStyleOptionSlider;

// The light look of a scroll bar: thin, without arrow buttons, its handle a flat capsule. A scroll bar asks
// for it through a property, and the application style then leaves everything about that bar to this class.
class CORVANE_EXPORT NuvoStyle_LightScrollDrawer
{
public:
    static bool addStyleHint(QWidget* scrollBar);
    static bool removeStyleHint(QWidget* scrollBar);
    static bool checkStyleHint(const QWidget* scrollBar);

    // Version 1, or version 2, whose handle takes colours, margins and a least length from the bar's own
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
    // The round ends, outside the rectangle.
    static void drawHandle(QPainter* painter, const QRect& rect, Qt::Orientation orientation,
                           const QColor& color);
};
