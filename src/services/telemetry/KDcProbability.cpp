#include "services/telemetry/KDcProbability.h"

#include "platform/krt/settings.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QRandomGenerator>

namespace KDcInfoCDetail {

namespace {

// Returns the user's ID for sampling. Testers can set another one.
QString samplingIdentifier()
{
    const QString standIn = krt::KPluginsSettings().value("vizozo/fakeuuid_f371036b").toString();
    return standIn.isEmpty() ? getUuid() : standIn;
}

} // namespace

bool randomHit(long hits, long total)
{
    const qint64 outOf = total > 0 ? total : 1;
    return qint64(QRandomGenerator::global()->generate64() % quint64(outOf)) >= outOf - hits;
}

bool isUserAsked(const QString& identifier, KDcProbability probability)
{
    if (probability == KDcEveryUser)
        return true;
    bool isNumber = false;
    const uint number = identifier.right(4).toUInt(&isNumber, 16);
    if (!isNumber)
        return false;
    switch (probability) {
    case KDcOneUserIn100:
        return number % 100 == 3;
    case KDcOneUserIn1000:
        return number % 1000 == 5;
    default:
        return false;
    }
}

bool randomHitByUser(KDcProbability probability)
{
    if (probability == KDcEveryUser)
        return true;
    static const QString identifier = samplingIdentifier();
    return isUserAsked(identifier, probability);
}

} // namespace KDcInfoCDetail
