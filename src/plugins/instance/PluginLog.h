#pragma once

#include <QString>

#include <string>

// The module under which plug-ins and their loading are logged: "kpluginmgr", unless the user's settings name
// another.
const std::wstring& kpluginLogModuleName();

void logPlugin(const QString& message);
void logPluginWarning(const QString& message);
