#pragma once

#include <Qt>

class QKeyEvent;

namespace webengine {

// Keys as owners of browsers know them: the codes of keyboards, whatever the key writes.
int keyCode(const QKeyEvent& event);
int keyModifiers(Qt::KeyboardModifiers modifiers);

} // namespace webengine
