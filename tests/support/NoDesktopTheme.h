#pragma once

#include <QtGlobal>

namespace support {

// The first base of a test that starts its own message bus. A desktop's theme would use the bus when the
// application object is created, and the process can't change to another one afterwards.
struct NoDesktopTheme
{
    NoDesktopTheme() { qunsetenv("QT_QPA_PLATFORMTHEME"); }
};

} // namespace support
