#include "RunningPlugin.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/krt.h"
#include "plugins/instance/KPlugin.h"
#include "runtime/KxLoggerLite.h"

RunningPlugin::RunningPlugin(KPlugin* plugin)
    : QObject(plugin)
    , m_plugin(plugin)
{}

RunningPlugin::~RunningPlugin() = default;

bool RunningPlugin::start()
{
    if (m_plugin->getProp("type").toString() != "dll")
        return true;
    QString error;
    const QString name = krt::getLibFileName(m_plugin->getProp("name").toString());
    const auto library = KLibraries::holdFile(m_plugin->localPath() + '/' + name, &error);
    if (library)
        KLibraries::keepForEver(library);
    const auto create = corvane::functionOf<decltype(&CreateRunner)>(library, "CreateRunner");
    if (create)
        m_runner.reset(create(m_plugin));
    else
        KxLoggerLite::writeWarning("kpluginmgr", name + " can't be run: " + error);
    return m_runner != nullptr;
}

void RunningPlugin::invoke(const QVariantMap& parameters)
{
    if (m_runner)
        m_runner->invoke(parameters);
}
