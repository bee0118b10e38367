#include "services/remoteconfig/KHexfoldConvertV3Data.h"

#include "runtime/KxLoggerLite.h"
#include "services/remoteconfig/KHexfoldDataImpl.h"
#include "services/remoteconfig/KHexfoldModuleNode.h"
#include "services/remoteconfig/KHexfoldProxy.h"
#include "services/remoteconfig/KIHexfoldSharedData.h"
#include "services/remoteconfig/TesselValues.h"
#include "services/remoteconfig/khexfoldreader.h"

#include <QDateTime>
#include <QJsonDocument>
#include <QSet>

#include <limits>

namespace {

constexpr int MostAttempts = 10;

// Converts a module or group and everything below it. Checks before and after the conversion which data
// another process is writing.
class Conversion
{
public:
    explicit Conversion(qint64 projectId)
        : m_projectId(projectId)
        , m_shared(corvane::hexfoldSharedData(QString::number(projectId)))
    {
        look();
    }

    QSharedPointer<KTesselData> convert(const QString& id)
    {
        // A group can't contain itself.
        if (isTooLarge() || m_open.contains(id))
            return {};
        m_visited << id;
        ++m_parts;
        KHexfoldModuleNode node;
        if (!node.readAttributes(m_projectId, id))
            return {};
        if (!node.isWanted()) {
            if (node.effectiveTime > QDateTime::currentSecsSinceEpoch())
                m_nextBeginning = qMin(m_nextBeginning, node.effectiveTime);
            return {};
        }
        if (!node.readValue())
            return {};
        return node.isGroup ? buildGroup(node) : buildData(node);
    }

    // Returns whether the result may be a mix of old and new data.
    bool isInterrupted()
    {
        look();
        return std::any_of(m_visited.begin(), m_visited.end(),
                           [this](const QString& id) { return isWrittenElsewhere(id); });
    }
    bool isTooLarge() const { return m_parts >= KHexfoldDataImpl::MostParts; }
    qint64 nextBeginning() const { return m_nextBeginning; }

private:
    void look()
    {
        if (!m_shared || !m_shared->isLocked())
            return;
        m_isShared = true;
        if (m_mode == 0)
            m_mode = m_shared->mode();
        if (m_sharedIds.isEmpty()) {
            const QStringList ids = m_shared->updateIds();
            m_sharedIds = QSet<QString>(ids.begin(), ids.end());
        }
    }

    bool isWrittenElsewhere(const QString& id) const
    {
        return m_isShared && (m_mode == KIHexfoldSharedData::Everything ||
                              (m_mode == KIHexfoldSharedData::NamedModules && m_sharedIds.contains(id)));
    }

    static QSharedPointer<KTesselData> buildData(const KHexfoldModuleNode& node)
    {
        KTesselValueMap values;
        jsonObjectToTesselValues(QJsonDocument::fromJson(node.value.toUtf8()).object(), &values);
        return QSharedPointer<KHexfoldDataImpl>::create(node.id.toLongLong(), node.name, node.effectiveTime,
                                                        node.expireTime, values, node.isGroup);
    }

    QSharedPointer<KTesselData> buildGroup(const KHexfoldModuleNode& node)
    {
        const QSharedPointer<KTesselData> group = buildData(node);
        m_open << node.id;
        for (const QString& id : node.subModuleGroups + node.subModules) {
            if (!id.isEmpty())
                group->addChild(convert(id));
        }
        m_open.remove(node.id);
        return group;
    }

    const qint64 m_projectId;
    const QSharedPointer<KIHexfoldSharedData> m_shared;
    QSet<QString> m_visited;
    QSet<QString> m_open;
    QSet<QString> m_sharedIds;
    int m_mode = 0;
    bool m_isShared = false;
    int m_parts = 0;
    qint64 m_nextBeginning = std::numeric_limits<qint64>::max();
};

} // namespace

std::shared_ptr<KHexfoldConvertV3Data::ProjectCache> KHexfoldConvertV3Data::projectCache(qint64 projectId)
{
    {
        const std::shared_lock lock(m_mutex);
        const auto known = m_projects.constFind(projectId);
        if (known != m_projects.constEnd())
            return *known;
    }
    const std::unique_lock lock(m_mutex);
    std::shared_ptr<ProjectCache>& cache = m_projects[projectId];
    if (!cache)
        cache = std::make_shared<ProjectCache>();
    return cache;
}

QSharedPointer<KTesselData> KHexfoldConvertV3Data::getTesselData(qint64 projectId, const QString& moduleId)
{
    const auto cache = projectCache(projectId);
    int timesCleared = 0;
    {
        const std::shared_lock lock(cache->mutex);
        const auto known = cache->entries.constFind(moduleId);
        if (known != cache->entries.constEnd() && isTesselDataInEffect(known->data) &&
            QDateTime::currentSecsSinceEpoch() < known->nextBeginning)
            return known->data;
        timesCleared = cache->timesCleared;
    }
    using corvane::khexfoldreader::dataVersion;
    for (int attempt = 1;; ++attempt) {
        const int versionBefore = dataVersion(projectId);
        Conversion conversion(projectId);
        QSharedPointer<KTesselData> data = conversion.convert(moduleId);
        if (conversion.isInterrupted())
            return {};
        // Another process may have replaced the data during the conversion.
        if (dataVersion(projectId) != versionBefore && attempt < MostAttempts)
            continue;
        if (conversion.isTooLarge()) {
            data.reset();
            KxLoggerLite::writeWarning(
                "KHexfoldConvertV3Data",
                QString("project %1: group %2 contains too many modules and isn't used")
                    .arg(projectId)
                    .arg(moduleId));
        }
        const std::unique_lock lock(cache->mutex);
        if (cache->timesCleared == timesCleared)
            cache->entries[moduleId] = {data, conversion.nextBeginning()};
        return data;
    }
}

void KHexfoldConvertV3Data::clearProjectCache(qint64 projectId)
{
    const auto cache = projectCache(projectId);
    const std::unique_lock lock(cache->mutex);
    cache->entries.clear();
    ++cache->timesCleared;
}

void KHexfoldConvertV3Data::cleanTesselDataCache()
{
    {
        const std::unique_lock lock(m_mutex);
        m_projects.clear();
    }
    KxLoggerLite::writeInfo("KHexfoldConvertV3Data::cleanTesselDataCache", "clean cache");
}
