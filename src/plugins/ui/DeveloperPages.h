#pragma once

#include "platform/Export.h"

#include <QString>

class QWidget;

// Functions that create the developer tools' pages. KPluginUiMgr finds them by name. The caller owns the
// page.
extern "C" {
CORVANE_PART_EXPORT QWidget* corvane_createDevToolsPage(const QString& file);
// Creates the page of the plug-in with this name, which may use the plug-in's functions.
CORVANE_PART_EXPORT QWidget* corvane_createPluginPage(const QString& file, const QString& pluginName);
}
