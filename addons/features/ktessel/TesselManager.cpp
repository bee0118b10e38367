/*
 * Answers lookups of remote configuration within this program and notifies those who wait for it
 * or watch it. getData() builds trees from the current document and the attributes and caches
 * them; onChanged() empties the cache when either changes, then informs subscribers and watches.
 * The mutex guards the attributes, the cache, its generation and the ready flag, and is released
 * before others are called. Notifications about the first configuration are queued, so they arrive
 * after the caller has returned.
 */
#include "TesselManager.h"

#include "platform/PerApplication.h"
#include "platform/krt/i18n.h"
#include "services/remoteconfig/KHexfoldDataExImpl.h"
#include "services/remoteconfig/KHexfoldDataImpl.h"
#include "services/remoteconfig/WatchCall.h"

#include <QDateTime>

namespace {

// The projects that subscribers hear about. getData() accepts others too.
constexpr qint64 Projects[] = {60, 119, 128};
constexpr qint64 DefaultProject = KTessel::k_defalutProjectId;

} // namespace

TesselManager::TesselManager(QObject* parent)
    : QObject(parent)
    , m_source(FeatureSource::instance())
    , m_attributes(m_description.values())
{
    connect(&m_description, &TargetDescription::checked, this, [this] {
        {
            // The block ends before onChanged(), which locks the same mutex.
            const std::lock_guard lock(m_mutex);
            m_attributes = m_description.values();
        }
        onChanged();
    });
    connect(m_source, &FeatureSource::changed, this, &TesselManager::onChanged);
    connect(m_source, &FeatureSource::ready, this, &TesselManager::onReady);
}

void TesselManager::init()
{
    m_source->start();
    // The source may have become ready before this object was connected, and it emits ready() only
    // once.
    if (m_source->isReady())
        onReady();
}

void TesselManager::onReady()
{
    {
        const std::lock_guard lock(m_mutex);
        // Both init() and the signal can lead here; only the first call goes on.
        if (std::exchange(m_isReady, true))
            return;
    }
    // Called later, so that the caller can connect first.
    QMetaObject::invokeMethod(this, &TesselManager::tellInitFinished, Qt::QueuedConnection);
    // Queued second, so that the receivers of tellInitFinished() are called before the
    // subscribers.
    QMetaObject::invokeMethod(this, &TesselManager::tellProjects, Qt::QueuedConnection);
}

void TesselManager::tellInitFinished()
{
    // The list is emptied first: each watch is called once, and one added by a receiver during the
    // loop goes into the new list.
    for (const InitWatch& watch : std::exchange(m_initWatches, {})) {
        if (watch.receiver)
            corvane::callWatch(watch.receiver, watch.member, watch.projectId);
    }
}

void TesselManager::tellProjects()
{
    const auto document = m_source->document();
    for (const qint64 projectId : Projects) {
        const bool hasData = !document->project(projectId).nodes.isEmpty();
        // Subscribers are called the first time and then only when a project gains its data or
        // loses it.
        if (m_toldProjects.contains(projectId) && m_toldProjects[projectId] == hasData)
            continue;
        m_toldProjects[projectId] = hasData;
        // Iterates over a copy, because a callback may subscribe again.
        for (const Subscriber& subscriber : QVector<Subscriber>(m_subscribers)) {
            if (subscriber.context)
                subscriber.callback(int(projectId), hasData);
        }
    }
}

void TesselManager::onChanged()
{
    {
        const std::lock_guard lock(m_mutex);
        m_data.clear();
        // Tells a getData() that is still building that its result is outdated.
        ++m_generation;
    }
    // Before that, the queued call from onReady() will tell them.
    if (hasInitFinished())
        tellProjects();
    m_watches.check(finder());
}

FeatureWatches::Find TesselManager::finder()
{
    return [this](qint64 projectId, qint64 id) { return getData(projectId, id); };
}

void TesselManager::addWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member)
{
    m_watches.add(projectId, id, receiver, member, finder());
}

void TesselManager::removeWatch(qint64 projectId, qint64 id, QObject* receiver, const QString& member)
{
    m_watches.remove(projectId, id, receiver, member);
}

