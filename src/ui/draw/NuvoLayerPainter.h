#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

#include <QPainter>

class QStyleOption;

namespace KDrawHelper {

// A painter that can draw the background of its widget itself. In this case, drawBackGround() calls
// drawLayer().
class CORVANE_EXPORT NuvoLayerPainter : public QPainter
{
public:
    virtual ~NuvoLayerPainter();

    virtual void drawLayer(const QRect& rect, const QString& themeClass, const QStyleOption* option,
                           const KDrawBackGroundExArgs* args) = 0;
    // Returns whether drawBackGround() calls drawLayer() instead of drawing the ordinary background.
    virtual bool isLayerBackground() const = 0;
};

} // namespace KDrawHelper
