#pragma once

#include "platform/Export.h"

#include <QString>

// Creates, reads and deletes shortcuts on the user's desktop. A shortcut is identified by its path, or by its
// name if it is on the desktop. The suffix ".lnk" is replaced by the desktop's own one. On failure, `error`
// contains the step that failed and its code.
class CORVANE_EXPORT KDesktopShortcut
{
public:
    // Creates a shortcut. `arguments` is one line, as in a command line.
    static bool createDesktopShortCut(const QString& target, const QString& arguments, const QString& folder,
                                      const QString& iconPath, const QString& description,
                                      const QString& linkPath, int iconIndex, QString& error);
    // Deletes a shortcut. Returns false if the file isn't a shortcut.
    static bool deleteDesktopShortcut(const QString& nameOrPath);
    // Reads what a shortcut starts, and its icon. Returns false if there is no such shortcut.
    static bool resolveDesktopShortcut(const QString& nameOrPath, QString& target, QString& arguments,
                                       QString& iconPath, int& iconIndex, QString& error);
};
