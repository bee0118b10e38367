#pragma once

#include <QStringList>

namespace platform {

// The languages of the keyboard layouts that the user can switch between, as "de_DE". Asked on the GUI
// thread.
QStringList keyboardLanguages();

} // namespace platform
