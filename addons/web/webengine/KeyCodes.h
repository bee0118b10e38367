#pragma once

#include <Qt>

class QKeyEvent;

namespace webengine {

// Returns the key's code as owners of browsers know it. It depends on the key, not on the character.
int keyCode(const QKeyEvent& event);
// Returns the modifiers in the form that owners of browsers know.
int keyModifiers(Qt::KeyboardModifiers modifiers);

} // namespace webengine
