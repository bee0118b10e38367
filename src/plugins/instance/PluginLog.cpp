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

LoadTimes::LoadTimes(const QString& name, const QString& version)
    : m_name(name)
    , m_version(version)
{}

void LoadTimes::log(const char* step, const QString& message)
{
    logPlugin(QString("KPluginPrivate::%1_pluginLoadTime_name: %2, version: %3, time: %4ms, message: %5.")
                  .arg(step, m_name, m_version, QString::number(m_timer.elapsed()), message));
    m_timer.restart();
}
