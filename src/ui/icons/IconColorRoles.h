#pragma once

#include "platform/Export.h"

#include <QStringList>

// The names of a theme class's colours for icons, in addition to "IconBaseColor" and "IconThemeColor". Each
// is a style class in the SVG files. With KIconEngine::pseudoSuffix(), it is the colour of a mode.
namespace IconColorRoles {

CORVANE_EXPORT const QStringList& baseStyle();

} // namespace IconColorRoles
