#pragma once

#include "platform/Export.h"
#include "ui/draw/ShadowEdgeGradients.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QColor>
#include <QPixmap>
#include <QRadialGradient>

// The soft shadow around a window. The gradients run from the window outwards.
class CORVANE_EXPORT NuvoStyleOptionShadowBorder : public KStyleOptionBase<QStyleOption, 0xF02>,
                                                   public ShadowEdgeGradients
{
public:
    enum ShadowStyle { GradientStrips, ConcentricRings };

    explicit NuvoStyleOptionShadowBorder(int version = Version);

    // Removes the painted shadow. Call after changing what it shows.
    void clearCache();

    int captionHeight = 0;
    int shadowWidth = 10;
    QPoint shadowOffset;
    double opacity = 1.0;
    QRect borderRect; // the window's rectangle, in the shadow's coordinates
    int radius = 0;
    int layeredRadius = 0;
    bool drawInnerLine = false;
    bool drawShadow = false;
    bool hasBorder = false; // whether there is a border in activeBorderColor
    bool roundBorder = false;
    bool outside = false; // whether the shadow is around the rectangle instead of inside it
    bool layered = false;
    bool squareCorners = false;
    bool borderInset = false;
    bool grabHostCorners = false;
    bool cornerShrinkedHost = false;
    bool intrusionDisplayed = false;
    bool cacheBypass = false;
    bool useCache = false;
    QRadialGradient topLeftGradient;
    QRadialGradient topRightGradient;
    QRadialGradient bottomLeftGradient;
    QRadialGradient bottomRightGradient;
    // The gradients between the corners of the window's rectangle and its rounded outline.
    QRadialGradient topLeftInnerGradient;
    QRadialGradient topRightInnerGradient;
    QRadialGradient bottomLeftInnerGradient;
    QRadialGradient bottomRightInnerGradient;
    int shadowStyle = GradientStrips;
    int blendLeft = 30;
    int blendTop = 30;
    int blendRight = 30;
    int blendBottom = 15;
    int cornerExtent = 0;
    QColor borderColor = QColor(0xDE, 0xDE, 0xE0);
    QColor activeBorderColor = QColor(0x43, 0x7C, 0xC3);
    QColor ringShadowColor;
    QColor cornerShrinkedHostBackgroundColor;
    QColor cornerShrinkedHostBorderColor;
    mutable QPixmap cache; // the painted shadow, set by the style
};
