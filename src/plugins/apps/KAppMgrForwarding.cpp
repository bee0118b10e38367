// The functions of KAppMgr that only call the add-on.

#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppMgrPrivate.h"

KAppObj* KAppMgr::getApp(const QString& appId)
{
    return d->impl ? d->impl->getApp(appId) : nullptr;
}

KAppRunner* KAppMgr::getAppRunner()
{
    return d->impl ? d->impl->getAppRunner() : nullptr;
}

std::shared_ptr<KAppScheme> KAppMgr::getAppScheme(const QString& appId, AppMgr::AppSceneType scene,
                                                  const QString& action)
{
    return d->impl ? d->impl->getAppScheme(appId, scene, action) : nullptr;
}

std::shared_ptr<KAppScheme> KAppMgr::getAppScheme(const QString& appId, qint64 schemeId)
{
    return d->impl ? d->impl->getAppScheme(appId, schemeId) : nullptr;
}

AppMgr::EntryGroups KAppMgr::getEntryGroupList(const QString& scene)
{
    return d->impl ? d->impl->getEntryGroupList(scene) : AppMgr::EntryGroups();
}

AppMgr::EntryGroups KAppMgr::getSubEntryGroupList(const QString& scene)
{
    return d->impl ? d->impl->getSubEntryGroupList(scene) : AppMgr::EntryGroups();
}

AppMgr::DeltaGroups KAppMgr::getDeltaGroupList(const QString& scene)
{
    return d->impl ? d->impl->getDeltaGroupList(scene) : AppMgr::DeltaGroups();
}

QStringList KAppMgr::getTopicIdList(const QString& scene)
{
    return d->impl ? d->impl->getTopicIdList(scene) : QStringList();
}

AppMgr::CenterEntries KAppMgr::getAppEntryListByTopicId(const QString& topicId)
{
    return d->impl ? d->impl->getAppEntryListByTopicId(topicId) : AppMgr::CenterEntries();
}

AppMgr::CenterEntries KAppMgr::getAppEntryListByScene(const QString& scene)
{
    return d->impl ? d->impl->getAppEntryListByScene(scene) : AppMgr::CenterEntries();
}

std::shared_ptr<KAppCenterEntry> KAppMgr::getAppEntry(const QString& appId, const QString& entryId) const
{
    return d->impl ? d->impl->getAppEntry(appId, entryId) : nullptr;
}

std::shared_ptr<KAppCenterEntry> KAppMgr::getAppEntry(const QString& appId) const
{
    return d->impl ? d->impl->getAppEntry(appId) : nullptr;
}

QVariant KAppMgr::getTopicValue(const QString& topicId, AppMgr::TopicInfoKeyType key) const
{
    return d->impl ? d->impl->getTopicValue(topicId, key) : QVariant(QStringList());
}

QList<KAppObj*> KAppMgr::getAppListByScene(const QString& scene)
{
    return d->impl ? d->impl->getAppListByScene(scene) : QList<KAppObj*>();
}

QStringList KAppMgr::getCategoryOrderList() const
{
    return d->impl ? d->impl->getCategoryOrderList() : QStringList();
}

QMap<QString, QString> KAppMgr::getCategoryDescMap() const
{
    return d->impl ? d->impl->getCategoryDescMap() : QMap<QString, QString>();
}

QStringList KAppMgr::getSceneEntryList() const
{
    return d->impl ? d->impl->getSceneEntryList() : QStringList();
}

QStringList KAppMgr::getNavOrderList() const
{
    return d->impl ? d->impl->getNavOrderList() : QStringList();
}

QStringList KAppMgr::getPageTopicList(const QString& page) const
{
    return d->impl ? d->impl->getPageTopicList(page) : QStringList();
}

QStringList KAppMgr::getAppListByTopicId(const QString& topicId) const
{
    return d->impl ? d->impl->getAppListByTopicId(topicId) : QStringList();
}

QVariant KAppMgr::getTopicInfoValue(const QString& topicId, AppMgr::TopicInfoKeyType key) const
{
    return d->impl ? d->impl->getTopicInfoValue(topicId, key) : QVariant(QString());
}

QStringList KAppMgr::getGuessYouLikeList() const
{
    return d->impl ? d->impl->getGuessYouLikeList() : QStringList();
}

QByteArray KAppMgr::getComponentInfo() const
{
    return d->impl ? d->impl->getComponentInfo() : QByteArray();
}

QString KAppMgr::appSearch(const QString& text, const QString& category, AppMgr::AppSceneType scene)
{
    return d->impl ? d->impl->appSearch(text, category, scene) : QString();
}

QString KAppMgr::updateRecommandApps(const QString& scene, const QString& page, const QString& source,
                                     const QByteArray& data, int count)
{
    return d->impl ? d->impl->updateRecommandApps(scene, page, source, data, count) : QString();
}

QString KAppMgr::updateAppConfig(AppMgr::TaskType type, const QVariant& parameter)
{
    return d->impl ? d->impl->updateAppConfig(type, parameter) : QString();
}

QIcon KAppMgr::getIcon(const QString& iconName, bool isOnline) const
{
    return d->impl ? d->impl->getIcon(iconName, isOnline) : QIcon();
}

void KAppMgr::addIconUrl(const QString& iconName, const QStringList& urls) const
{
    if (d->impl)
        d->impl->addIconUrl(iconName, urls);
}

void KAppMgr::addIconUrl(const QString& iconName, const QString& url) const
{
    if (d->impl)
        d->impl->addIconUrl(iconName, url);
}

QIcon KAppMgr::bindIconColor(const QIcon& icon, const QString& colorName)
{
    return d->impl ? d->impl->bindIconColor(icon, colorName) : QIcon();
}

void KAppMgr::setupIconLoader()
{
    if (d->impl)
        d->impl->setupIconLoader();
}

AppMgr::IKAppCallChainMgr* KAppMgr::getAppCallChainMgr()
{
    return d->impl ? d->impl->getAppCallChainMgr() : nullptr;
}

QSet<QString> KAppMgr::getAppIds()
{
    return d->impl ? d->impl->getAppIds() : QSet<QString>();
}

QByteArray KAppMgr::getRecommandAppsInfo()
{
    return d->impl ? d->impl->getRecommandAppsInfo() : QByteArray();
}

AppMgr::IKAppCallChain* KAppMgr::getAppCallChain(KAppObj* app)
{
    return d->impl ? d->impl->getAppCallChain(app) : nullptr;
}

QStringList KAppMgr::getIconLocalPath(const QString& iconName) const
{
    return d->impl ? d->impl->getIconLocalPath(iconName) : QStringList();
}

QString KAppMgr::getIconLocalSaveDir() const
{
    return d->impl ? d->impl->getIconLocalSaveDir() : QString();
}
