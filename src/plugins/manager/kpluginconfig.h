#pragma once

#include "platform/Export.h"

#include <QString>

// Where a plug-in's files are, and whether it is there at all, without going through a plug-in object. The
// host is the application that the question is about; empty means this one. From any thread.
namespace kpluginconfig {

// Empty when nobody knows.
CORVANE_EXPORT QString getPluginPath(const QString& pluginName, const QString& hostName);
CORVANE_EXPORT QString getPluginResourcePath(const QString& pluginName, const QString& hostName);
// The folder is empty when the plug-in isn't there.
CORVANE_EXPORT bool hasPlugin(const QString& pluginName, QString& folder, const QString& hostName);
CORVANE_EXPORT bool isPluginConfiged(const QString& pluginName, const QString& hostName);
// Whether the path lies among the downloaded plug-ins.
CORVANE_EXPORT bool inPluginDownloadDir(const QString& path);

} // namespace kpluginconfig
