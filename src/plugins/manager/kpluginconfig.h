#pragma once

#include "platform/Export.h"

#include <QString>

// Finds the files of plug-ins without a KPlugin object. hostName is a program's name; if it is empty, the
// running program's is used. Thread-safe.
namespace kpluginconfig {

// Returns the plug-in's folder, or an empty string if it isn't known.
CORVANE_EXPORT QString getPluginPath(const QString& pluginName, const QString& hostName);
// Returns the folder with the plug-in's resources, or an empty string if it isn't known.
CORVANE_EXPORT QString getPluginResourcePath(const QString& pluginName, const QString& hostName);
// Returns whether the plug-in is on this machine. Sets `folder` to the plug-in's folder, or to an empty
// string if there is none.
CORVANE_EXPORT bool hasPlugin(const QString& pluginName, QString& folder, const QString& hostName);
CORVANE_EXPORT bool isPluginConfiged(const QString& pluginName, const QString& hostName);
// Returns whether the path is in the folder of downloaded plug-ins.
CORVANE_EXPORT bool inPluginDownloadDir(const QString& path);

} // namespace kpluginconfig
