#pragma once

#include <QStringList>

namespace platform {

// Returns the languages of the keyboard layouts that the user can switch between, for example "de_DE". GUI
// thread only.
QStringList keyboardLanguages();

} // namespace platform
