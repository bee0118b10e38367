#pragma once

#include "platform/Export.h"

#include <QStyle>

class NuvoStyle;

// The frame of a list widget with a round background instead of a line. A property of the list turns it on.
class CORVANE_EXPORT NuvoStyle_ListWidgetDrawer
{
public:
    static bool addStyleHint(QWidget* list);
    static bool checkStyleHint(const QWidget* list);

    static void drawPrimitive(const NuvoStyle* style, QStyle::PrimitiveElement element,
                              const QStyleOption* option, QPainter* painter, const QWidget* list);
    static int pixelMetric(const NuvoStyle* style, QStyle::PixelMetric metric, const QStyleOption* option,
                           const QWidget* list);
};
