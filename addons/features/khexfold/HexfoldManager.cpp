/*
 * Starts a background Publication for a project when the configuration or the project's filters
 * change, and tells the users in this program once it has finished. publish() starts the task and
 * onPublished() ends it. At most one task per project runs at a time; requests that arrive
 * meanwhile are collected in m_wanted and lead to one more run.
 */
#include "HexfoldManager.h"

#include "Publication.h"

#include "services/remoteconfig/KHexfoldProxy.h"
#include "services/remoteconfig/TesselProjects.h"
#include "services/remoteconfig/khexfoldreader.h"

void HexfoldManager::init()
{
    const auto filters = corvane::filterManager();
    if (!filters || hexfoldProjects().isEmpty())
        return;
    m_source = FeatureSource::instance();
    if (!m_source)
        return;
    connect(m_source, &FeatureSource::changed, this, &HexfoldManager::publishAll);
    // clean() doesn't take these callbacks back, so they must not rely on this object being alive.
    const QPointer<HexfoldManager> self = this;
    for (const qint64 projectId : hexfoldProjects()) {
        filters->registerFiltersChanged(projectId, [self](qint64 changedProject) {
            if (self)
                self->publish(changedProject);
        });
    }
    m_source->start();
    // The configuration may be known already, because the other add-on has requested it.
    publishAll();
}

void HexfoldManager::clean()
{
    if (m_source)
        m_source->disconnect(this);
}

void HexfoldManager::publishAll()
{
    for (const qint64 projectId : hexfoldProjects())
        publish(projectId);
}

void HexfoldManager::publish(qint64 projectId)
{
    const auto filters = corvane::filterManager();
    const auto document = m_source ? m_source->document() : nullptr;
    // Until a configuration has arrived, the document is empty. Publishing it would replace stored
    // data with nothing.
    if (!filters || !document || !document->isWhole())
        return;
    if (m_running.contains(projectId)) {
        m_wanted << projectId;
        return;
    }
    m_running << projectId;
    const QPointer<HexfoldManager> self = this;
    // Read here and copied into the task, which runs on another thread.
    const QVariantMap attributes = filters->filters(projectId);
    auto* const publication =
        new Publication(document, projectId, attributes, filters->filtersHash(attributes), [self, projectId] {
            if (self)
                self->onPublished(projectId);
        });
    // Without a task, onPublished() won't be called, and the project would stay marked as running
    // for good.
    if (!corvane::runInBackground(publication))
        m_running.remove(projectId);
}

void HexfoldManager::onPublished(qint64 projectId)
{
    m_running.remove(projectId);
    // The result is already outdated, so only the next run notifies anyone.
    if (m_wanted.remove(projectId)) {
        publish(projectId);
        return;
    }
    KHexfoldProxy* const proxy = hexfoldProxyInstance();
    if (!proxy)
        return;
    // Cleared before the lookups below, which should see what was just published.
    corvane::clearKHexfoldDataCache(projectId);
    bool isKnown = false;
    bool wasAvailable = false;
    proxy->checkProjectInited(projectId, isKnown, wasAvailable);
    const bool isAvailable = corvane::khexfoldreader::hasLocalData(projectId);
    // The proxy is told only if the availability has changed, for example when the server has
    // removed the project.
    if (isAvailable != wasAvailable)
        QMetaObject::invokeMethod(proxy, "onTesselProjectDataArrivedInited", Q_ARG(qint64, projectId),
                                  Q_ARG(bool, isAvailable));
    m_watches.check(finder());
}

// Asks for the proxy at each lookup instead of keeping a pointer, since there may be none.
FeatureWatches::Find HexfoldManager::finder() const
{
    return [](qint64 projectId, qint64 id) {
        KHexfoldProxy* const proxy = hexfoldProxyInstance();
        return proxy ? proxy->getTesselData(projectId, id) : nullptr;
    };
}

void HexfoldManager::addWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot)
{
    m_watches.add(projectId, moduleId, receiver, slot, finder());
}

void HexfoldManager::removeWatch(qint64 projectId, qint64 moduleId, QObject* receiver, const QString& slot)
{
    m_watches.remove(projectId, moduleId, receiver, slot);
}

void HexfoldManager::pushMessages(QList<KTessel::PendingMessage>& messages)
{
    if (m_source)
        m_source->hear(messages);
}

void HexfoldManager::pushMessage(const std::map<std::string, std::string>& message)
{
    if (m_source)
        m_source->hear({{message, {}}});
}

static HexfoldManager* manager = nullptr;

extern "C" Q_DECL_EXPORT KHexfoldManager* createHexfoldManager()
{
    if (!manager)
        manager = new HexfoldManager;
    return manager;
}

extern "C" Q_DECL_EXPORT void deleteHexfoldManager()
{
    // The pointer is already null when the destructor runs, and a later createHexfoldManager()
    // makes a new object.
    delete std::exchange(manager, nullptr);
}

#include "moc_HexfoldManager.cpp"
