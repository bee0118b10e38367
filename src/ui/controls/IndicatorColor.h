#pragma once

#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperTheme.h"

// The colour of the signs on buttons that make a value larger or smaller.
inline QColor defaultIndicatorColor(const QString& themeClass, bool enabled)
{
    return enabled ? KDrawHelper::getColorFromTheme(themeClass, "indicator", Qt::gray)
                   : KDrawHelper::getColorFromTheme(
                         themeClass, KDrawHelper::attachPropState("indicator", KDrawHelper::StateDisable),
                         Qt::lightGray);
}
