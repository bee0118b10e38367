#include "services/remoteconfig/KOperationStrategyModuleLoader.h"

#include "core/KCoreApplication.h"
#include "core/KLibraries.h"
#include "core/PluginFinder.h"
#include "platform/krt/krt.h"
#include "runtime/KxLoggerLite.h"
#include "services/remoteconfig/KOperationStrategyProxy.h"

#include <QLibrary>

namespace {

constexpr char LogTag[] = "koperationstrategy_corvane";
const QString Module = QStringLiteral("koperationstrategy");

constexpr const char* StateNames[] = {
    "<Unknown>",
    "<PluginPathError>",
    "<PluginInstanceError>",
    "<PluginLoadError>",
    "<PluginLoadedAndGetInstanceError>",
    "<PluginLoadedAndGetInstanceSuccess>",
};

} // namespace

bool KOperationStrategyModuleLoader::call(const char* method, const KOperationStrategyRequestContext& context)
{
    if (!m_hasStarted)
        KxLoggerLite::writeWarning(
            LogTag, QString("The module has not been loaded when <%1> is called.group=<%2> msg=<%3>.")
                        .arg(method)
                        .arg(context.group)
                        .arg(context.msg));
    std::call_once(m_loading, [this] {
        const LoadState state = loadModule();
        if (state != PluginLoadedAndGetInstanceSuccess)
            KxLoggerLite::writeError(LogTag, QString("Load plugin failed, state=") + StateNames[state]);
    });
    bool result = false;
    return m_instance &&
           QMetaObject::invokeMethod(m_instance, method, Qt::DirectConnection, Q_RETURN_ARG(bool, result),
                                     Q_ARG(KOperationStrategyRequestContext, context)) &&
           result;
}

KOperationStrategyModuleLoader::LoadState KOperationStrategyModuleLoader::loadModule()
{
    const KCoreApplication* const application = corvane::application();
    if (!application || !application->getPluginMgr())
        return PluginLoadError;
    const corvane::PluginFinder& plugins = corvane::pluginFinder();
    const QString path = plugins.file(Module, krt::getLibFileName(Module));
    if (!plugins.isLoaded(Module))
        KxLoggerLite::writeWarning(
            LogTag, "The online plugin has not been downloaded yet, so use the local package.");
    if (path.isEmpty())
        return PluginPathError;
    m_library = KLibraries::holdFile(path);
    if (!m_library)
        return PluginInstanceError;
    m_instance = plugins.object(Module);
    return m_instance ? PluginLoadedAndGetInstanceSuccess : PluginLoadedAndGetInstanceError;
}
