#pragma once

#include "platform/Export.h"

#include <QStringList>

// The names under which a theme class gives the colours of icons, beside "IconBaseColor" and
// "IconThemeColor". Each is a style class in the SVG files; with KIconEngine::pseudoSuffix it is the colour
// of a mode.
namespace IconColorRoles {

CORVANE_EXPORT const QStringList& baseStyle();

} // namespace IconColorRoles
