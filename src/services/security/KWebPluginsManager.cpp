#include "services/security/KWebPluginsManager.h"

#include "core/PluginFinder.h"

#include <QUuid>

namespace kdam {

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
    corvane::pluginFinder().run("kwebdocscontrol", {{"RunningParams", task}});
}

QPointer<QObject> KWebPluginsManager::takeWebObject(const QString& uuid)
{
    return m_webObjects.take(uuid);
}

} // namespace kdam
