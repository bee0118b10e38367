#pragma once

#include <QFlags>

namespace KFrame {

// The standard buttons of a title bar.
enum WindowType { Close = 1, Maximize = 2, Minimize = 4 };
Q_DECLARE_FLAGS(WindowTypes, WindowType)
Q_DECLARE_OPERATORS_FOR_FLAGS(WindowTypes)

} // namespace KFrame
