#pragma once

#include "platform/Export.h"

#include <QLinearGradient>

// How a window's shadow fades along its four edges: the same start for every shadow option.
struct CORVANE_EXPORT ShadowEdgeGradients
{
    ShadowEdgeGradients();

    QLinearGradient leftGradient;
    QLinearGradient topGradient;
    QLinearGradient rightGradient;
    QLinearGradient bottomGradient;
};
