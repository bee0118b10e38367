#include "plugins/apps/KAppCenterEntry.h"

#include "plugins/apps/KAppMgr.h"

KAppCenterEntry::KAppCenterEntry(QObject* parent)
    : QObject(parent)
{}

QString KAppCenterEntry::action() const
{
    return getProp("action").toString();
}

QString KAppCenterEntry::appId() const
{
    return getProp("appId").toString();
}

QString KAppCenterEntry::entryId() const
{
    return getProp("entryId").toString();
}

qint64 KAppCenterEntry::schemeId() const
{
    return getProp("schemeId").toLongLong();
}

QVariant KAppCenterEntry::getProp(const char* name) const
{
    return m_props.value(name);
}

void KAppCenterEntry::updateProperty(const QVariantMap& properties)
{
    const QString earlierApp = appId();
    m_props = properties;
    if (m_app && appId() != earlierApp) {
        disconnect(m_app, nullptr, this, nullptr);
        m_app = nullptr;
    }
    bind();
}

void KAppCenterEntry::bind()
{
    if (m_app)
        return;
    KAppMgr* const apps = KAppMgr::getInstance();
    m_app = apps ? apps->getApp(appId()) : nullptr;
    if (!m_app)
        return;
    connect(m_app, &KAppObj::loadSuccess, this, &KAppCenterEntry::onLoadSuccess);
    connect(m_app, &KAppObj::loadFailed, this, &KAppCenterEntry::onLoadFailed);
    connect(m_app, &KAppObj::loadCanceled, this, &KAppCenterEntry::onLoadCanceled);
    connect(m_app, &KAppObj::loadProgress, this, &KAppCenterEntry::onLoadProgress);
}

KAppObj* KAppCenterEntry::getAppObj()
{
    bind();
    return m_app;
}

bool KAppCenterEntry::isValid()
{
    bind();
    KAppMgr* const apps = KAppMgr::getInstance();
    return m_app && apps && apps->getAppScheme(appId(), AppMgr::EntryScene, action());
}

void KAppCenterEntry::load()
{
    if (m_app)
        m_app->load(true, false);
}

bool KAppCenterEntry::cancelLoad()
{
    return m_app && m_app->cancelLoad();
}

bool KAppCenterEntry::isLoaded()
{
    return m_app && m_app->isLoaded();
}

bool KAppCenterEntry::isLoading()
{
    return m_app && m_app->isLoading();
}

void KAppCenterEntry::onLoadSuccess()
{
    Q_EMIT loadSuccess();
}

void KAppCenterEntry::onLoadFailed()
{
    Q_EMIT loadFailed();
}

void KAppCenterEntry::onLoadCanceled()
{
    Q_EMIT loadCanceled();
}

void KAppCenterEntry::onLoadProgress(double part)
{
    Q_EMIT loadProgress(part);
}

#include "moc_KAppCenterEntry.cpp"
