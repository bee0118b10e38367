#pragma once

#include "platform/Export.h"

#include <QString>

// Plug-ins that were installed with the suite. The argument host, the application that uses the plug-in, is
// ignored.
namespace krt::pluginconfig {

// Returns the plug-in's folder, or an empty string if it isn't installed.
CORVANE_EXPORT QString getPluginPath(const QString& name, const QString& host = QString());
// Returns the folder with the plug-in's resources, or an empty string if there is none.
CORVANE_EXPORT QString getPluginResourcePath(const QString& name, const QString& host = QString());
// Returns whether the plug-in is installed, and sets `path` to its folder.
CORVANE_EXPORT bool hasPlugin(const QString& name, QString& path, const QString& host = QString());
// Returns whether the plug-in is installed.
CORVANE_EXPORT bool isPluginConfiged(const QString& name, const QString& host = QString());

} // namespace krt::pluginconfig
