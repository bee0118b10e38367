#pragma once

#include "platform/Settings.h"

// Returns the user's settings for the handling of plug-ins, or those in the given group below them. For the
// settings of a single plug-in, use krt::KPluginsSettings.
platform::Settings pluginSettings(const QString& group = QString());
