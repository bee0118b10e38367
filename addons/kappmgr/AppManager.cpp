#include "AppManager.h"

#include "App.h"
#include "AppScheme.h"

#include "core/KCoreApplication.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "plugins/apps/KAppCenterEntry.h"
#include "plugins/apps/KAppMgr.h"
#include "services/icons/KAppIconLoader.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace {

QString findFault(const QByteArray& text)
{
    if (!Catalogue(text).isEmpty())
        return QString();
    return QJsonDocument::fromJson(text)["apps"].isArray() ? "contains no apps" : "is incomplete or invalid";
}

KAppIconLoader* icons()
{
    const KCoreApplication* const application = corvane::application();
    return application ? application->getOnlineIconLoader() : nullptr;
}

} // namespace

AppManager::AppManager()
    : m_source(
          krt::dirs::localHalvaneHome() + "/apps/catalogue.json",
          [] { return krt::kcmc::value("AppCentre", "Url"); }, findFault)
    , m_runner([this](const QString& appId) { return getApp(appId); }, nullptr)
{
    connect(&m_source, &KeptDocument::changed, this, &AppManager::read);
    connect(&m_source, &KeptDocument::ready, this, &AppManager::becomeLoaded);
    connect(&m_source, &KeptDocument::refreshed, this, &AppManager::endTasks);
    if (const KAppIconLoader* const loader = icons())
        connect(loader, &KAppIconLoader::loadIconFinished, this, &AppManager::loadIconFinished);
    if (KAppMgr* const apps = KAppMgr::getInstance())
        apps->registerAppMgrImpl(this);
}

AppManager::~AppManager()
{
    if (KAppMgr* const apps = KAppMgr::getInstance())
        apps->unRegisterAppMgrImpl();
}

void AppManager::init()
{
    if (std::exchange(m_isInited, true))
        return;
    Q_EMIT initFinished();
    // Started later, so that the caller can connect to its signals.
    QMetaObject::invokeMethod(&m_source, &KeptDocument::start, Qt::QueuedConnection);
}

bool AppManager::isInited()
{
    return m_isInited;
}

bool AppManager::isLoaded()
{
    return m_isLoaded;
}

void AppManager::term()
{
    for (App* const app : qAsConst(m_apps))
        app->cancelLoad();
}

void AppManager::read()
{
    m_catalogue = Catalogue(m_source.text());
    for (const QString& id : m_catalogue.appIds()) {
        if (!m_apps.contains(id))
            m_apps[id] = new App(id, this);
    }
    for (App* const app : qAsConst(m_apps))
        app->describe(m_catalogue.app(app->appId()));
    if (m_isLoaded) {
        Q_EMIT appListChanged();
        Q_EMIT notifyAppDataUpdate();
    }
}

void AppManager::becomeLoaded()
{
    m_isLoaded = true;
    Q_EMIT loadFinished();
    Q_EMIT appListChanged();
}

KAppObj* AppManager::getApp(const QString& appId)
{
    return m_catalogue.app(appId).isEmpty() ? nullptr : m_apps.value(appId);
}

KAppRunner* AppManager::getAppRunner()
{
    return &m_runner;
}

std::shared_ptr<KAppScheme> AppManager::getAppScheme(const QString& appId, AppMgr::AppSceneType,
                                                     const QString& action)
{
    // Every app can be started without an action.
    if (action.isEmpty() && getApp(appId))
        return std::make_shared<AppScheme>(QString());
    const QJsonObject scheme = m_catalogue.scheme(appId, action);
    return scheme.isEmpty() ? nullptr : std::make_shared<AppScheme>(scheme["key"].toString());
}

std::shared_ptr<KAppScheme> AppManager::getAppScheme(const QString& appId, qint64 schemeId)
{
    const QJsonObject scheme = m_catalogue.scheme(appId, schemeId);
    return scheme.isEmpty() ? nullptr : std::make_shared<AppScheme>(scheme["key"].toString());
}

AppMgr::EntryGroups AppManager::getEntryGroupList(const QString& scene)
{
    return m_catalogue.groups("groups", scene);
}

AppMgr::EntryGroups AppManager::getSubEntryGroupList(const QString& scene)
{
    return m_catalogue.groups("subGroups", scene);
}

AppMgr::DeltaGroups AppManager::getDeltaGroupList(const QString& scene)
{
    return m_catalogue.changes(scene);
}

QStringList AppManager::getTopicIdList(const QString& scene)
{
    return m_catalogue.topicsOfPage(scene);
}

AppMgr::CenterEntries AppManager::getAppEntryListByTopicId(const QString& topicId)
{
    return entriesOf(getAppListByTopicId(topicId));
}

AppMgr::CenterEntries AppManager::getAppEntryListByScene(const QString& scene)
{
    return entriesOf(m_catalogue.appsOfScene(scene));
}

std::shared_ptr<KAppCenterEntry> AppManager::entryOf(const QString& appId) const
{
    const QJsonObject record = m_catalogue.app(appId);
    if (record.isEmpty())
        return nullptr;
    auto entry = std::make_shared<KAppCenterEntry>();
    QVariantMap properties = record.toVariantMap();
    properties.insert("entryId", record["entryId"].toString(appId));
    entry->updateProperty(properties);
    return entry;
}

AppMgr::CenterEntries AppManager::entriesOf(const QStringList& appIds) const
{
    AppMgr::CenterEntries entries;
    for (const QString& id : appIds) {
        if (auto entry = entryOf(id))
            entries << std::move(entry);
    }
    return entries;
}

