#include "plugins/services/KPluginApiMgr.h"

#include "core/KLibraries.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "runtime/KxLoggerLite.h"
#include "services/telemetry/ReliabilityMonitor.h"

#include <QLibrary>
#include <QPointer>
#include <QVector>

namespace {

const QString ProxyOrigin = QStringLiteral("KPluginApiMgr::createJsObjectProxy");
const QString BaseOrigin = QStringLiteral("KPluginApiMgr::registerBaseApi");

struct PageObjects
{
    QPointer<KPluginApiMgr> manager;
    KPluginApiMgr::Registration registration;
    QVector<std::pair<QString, IKPluginKeeper::ApiFunction>> waiting; // added before registration was set
};

PageObjects& pageObjects()
{
    static PageObjects objects;
    return objects;
}

// Finds the function that creates the objects of a namespace. Returns the error, or an empty string on
// success.
QString findFunction(const QString& apiNamespace, QString& pluginName, IKPluginKeeper::ApiFunction& function)
{
    const KPluginManager* const plugins = KPluginManager::getInstance();
    if (!plugins)
        return ProxyOrigin + "KPluginManager getInstance=null";
    const KPlugin* const plugin = plugins->getPluginByApiNamespace(apiNamespace);
    if (!plugin)
        return ProxyOrigin + " not find plugin";
    pluginName = plugin->getProp("name").toString();
    const auto library = KLibraries::hold(pluginName);
    if (!library)
        return ProxyOrigin + " load plugin fail, pluginName=" + pluginName;
    const auto creator =
        reinterpret_cast<IKPluginKeeper::ApiCreator>(library->resolve("GetExtensionJsApiObj"));
    if (!creator)
        return ProxyOrigin + " can't resolve GetExtensionJsApiObj, pluginPath=" + library->fileName();
    function = creator();
    return function ? QString() : ProxyOrigin + " can't get JsObject, pluginPath=" + library->fileName();
}

QString registerFromAddOn()
{
    const auto library = KLibraries::holdAddOn("kbasewebapi");
    if (!library)
        return BaseOrigin + QString(" load kbasewebapi failed");
    const auto registerAll = library->resolve("regJSApis");
    if (!registerAll)
        return BaseOrigin + QString(" null registerFunc. %1").arg(library->fileName());
    registerAll();
    return {};
}

} // namespace

KPluginApiMgr::KPluginApiMgr(QObject* parent)
    : QObject(parent)
{
    pageObjects().manager = this;
}

KPluginApiMgr* KPluginApiMgr::current()
{
    return pageObjects().manager;
}

void KPluginApiMgr::setRegistration(const Registration& registration)
{
    pageObjects().registration = registration;
    for (const auto& [apiNamespace, create] : std::exchange(pageObjects().waiting, {}))
        registration(apiNamespace, create);
}

bool KPluginApiMgr::addApiNameSpaceToJs(const QString& apiNamespace, IKPluginKeeper::ApiCreator creator)
{
    const IKPluginKeeper::ApiFunction create = creator ? creator() : nullptr;
    if (pageObjects().registration)
        pageObjects().registration(apiNamespace, create);
    else
        pageObjects().waiting.append({apiNamespace, create});
    return true;
}

bool KPluginApiMgr::addApiNameSpaceToJs()
{
    registerBaseApi();
    return true;
}

void KPluginApiMgr::registerBaseApi()
{
    const QString error = registerFromAddOn();
    if (error.isEmpty())
        return;
    KxLoggerLite::writeWarning("kpluginmgr", error);
    corvane::postSreMonitor({"registerbaseapi", BaseOrigin, "errorMsg " + error});
}

bool KPluginApiMgr::createJsObjectProxy(const QString& apiNamespace, IKPluginKeeper::ApiFunction& create)
{
    KxLoggerLite::writeInfo("kpluginmgr", ProxyOrigin + " strNameSpace: " + apiNamespace);
    QString pluginName;
    const QString error = findFunction(apiNamespace, pluginName, create);
    if (error.isEmpty())
        return true;
    KxLoggerLite::writeWarning("kpluginmgr", error);
    corvane::postSreMonitor(
        {"web2createjsobjectproxy", ProxyOrigin,
         QString("errorMsg %1, strNameSpace %2, pluginName %3").arg(error, apiNamespace, pluginName)});
    return false;
}

#include "moc_KPluginApiMgr.cpp"
