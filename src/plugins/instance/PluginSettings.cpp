#include "plugins/instance/PluginSettings.h"

platform::Settings pluginSettings(const QString& group)
{
    const QString place = "Divive/6.0/Common/PluginMgr";
    return platform::Settings(QSettings::UserScope, "Halvane", group.isEmpty() ? place : place + '/' + group);
}
