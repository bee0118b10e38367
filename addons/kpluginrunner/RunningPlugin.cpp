#include "RunningPlugin.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/krt.h"
#include "plugins/instance/KPlugin.h"
#include "runtime/KxLoggerLite.h"

#include <QLibrary>

RunningPlugin::RunningPlugin(KPlugin* plugin)
    : QObject(plugin)
    , m_plugin(plugin)
{
    connect(plugin, &KPlugin::beforeQuit, this, [this] {
        m_plugin->setRunner(nullptr);
        delete this;
    });
}

RunningPlugin::~RunningPlugin() = default;

bool RunningPlugin::start()
{
    if (m_plugin->getProp("type").toString() != "dll")
        return true;
    QString error;
    const QString name = krt::getLibFileName(m_plugin->getProp("name").toString());
    m_library = KLibraries::holdFile(m_plugin->localPath() + '/' + name, &error);
    const auto create = corvane::functionOf<decltype(&CreateRunner)>(m_library, "CreateRunner");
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
