/*
 * Measures the milliseconds from start() until a project's data is first marked as available and
 * posts them as a usage event; without start() nothing is stored, and then nothing is posted.
 */
#include "services/remoteconfig/KTesselInitPerf.h"

#include "core/UsageEvents.h"
#include "services/telemetry/KDcProbability.h"

#include <QDateTime>

void KTesselInitPerf::start()
{
    m_start = QDateTime::currentMSecsSinceEpoch();
}

void KTesselInitPerf::markDataAvailable(qint64 projectId)
{
    if (m_start == 0)
        return;
    // A new project gets an entry with 0, which means not measured yet.
    qint64& elapsed = m_elapsed[projectId];
    if (elapsed == 0)
        elapsed = QDateTime::currentMSecsSinceEpoch() - m_start;
}

void KTesselInitPerf::reportInit(qint64 projectId) const
{
    if (!m_elapsed.contains(projectId))
        return;
    const corvane::UsageValues values = {
        {"project_id", QString::number(projectId)},
        {"data_available_time_elapsed", QString::number(m_elapsed[projectId])},
        {"post_version", "1.0"},
        {"sdk_type", m_sdkType},
    };
    corvane::postUsageEvent("khexfold_performance_init", values, KDcOneUserIn100);
}
