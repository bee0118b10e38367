#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

#include <QPainter>

class QStyleOption;

namespace KDrawHelper {

// A painter that may draw the background of its widget in a way of its own; drawBackGround leaves it to such
// a painter.
class CORVANE_EXPORT NuvoLayerPainter : public QPainter
{
public:
    virtual ~NuvoLayerPainter();

    virtual void drawLayer(const QRect& rect, const QString& themeClass, const QStyleOption* option,
                           const KDrawBackGroundExArgs* args) = 0;
    // Whether drawLayer is to be called and not the ordinary background drawn.
    virtual bool isLayerBackground() const = 0;
};

} // namespace KDrawHelper
