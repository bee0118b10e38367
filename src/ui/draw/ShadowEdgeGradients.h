#pragma once

#include "platform/Export.h"

#include <QLinearGradient>

// The gradients of a window's shadow along its four edges. They are initially the same for every shadow.
struct CORVANE_EXPORT ShadowEdgeGradients
{
    ShadowEdgeGradients();

    QLinearGradient leftGradient;
    QLinearGradient topGradient;
    QLinearGradient rightGradient;
    QLinearGradient bottomGradient;
};
