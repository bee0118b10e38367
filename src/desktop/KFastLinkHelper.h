#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// The launcher in the desktop's menu that the product's installation has brought, and the look of the product
// that its icon tells.
class CORVANE_EXPORT KFastLinkHelper
{
public:
    // Notes for the installer that launchers may be put on the desktop.
    static void enableCreateDesktopShortcuts();
    // Where the launcher lies, or would.
    static QString getFastLinkPath();
    static bool getFastLinkInfo(const QString& linkPath, QString& iconPath, int& iconIndex);
    // "normal", "blackGold", or the name of the folder that a launcher's own icon file lies in.
    static QString getCurrentAppIcon(const QString& linkPath, QString& iconFolder);
};

} // namespace corvane
