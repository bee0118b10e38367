#pragma once

#include "ui/theme/KThemeClass.h"

// Writes `classes` that were read from theme files as a file for PreparedTheme. The first themeFileCount
// sources are the files that were given to the loader, and the others are their imports. If the theme has
// something that the format doesn't support, returns false and sets `error`.
bool writePreparedTheme(const QString& path, const KThemeClassMap& classes, const QStringList& sources,
                        int themeFileCount, QString& error);
