#pragma once

#include "platform/Export.h"

#include <QStringList>

namespace platform {

// The languages of the keyboard layouts that the user can switch between, as "de_DE". Asked on the GUI
// thread.
CORVANE_EXPORT QStringList keyboardLanguages();

} // namespace platform
