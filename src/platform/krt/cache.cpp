#include "platform/krt/cache.h"

#include <QCache>
#include <QPair>

#include <mutex>

namespace krt {

namespace {

// Enough for every icon of a program's ribbons.
constexpr int MaximumValues = 4000;

using Key = QPair<quint32, QString>;

struct Values
{
    std::mutex mutex;
    QCache<Key, QVariant> all{MaximumValues};
};

Values& values()
{
    static auto* instance = new Values;
    return *instance;
}

} // namespace

KCacheSource::~KCacheSource() = default;

QVariant cache::value(KCacheSource* source, const QString& key, const QVariant& defaultValue)
{
    if (!source || source->identity() == 0)
        return defaultValue;
    std::lock_guard lock(values().mutex);
    const QVariant* found = values().all.object({source->identity(), key});
    return found ? *found : defaultValue;
}

bool cache::setValue(KCacheSource* source, const QString& key, const QVariant& value)
{
    if (!source || source->identity() == 0)
        return false;
    std::lock_guard lock(values().mutex);
    return values().all.insert({source->identity(), key}, new QVariant(value));
}

} // namespace krt
