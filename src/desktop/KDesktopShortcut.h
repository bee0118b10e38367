#pragma once

#include "platform/Export.h"

#include <QString>

// Launchers on the user's desktop. One is named by its path, or by its name alone when it lies there; ".lnk"
// in a path stands for the desktop's own ending. An error is told as the step that failed and its code.
class CORVANE_EXPORT KDesktopShortcut
{
public:
    // The arguments are one line, as callers write command lines.
    static bool createDesktopShortCut(const QString& target, const QString& arguments, const QString& folder,
                                      const QString& iconPath, const QString& description,
                                      const QString& linkPath, int iconIndex, QString& error);
    // Only launchers are deleted.
    static bool deleteDesktopShortcut(const QString& nameOrPath);
    static bool resolveDesktopShortcut(const QString& nameOrPath, QString& target, QString& arguments,
                                       QString& iconPath, int& iconIndex, QString& error);
};
