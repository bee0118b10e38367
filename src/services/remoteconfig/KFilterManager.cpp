#include "services/remoteconfig/KFilterManager.h"

#include "platform/krt/kcc.h"
#include "runtime/KxLoggerLite.h"
#include "services/remoteconfig/KHexfoldProxy.h"
#include "services/remoteconfig/TesselProjects.h"
#include "services/remoteconfig/khexfoldreader.h"

#include <QCryptographicHash>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

QString storedUnder(qint64 projectId)
{
    return "vekoffice/plugins/khexfold/globalFilters/" + QString::number(projectId);
}

void tellStored(qint64 projectId)
{
    const auto manager = isHexfoldProject(projectId) ? corvane::filterManager() : nullptr;
    if (manager)
        manager->notifyFiltersChanged(projectId);
}

void store(qint64 projectId, const QVariantMap& filters)
{
    krt::kcc::flushWrite(storedUnder(projectId), filters, {},
                         [projectId](bool ok, const QString&, const QVariant&) {
                             // The result arrives on a thread of the configuration centre.
                             if (ok && qApp)
                                 QMetaObject::invokeMethod(
                                     qApp, [projectId] { tellStored(projectId); }, Qt::QueuedConnection);
                         });
}

} // namespace

KFilterManager::KFilterManager()
{
    for (const qint64 projectId : hexfoldProjects()) {
        m_filters[projectId] = m_description.values();
        krt::kcc::flushWrite(storedUnder(projectId), m_description.values());
    }
    connect(&m_description, &TargetDescription::checked, this, &KFilterManager::onAccountChanged);
}

KFilterManager::~KFilterManager() = default;

QVariantMap KFilterManager::filters(qint64 projectId)
{
    const std::lock_guard lock(m_mutex);
    return m_filters.value(projectId);
}

QVariantMap KFilterManager::globalFilters(qint64 projectId)
{
    const QVariantMap stored = krt::kcc::flushRead(storedUnder(projectId)).toMap();
    return stored.isEmpty() ? filters(projectId) : stored;
}

QString KFilterManager::filtersHash(const QVariantMap& filters)
{
    const QByteArray text =
        QJsonDocument(QJsonObject::fromVariantMap(filters)).toJson(QJsonDocument::Compact);
    return QString::fromLatin1(QCryptographicHash::hash(text, QCryptographicHash::Md5).toHex());
}

void KFilterManager::registerFiltersChanged(qint64 projectId, const FiltersChanged& callback)
{
    const std::lock_guard lock(m_mutex);
    if (callback)
        m_callbacks[projectId] = callback;
}

void KFilterManager::notifyFiltersChanged(qint64 projectId)
{
    std::unique_lock lock(m_mutex);
    const FiltersChanged callback = m_callbacks.value(projectId);
    lock.unlock();
    if (callback)
        callback(projectId);
}

bool KFilterManager::loadIds(qint64 projectId, QStringList* ids)
{
    {
        const std::lock_guard lock(m_mutex);
        const auto known = m_ids.constFind(projectId);
        if (known != m_ids.constEnd()) {
            *ids = *known;
            return true;
        }
    }
    KxLoggerLite::writeInfo("KFilterManager::loadIds",
                            QString("Not found ids cache, need to read from kzw_%1_ids").arg(projectId));
    const QVariantMap description = filters(projectId);
    if (description.isEmpty() || !corvane::khexfoldreader::loadIds(filtersHash(description), projectId, ids))
        return false;
    setCacheIds(projectId, *ids);
    return true;
}

void KFilterManager::setCacheIds(qint64 projectId, const QStringList& ids)
{
    {
        const std::lock_guard lock(m_mutex);
        m_ids[projectId] = ids;
    }
    KxLoggerLite::writeInfo(
        "KFilterManager::setCacheIds",
        QString("set ids cache, projectId: %1, ids size: %2").arg(projectId).arg(ids.size()));
}

void KFilterManager::clearCacheIds()
{
    {
        const std::lock_guard lock(m_mutex);
        m_ids.clear();
    }
    KxLoggerLite::writeInfo("KFilterManager::clearCacheIds", "clear all ids cache");
}

void KFilterManager::clearAllCaches()
{
    clearCacheIds();
    if (KHexfoldProxy* const proxy = hexfoldProxyInstance())
        proxy->cleanDataCache();
}

void KFilterManager::removeCacheIds(qint64 projectId)
{
    const std::lock_guard lock(m_mutex);
    m_ids.remove(projectId);
}

void KFilterManager::update(const QVariantMap& values)
{
    QHash<qint64, QVariantMap> changed;
    {
        const std::lock_guard lock(m_mutex);
        for (auto project = m_filters.begin(); project != m_filters.end(); ++project) {
            for (auto value = values.begin(); value != values.end(); ++value) {
                const auto known = project->find(value.key());
                if (known == project->end() || *known == *value)
                    continue;
                *known = *value;
                changed[project.key()] = *project;
            }
        }
    }
    for (auto project = changed.begin(); project != changed.end(); ++project)
        store(project.key(), *project);
}

void KFilterManager::onAccountChanged(const QVariantMap& values)
{
    update(values);
    clearAllCaches();
}

#include "moc_KFilterManager.cpp"
