#pragma once

#include "platform/Export.h"

#include <QStringList>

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

// From any thread.
CORVANE_EXPORT void sendPluginsInfo(int kind, int code, const QStringList& values);

// True once in so many calls, at random.
CORVANE_EXPORT bool isSampled(uint rate);

} // namespace KPluginReport
