#pragma once

#include "platform/Export.h"

#include <QStringList>

struct Attribute;

// What plug-ins and their manager report of themselves: a kind, a code and a few words. What happens often is
// reported by some users only.
namespace KPluginReport {

// Of failures while the downloaded lists of plug-ins are unpacked (kind 0).
enum ConfigError {
    PLUGINMGR_CONFIG_UNPACK_OPENPLGX_FAILED = 20,
    PLUGINMGR_CONFIG_UNPACK_EMPTY_PLGX = 21,
    PLUGINMGR_CONFIG_UNPACK_MD5_NOTMATCH = 22,
    PLUGINMGR_CONFIG_UNPACK_VERIFY_FAILED = 23,
    PLUGINMGR_CONFIG_UNPACK_DECRYPT_FAILED = 24,
    PLUGINMGR_CONFIG_UNPACK_EXTRACT_FAILED = 25,
    PLUGINMGR_CONFIG_UNPACK_VERIFYPLG_FAILED = 26,
    PLUGINMGR_CONFIG_UNPACK_ENCRYPTPLG_FAILED = 27,
    PLUGINMGR_CONFIG_UNPACK_CREATEPLGDIR_FAILED = 29,
    PLUGINMGR_CONFIG_UNPACK_CREATEPLG_FAILED = 30,
    PLUGINMGR_CONFIG_UNPACK_WRITEPLG_FAILED = 31,
};

// How the user's settings want frequent reports thinned out; read once.
struct SamplingSettings
{
    bool isByUser;   // some users send all of theirs, instead of every user some
    int userRate;    // of so many users one
    uint reportRate; // of so many reports one
};
CORVANE_EXPORT const SamplingSettings& loadSamplingSettings();

// From any thread. Thinned out as the settings say.
CORVANE_EXPORT void sendPluginsInfo(int kind, int code, const QStringList& values);
// Like sendPluginsInfo(), with the plug-in's name and version before the values.
void sendPluginInfo(const Attribute& plugin, int kind, int code, const QStringList& values);
// Thinned out by user, and by report.
CORVANE_EXPORT void postPluginsInfo(int kind, int code, int rate, const QStringList& values);
CORVANE_EXPORT void postPluginsInfoSampled(int kind, int code, int rate, const QStringList& values);

// A copy says that it is another plug-in than the list's, and lies in a folder that isn't called like it.
CORVANE_EXPORT void reportAttrPlgMatchError(const Attribute& listed, const Attribute& local);
CORVANE_EXPORT void reportStorageMatchError(const Attribute& listed, const QString& workingPath);

// True once in so many calls, at random.
CORVANE_EXPORT bool isSampled(uint rate);

} // namespace KPluginReport
