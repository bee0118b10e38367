#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPluginAbilityInfo.h"

#include <mutex>

class KPluginManager;
class KPluginPrivate;

// What one plug-in needs of others, from the text that lists say of it. The plug-in owns it.
class CORVANE_EXPORT KPluginAbilityDepender
{
public:
    KPluginAbilityDepender(const KPluginPrivate* owner, const QString& text);

    // Plug-ins that have to be there before this one loads.
    const QStringList& waitResourcePluginList();
    // Whether everything that it needs is there, also what that needs in turn. From any thread.
    bool isDependsSatisfied();
    // Begins to load the others.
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
