#pragma once

#include "platform/Export.h"

class QPainter;
class QStyleOption;
class QWidget;

// Draws the arrow buttons at the ends of a scrolling strip.
class CORVANE_EXPORT KScrollWidgetArrowDrawer
{
public:
    virtual ~KScrollWidgetArrowDrawer();

    virtual void draw(const QStyleOption* option, QPainter* painter, const QWidget* widget) const;
};
