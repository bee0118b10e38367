#include "services/telemetry/KPostGeneralEvent.h"

#include "core/UsageEvents.h"
#include "services/telemetry/KDcInfoC.h"

KPostGeneralEvent::KPostGeneralEvent(const QString& name)
    : m_name(name)
{}

KPostGeneralEvent::~KPostGeneralEvent()
{
    if (!m_name.isEmpty())
        corvane::postUsageEvent(m_name, m_values);
}

void KPostGeneralEvent::insert(const QString& key, const QString& value)
{
    if (!key.isEmpty())
        m_values.insert(key, value);
}

void KPostGeneralEvent::insert(const QPair<QString, QString>& pair)
{
    insert(pair.first, pair.second);
}

void postSampledGeneralEvent(const QString& name, const QHash<QString, QString>& values, unsigned hits,
                             unsigned total)
{
    if (hits == total || KDcInfoCDetail::randomHit(hits, total))
        corvane::postUsageEvent(name, values);
}

bool _corvane_kdcinfo_postGeneralEvent(const char16_t* name, const char16_t* const* keys,
                                       const char16_t* const* values, unsigned count, unsigned a, unsigned b,
                                       KDcProbability probability)
{
    KDcInfoC* const bridge = KDcInfoC::instance();
    if (!bridge || !bridge->isPolished())
        return false;
    KDcInfoC::Values pairs;
    for (unsigned i = 0; i < count; ++i)
        pairs.insert(QString::fromUtf16(keys[i]), QString::fromUtf16(values[i]));
    bridge->postGeneralEvent(QString::fromUtf16(name), pairs, a, b, probability);
    return true;
}
