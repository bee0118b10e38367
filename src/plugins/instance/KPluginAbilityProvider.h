#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPluginAbilityInfo.h"

#include <mutex>

// The features that one plug-in offers, read from a file in its folder when they are first needed.
// Thread-safe.
class CORVANE_EXPORT KPluginAbilityProvider
{
public:
    // If `folder` is empty, the plug-in offers nothing.
    KPluginAbilityProvider(const QString& pluginName, const QString& folder);

    bool isSupportAbility(const KPluginAbilityInfo& required);
    bool isSupportFeature(const QString& name);
    // Returns whether the plug-in offers all given features.
    bool isSupportFeatures(const QStringList& names);

private:
    void ensureInit();
    void parsePluginAbilityInfo(const QString& text);

    const QString m_pluginName;
    const QString m_pluginPath;
    std::once_flag m_inited;
    KPluginAbilityInfo m_pluginAbilityInfo;
};
