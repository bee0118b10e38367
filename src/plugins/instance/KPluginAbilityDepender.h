#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPluginAbilityInfo.h"

#include <mutex>

class KPluginManager;
class KPluginPrivate;

// The dependencies of one plug-in, read from its record in the plug-in list. Owned by the plug-in.
class CORVANE_EXPORT KPluginAbilityDepender
{
public:
    KPluginAbilityDepender(const KPluginPrivate* owner, const QString& text);

    // Returns the plug-ins that must be loaded before this one.
    const QStringList& waitResourcePluginList();
    // Returns whether all dependencies are available, including indirect ones. Thread-safe.
    bool isDependsSatisfied();
    // Starts to load the plug-ins that this one depends on.
    void downloadDepends();

private:
    void ensureDependsParsed();
    void parseDependsInfo();
    static bool isProvided(const KPluginAbilityInfo& depend, const KPluginManager& manager);

    const KPluginPrivate* const m_pluginPrivate;
    const QString m_dependsText;
    std::once_flag m_parsed;
    QMap<QString, KPluginAbilityInfo> m_dependsInfo;
    QStringList m_waitResourcePluginList;
};
