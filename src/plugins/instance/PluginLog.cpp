#include "plugins/instance/PluginLog.h"

#include "plugins/instance/PluginSettings.h"
#include "runtime/KxLoggerLite.h"

namespace {

// Returns the module under which plug-ins and their loading are logged: "kpluginmgr", unless the user's
// settings name another.
const char* moduleName()
{
    static const QByteArray name = pluginSettings().value("logModuleName", "kpluginmgr").toString().toUtf8();
    return name;
}

} // namespace

void logPlugin(const QString& message)
{
    KxLoggerLite::writeInfo(moduleName(), message);
}

void logPluginWarning(const QString& message)
{
    KxLoggerLite::writeWarning(moduleName(), message);
}
