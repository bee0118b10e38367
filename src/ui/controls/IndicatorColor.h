#pragma once

#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperTheme.h"

// Returns the colour of the plus, minus and arrows on buttons that change a value.
inline QColor defaultIndicatorColor(const QString& themeClass, bool enabled)
{
    return enabled ? KDrawHelper::getColorFromTheme(themeClass, "indicator", Qt::gray)
                   : KDrawHelper::getColorFromTheme(
                         themeClass, KDrawHelper::attachPropState("indicator", KDrawHelper::StateDisable),
                         Qt::lightGray);
}
