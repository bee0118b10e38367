#pragma once

#include <QString>

// Writes a line about a plug-in or its loading to the log, under the module that the user's settings name.
void logPlugin(const QString& message);
// Writes a warning about a plug-in or its loading to the log, under the module that the user's settings name.
void logPluginWarning(const QString& message);
