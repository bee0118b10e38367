#pragma once

#include <QtGlobal>

// The functions of the add-on "kpluginconfigcenter64", which finds plug-ins without the plug-in manager.
// Strings that they return must be passed to releaseString(). flag isn't used.
extern "C" {
Q_DECL_EXPORT void releaseString(wchar_t** text);
Q_DECL_EXPORT bool isPluginConfiged(const char* host, const char* name, bool flag);
Q_DECL_EXPORT void getPluginPath(const char* host, const char* name, bool flag, wchar_t** path);
Q_DECL_EXPORT bool hasPlugin(const char* host, const char* name, bool flag, wchar_t** path);
Q_DECL_EXPORT void getPluginResourcePath(const char* host, const char* name, wchar_t** path);
}
