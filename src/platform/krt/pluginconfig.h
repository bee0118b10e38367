#pragma once

#include "platform/Export.h"

#include <QString>

// Plug-ins that were installed with the suite. The host is the application that asks; it makes no difference
// here.
namespace krt::pluginconfig {

// The plug-in's folder, empty when it isn't installed.
CORVANE_EXPORT QString getPluginPath(const QString& name, const QString& host = QString());
CORVANE_EXPORT QString getPluginResourcePath(const QString& name, const QString& host = QString());
// The path receives the folder.
CORVANE_EXPORT bool hasPlugin(const QString& name, QString& path, const QString& host = QString());
CORVANE_EXPORT bool isPluginConfiged(const QString& name, const QString& host = QString());

} // namespace krt::pluginconfig
