#pragma once

#include <QString>

// Where a plug-in's library is, for those who load it by name. False when the plug-in isn't here; one that
// has an older copy begins to load.
bool findPluginLibrary(const QString& pluginName, const QString& fileName, QString& fullPath);
