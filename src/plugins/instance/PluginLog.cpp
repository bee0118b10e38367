#include "plugins/instance/PluginLog.h"

#include "platform/Settings.h"
#include "runtime/KxLoggerLite.h"

const std::wstring& kpluginLogModuleName()
{
    static const std::wstring name =
        platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\common\\PluginMgr")
            .value("logModuleName", "kpluginmgr")
            .toString()
            .toStdWString();
    return name;
}

void logPlugin(const QString& message)
{
    KxLoggerLite::writeInfo(kpluginLogModuleName(), message.toStdWString());
}

void logPluginWarning(const QString& message)
{
    KxLoggerLite::writeWarning(kpluginLogModuleName(), message.toStdWString());
}
