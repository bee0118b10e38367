#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// The launcher that was installed in the desktop's menu, and the variant of the product that its icon shows.
class CORVANE_EXPORT KFastLinkHelper
{
public:
    // Tells the installer that it may create shortcuts on the desktop.
    static void enableCreateDesktopShortcuts();
    // Returns the launcher's path. The file needn't exist.
    static QString getFastLinkPath();
    static bool getFastLinkInfo(const QString& linkPath, QString& iconPath, int& iconIndex);
    // Returns "normal", "blackGold", or the name of the folder with the launcher's own icon file.
    static QString getCurrentAppIcon(const QString& linkPath, QString& iconFolder);
};

} // namespace corvane
