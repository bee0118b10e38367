#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QStringList>

struct Attribute;

// Sends reports about plug-ins and their manager. A report consists of a kind, a code and some values.
// Frequent reports are sent by a sample of the users only.
namespace KPluginReport {
Q_NAMESPACE

// The codes of errors while the downloaded plug-in lists are unpacked (kind 0).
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
Q_ENUM_NS(ConfigError)

// The sampling of frequent reports. Read once from the user's settings.
struct SamplingSettings
{
    bool isByUser;   // true: some users send all reports; false: all users send some reports
    int userRate;    // one in this many users sends reports
    uint reportRate; // one in this many reports is sent
};
CORVANE_EXPORT const SamplingSettings& loadSamplingSettings();

// Sends a report, sampled according to the settings. Thread-safe.
CORVANE_EXPORT void sendPluginsInfo(int kind, int code, const QStringList& values);
// Sends a report with the plug-in's name and version before the values.
void sendPluginInfo(const Attribute& plugin, int kind, int code, const QStringList& values);
// Sends a report. Frequent reports are sent by one in `rate` users.
CORVANE_EXPORT void postPluginsInfo(int kind, int code, int rate, const QStringList& values);
// Sends a report. Only one in `rate` of the frequent reports is sent.
CORVANE_EXPORT void postPluginsInfoSampled(int kind, int code, int rate, const QStringList& values);

// Reports that the record of an installed copy and the plug-in list name different plug-ins.
CORVANE_EXPORT void reportAttrPlgMatchError(const Attribute& listed, const Attribute& local);
// Reports that a copy is in a folder whose name doesn't match the plug-in's.
CORVANE_EXPORT void reportStorageMatchError(const Attribute& listed, const QString& workingPath);

// Returns true once in `rate` calls on average.
CORVANE_EXPORT bool isSampled(uint rate);

} // namespace KPluginReport
