#pragma once

#include "platform/Export.h"

#include <QStringList>

// The names of a theme class's colours for icons, in addition to "IconBaseColor" and "IconThemeColor". Each
// name is also a style class in the icons' SVG files. For the colour in another mode, append
// KIconEngine::pseudoSuffix().
namespace IconColorRoles {

CORVANE_EXPORT const QStringList& baseStyle();

} // namespace IconColorRoles