void TesselManager::setProjectParam(qint64 projectId, const QString& key, const QVariant& value)
{
    {
        const std::lock_guard lock(m_mutex);
        QVariant& known = m_projectAttributes[projectId][key];
        // Setting the same value again must not empty the cache or check the watches.
        if (known == value)
            return;
        known = value;
    }
    onChanged();
}

QVariantMap TesselManager::attributes(qint64 projectId) const
{
    const std::lock_guard lock(m_mutex);
    QVariantMap all = m_attributes;
    const QVariantMap own = m_projectAttributes.value(projectId);
    // The project's own values replace general ones with the same key.
    for (auto value = own.begin(); value != own.end(); ++value)
        all[value.key()] = *value;
    return all;
}

QSharedPointer<KTesselData> TesselManager::getData(qint64 projectId, qint64 id)
{
    int generation = 0;
    {
        const std::lock_guard lock(m_mutex);
        const auto known = m_data.constFind({projectId, id});
        // A cached tree is used until it is no longer in effect or another module begins. If one
        // begins at 1700000000, the entry serves up to 1699999999 and is then built again.
        if (known != m_data.constEnd() && isTesselDataInEffect(known->tree) &&
            QDateTime::currentSecsSinceEpoch() < known->nextBeginning)
            return known->tree;
        // Read before the document and the attributes. If onChanged() raises it from 4 to 5 during
        // the build, the result is returned but not stored.
        generation = m_generation;
    }
    // Built without the lock, which attributes() takes itself and other threads may need
    // meanwhile.
    const FeatureDocument::Data data = m_source->document()->data(projectId, id, attributes(projectId));
    const std::lock_guard lock(m_mutex);
    // Data of an older configuration isn't stored.
    if (generation == m_generation)
        m_data[{projectId, id}] = data;
    return data.tree;
}

QSharedPointer<KTesselData> TesselManager::getData(qint64 id)
{
    return getData(DefaultProject, id);
}

QSharedPointer<KTesselDataEx> TesselManager::getDataEx(qint64 projectId, qint64 id)
{
    const auto data = getData(projectId, id);
    return data ? QSharedPointer<KHexfoldDataExImpl>::create(data, attributes(projectId)) : nullptr;
}

QSharedPointer<KTesselDataEx> TesselManager::getDataEx(qint64 id)
{
    return getDataEx(DefaultProject, id);
}

void TesselManager::addInitFinishedWatch(QObject* receiver, const QString& member)
{
    addInitFinishedWatch(DefaultProject, receiver, member);
}

void TesselManager::addInitFinishedWatch(qint64 projectId, QObject* receiver, const QString& member)
{
    m_initWatches.append({projectId, receiver, member});
    // If the configuration is already known, onReady() won't run again, so the call is queued
    // here.
    if (hasInitFinished())
        QMetaObject::invokeMethod(this, &TesselManager::tellInitFinished, Qt::QueuedConnection);
}

bool TesselManager::hasInitFinished()
{
    const std::lock_guard lock(m_mutex);
    return m_isReady;
}

// The project doesn't matter, because one document holds the configuration of all projects.
bool TesselManager::hasInitFinished(qint64)
{
    return hasInitFinished();
}

bool TesselManager::subscribeProjectInit(QObject* context, const Callback& callback)
{
    // Only stores the callback; it is called from tellProjects().
    if (!context || !callback)
        return false;
    m_subscribers.append({context, callback});
    return true;
}

void TesselManager::pushMessage(const std::map<std::string, std::string>& parameters,
                                const QByteArray& payload)
{
    m_source->hear({{parameters, payload}});
}

void TesselManager::pushMessages(QList<KTessel::PendingMessage>& messages)
{
    m_source->hear(messages);
}

QString TesselManager::translateContext(const QString& placeholder, qint64 projectId,
                                        const QString& defaultText)
{
    // Determined at the first call and kept until the program ends.
    static const QString language = krt::i18n::uiLanguage(true);
    // The default is used if the project, the placeholder or the language is unknown.
    return i18nTranslations(placeholder, projectId).value(language, defaultText).toString();
}

QVariantMap TesselManager::i18nTranslations(const QString& key, qint64 projectId)
{
    return m_source->document()->project(projectId).translations.value(key);
}

extern "C" Q_DECL_EXPORT KTesselManager* GetKTesselManagerInstance()
{
    return perApplication<TesselManager>();
}

#include "moc_TesselManager.cpp"
