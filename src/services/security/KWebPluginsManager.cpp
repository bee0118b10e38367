#include "services/security/KWebPluginsManager.h"

#include "core/PluginFinder.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"

#include <QUuid>

namespace kdam {

namespace {

void runControl(const QVariantMap& parameters)
{
    const QString name = "kwebdocscontrol";
    KPluginManager* const plugins = KPluginManager::getInstance();
    KPlugin* const plugin = plugins ? plugins->getPlugin(name) : nullptr;
    if (plugins && !plugin && !plugins->isLoadFinished())
        corvane::pluginFinder().whenListed(plugins, [=] { runControl(parameters); });
    if (!plugin || plugins->runPlugin(name, parameters) != KPlugin::Run_Running ||
        plugin->runContext() == parameters)
        return;
    // The plug-in is being started for another page and can't be called again until it has started.
    auto* const task = new QObject(plugin);
    QObject::connect(plugin, &KPlugin::runFinish, task, [=] {
        task->deleteLater();
        runControl(parameters);
    });
}

} // namespace

QString KWebPluginsManager::registerWebObject(const QPointer<QObject>& webObject)
{
    if (!webObject)
        return {};
    const QString uuid = QUuid::createUuid().toString();
    m_webObjects.insert(uuid, webObject);
    return uuid;
}

void KWebPluginsManager::setSecurityLabel(const QVariantMap& params, const QPointer<QObject>& webObject)
{
    const QVariantMap task = {
        {"name", "SecurityLabel"}, {"params", params}, {"uuid", registerWebObject(webObject)}};
    runControl({{"RunningParams", task}});
}

QPointer<QObject> KWebPluginsManager::takeWebObject(const QString& uuid)
{
    return m_webObjects.take(uuid);
}

} // namespace kdam