std::shared_ptr<KAppCenterEntry> AppManager::getAppEntry(const QString& appId, const QString& entryId)
{
    const auto entry = entryOf(appId);
    return entry && entry->entryId() == entryId ? entry : nullptr;
}

std::shared_ptr<KAppCenterEntry> AppManager::getAppEntry(const QString& appId)
{
    return entryOf(appId);
}

QVariant AppManager::getTopicValue(const QString& topicId, AppMgr::TopicInfoKeyType key)
{
    return m_catalogue.topicValue(topicId, key);
}

QVariant AppManager::getTopicInfoValue(const QString& topicId, AppMgr::TopicInfoKeyType key)
{
    return m_catalogue.topicValue(topicId, key);
}

QList<KAppObj*> AppManager::getAppListByScene(const QString& scene)
{
    QList<KAppObj*> apps;
    for (const QString& id : m_catalogue.appsOfScene(scene))
        apps << m_apps.value(id);
    return apps;
}

QStringList AppManager::getCategoryOrderList()
{
    return m_catalogue.categories();
}

QMap<QString, QString> AppManager::getCategoryDescMap()
{
    return m_catalogue.categoryNames();
}

QStringList AppManager::getSceneEntryList()
{
    return m_catalogue.scenes();
}

QStringList AppManager::getNavOrderList()
{
    return m_catalogue.strings("navigation");
}

QStringList AppManager::getPageTopicList(const QString& page)
{
    return m_catalogue.topicsOfPage(page);
}

QStringList AppManager::getAppListByTopicId(const QString& topicId)
{
    return m_catalogue.topicValue(topicId, AppMgr::TopicApps).toStringList();
}

QStringList AppManager::getGuessYouLikeList()
{
    return m_catalogue.strings("recommended");
}

QByteArray AppManager::getComponentInfo()
{
    return m_catalogue.components();
}

QString AppManager::appSearch(const QString& text, const QString& category, AppMgr::AppSceneType)
{
    const QString id = QString("search%1").arg(++m_lastTask);
    const QVariantMap result{{"appIds", m_catalogue.find(text, category)}};
    QMetaObject::invokeMethod(
        this, [=] { Q_EMIT appSearchFinished(id, result); }, Qt::QueuedConnection);
    return id;
}

// Ignores the arguments, because the server recommends the same apps to everybody.
QString AppManager::updateRecommandApps(const QString&, const QString&, const QString&, const QByteArray&,
                                        int)
{
    return beginTask(AppMgr::CatalogueTask);
}

QString AppManager::updateAppConfig(AppMgr::TaskType type, const QVariant&)
{
    return beginTask(type);
}

QString AppManager::beginTask(AppMgr::TaskType type)
{
    const QString id = QString("update%1").arg(++m_lastTask);
    m_tasks.insert(id, type);
    QMetaObject::invokeMethod(&m_source, &KeptDocument::refresh, Qt::QueuedConnection);
    return id;
}

void AppManager::endTasks()
{
    const auto tasks = std::exchange(m_tasks, {});
    for (auto task = tasks.begin(); task != tasks.end(); ++task)
        Q_EMIT updateAppConfigFinished(
            task.key(), *task, *task == AppMgr::ComponentTask ? getComponentInfo() : getRecommandAppsInfo());
}

QIcon AppManager::getIcon(const QString& iconName, bool isOnline)
{
    KAppIconLoader* const loader = icons();
    return loader ? loader->getIcon(iconName, isOnline) : QIcon();
}

void AppManager::addIconUrl(const QString& iconName, const QStringList& urls)
{
    if (KAppIconLoader* const loader = icons())
        loader->addIconUrl(iconName, urls);
}

void AppManager::addIconUrl(const QString& iconName, const QString& url)
{
    if (KAppIconLoader* const loader = icons())
        loader->addIconUrl(iconName, url);
}

QIcon AppManager::bindIconColor(const QIcon& icon, const QString& colorName)
{
    KAppIconLoader* const loader = icons();
    return loader ? loader->bindIconColor(icon, colorName) : QIcon();
}

void AppManager::setupIconLoader()
{
    KAppIconLoader* const loader = icons();
    if (!loader)
        return;
    loader->reset();
    loader->setup(KDrawHelper::getIconSearchDir());
}

// Returns null, because calls between apps aren't recorded.
AppMgr::IKAppCallChainMgr* AppManager::getAppCallChainMgr()
{
    return nullptr;
}

AppMgr::IKAppCallChain* AppManager::getAppCallChain(KAppObj*)
{
    return nullptr;
}

QSet<QString> AppManager::getAppIds()
{
    const QStringList ids = m_catalogue.appIds();
    return {ids.begin(), ids.end()};
}

QByteArray AppManager::getRecommandAppsInfo()
{
    QJsonArray apps;
    for (const QString& id : getGuessYouLikeList())
        apps << m_catalogue.app(id);
    return QJsonDocument(apps).toJson(QJsonDocument::Compact);
}

QStringList AppManager::getIconLocalPath(const QString& iconName)
{
    const KAppIconLoader* const loader = icons();
    return loader ? loader->getIconLocalPath(iconName) : QStringList();
}

QString AppManager::getIconLocalSaveDir()
{
    const KAppIconLoader* const loader = icons();
    return loader ? loader->getIconLocalSaveDir() : QString();
}

#include "moc_AppManager.cpp"
