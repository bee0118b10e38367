/*
 * Finds an app in the catalogue by its id, loads it, and reports its progress and result as the
 * loader's own. A request that comes before the app can be found is stored in m_pending;
 * onAppMgrLoadFinished() takes it out and calls load() again. The app's signals arrive in the
 * onApp slots, of which subclasses can override onAppLoadSuccess() to add steps.
 */
#include "apps/centre/KAppLoader.h"

#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"
#include "runtime/KxLoggerLite.h"

namespace {

// The part of the progress for the app's download. The rest is for the following steps.
constexpr double ShareOfApp = 0.95;

} // namespace

KAppLoader::KAppLoader(QObject* parent)
    : KAppAbstractLoader(parent)
{}

KAppObj* KAppLoader::app() const
{
    return m_app;
}

void KAppLoader::setAppId(const QString& appId)
{
    if (appId == m_appId)
        return;
    // Unbinds the old app and drops its request, so that neither reports anything under the new
    // id.
    setAppObj(nullptr);
    m_pending.reset();
    m_appId = appId;
    KAppMgr* const apps = KAppMgr::getInstance();
    // While the catalogue is loading, a second change of the id must not connect twice. Otherwise
    // the search runs at once, so loadFinished(false) may be emitted within this call.
    if (apps && !apps->isLoaded())
        connect(apps, &KAppMgr::loadFinished, this, &KAppLoader::onAppMgrLoadFinished, Qt::UniqueConnection);
    else
        onAppMgrLoadFinished();
}

void KAppLoader::setAppObj(KAppObj* app)
{
    // Also needed when the same app is set again, or each of its signals would arrive twice.
    if (m_app)
        disconnect(m_app, nullptr, this, nullptr);
    m_app = app;
    if (!app)
        return;
    connect(app, &KAppObj::loadSuccess, this, &KAppLoader::onAppLoadSuccess);
    connect(app, &KAppObj::loadFailed, this, &KAppLoader::onAppLoadFailed);
    connect(app, &KAppObj::loadCanceled, this, &KAppLoader::onAppLoadCanceled);
    connect(app, &KAppObj::loadProgress, this, &KAppLoader::onAppLoadingProgress);
}

void KAppLoader::load(bool force, bool localOnly)
{
    KAppMgr* const apps = KAppMgr::getInstance();
    const bool isWaiting = apps && !apps->isLoaded();
    // The catalogue may have been loaded or updated meanwhile.
    if (!m_app && apps && !isWaiting && !m_appId.isEmpty())
        setAppObj(apps->getApp(m_appId));
    if (isWaiting) {
        // The first request wins: after load(true, false), a waiting load(false, true) changes
        // nothing.
        if (!m_pending)
            m_pending = qMakePair(force, localOnly);
    } else if (!m_app) {
        // A stored request already waits for the catalogue, so no second update is started.
        if (!m_pending)
            updateCatalogue(force, localOnly);
    } else if (m_app->isLoaded()) {
        // A loaded app won't signal again, so success is reported from here. An app that is still
        // loading needs no call, because its signals are connected.
        onAppLoadSuccess();
    } else if (!m_app->isLoading()) {
        m_app->load(force, localOnly);
    }
}

// Requests the catalogue, which may have been requested last when there was no network, and then loads the
// app.
void KAppLoader::updateCatalogue(bool force, bool localOnly)
{
    // Stored before the update is requested, because onAppMgrLoadFinished() loads only what it
    // finds here, even when no update starts.
    m_pending = qMakePair(force, localOnly);
    KAppMgr* const apps = m_appId.isEmpty() ? nullptr : KAppMgr::getInstance();
    if (!apps || apps->updateAppConfig(AppMgr::CatalogueTask, {}).isEmpty())
        return onAppMgrLoadFinished();
    connect(apps, &KAppMgr::updateAppConfigFinished, this, [this, apps] {
        // One update serves one request, so the connection ends itself. setAppId() may have
        // dropped the request meanwhile.
        disconnect(apps, &KAppMgr::updateAppConfigFinished, this, nullptr);
        if (m_pending)
            onAppMgrLoadFinished();
    });
}

bool KAppLoader::isFinished() const
{
    return m_app && m_app->isLoaded();
}

void KAppLoader::onAppMgrLoadFinished()
{
    KAppMgr* const apps = KAppMgr::getInstance();
    if (apps)
        disconnect(apps, &KAppMgr::loadFinished, this, &KAppLoader::onAppMgrLoadFinished);
    KAppObj* const app = apps && !m_appId.isEmpty() ? apps->getApp(m_appId) : nullptr;
    // Emptied before anything is emitted, so a listener that calls load() again on failure can
    // start a new update.
    const auto pending = std::exchange(m_pending, std::nullopt);
    if (!app) {
        if (pending)
            KxLoggerLite::writeWarning("KAppLoader", "the catalogue has no app " + m_appId);
        Q_EMIT loadFinished(false);
        return;
    }
    setAppObj(app);
    if (pending)
        load(pending->first, pending->second);
}

void KAppLoader::onAppLoadingProgress(double part)
{
    // Half of the download is reported as 0.475.
    Q_EMIT loadProgress(part * ShareOfApp);
}

void KAppLoader::onAppLoadSuccess()
{
    Q_EMIT loadProgress(1);
    Q_EMIT loadFinished(true);
}

void KAppLoader::onAppLoadFailed()
{
    Q_EMIT loadFinished(false);
}

void KAppLoader::onAppLoadCanceled()
{
    Q_EMIT loadFinished(false);
}

#include "moc_KAppLoader.cpp"
