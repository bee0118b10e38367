#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPluginAbilityInfo.h"

#include <mutex>

// What one plug-in offers, from the file that it brings. The file is read once, at the first question. Any
// thread may ask.
class CORVANE_EXPORT KPluginAbilityProvider
{
public:
    // Without a folder nothing is read and nothing is offered.
    KPluginAbilityProvider(const QString& pluginName, const QString& folder);

    bool isSupportAbility(const KPluginAbilityInfo& required);
    bool isSupportFeature(const QString& name);
    // All of them.
    bool isSupportFeatures(const QStringList& names);

private:
    void ensureInit();
    void parsePluginAbilityInfo(const QString& text);

    const QString m_pluginName;
    const QString m_pluginPath;
    std::once_flag m_inited;
    KPluginAbilityInfo m_pluginAbilityInfo;
};
