#include "platform/krt/cache.h"

#include <QCache>
#include <QPair>
#include <QPixmap>

#include <mutex>

namespace krt {

namespace {

// In KiB. Large enough for every icon on a program's ribbons, at the sizes that are shown.
constexpr int MaximumCost = 32 * 1024;

using Key = QPair<uint, QString>;

struct Values
{
    std::mutex mutex;
    QCache<Key, QVariant> all{MaximumCost};
};

Values& values()
{
    static auto* instance = new Values;
    return *instance;
}

int costOf(const QVariant& value)
{
    if (value.userType() != QMetaType::QPixmap)
        return 1;
    const auto pixmap = value.value<QPixmap>();
    return 1 + int(qint64(pixmap.width()) * pixmap.height() * pixmap.depth() / 8 / 1024);
}

} // namespace

KCacheSource::~KCacheSource() = default;

QVariant cache::value(const KCacheSource* source, const QString& key, const QVariant& defaultValue)
{
    if (!source || source->sourceId() == 0)
        return defaultValue;
    QVariant found;
    {
        std::lock_guard lock(values().mutex);
        const QVariant* kept = values().all.object({source->sourceId(), key});
        if (!kept)
            return defaultValue;
        found = *kept;
    }
    // Checked last, because it accesses files.
    return source->hasChanged() ? defaultValue : found;
}

bool cache::setValue(const KCacheSource* source, const QString& key, const QVariant& value)
{
    if (!source || source->sourceId() == 0)
        return false;
    std::lock_guard lock(values().mutex);
    return values().all.insert({source->sourceId(), key}, new QVariant(value), costOf(value));
}

} // namespace krt
