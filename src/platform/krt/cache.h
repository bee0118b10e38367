#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariant>

namespace krt {

// Where cached values come from. Values of a source are found as long as its identity stays the same and what
// it was made of hasn't changed.
class CORVANE_EXPORT KCacheSource
{
public:
    virtual ~KCacheSource();

    virtual bool hasChanged() const = 0;
    // 0 until the source is ready to be cached.
    virtual uint sourceId() const = 0;
};

// Values that are costly to make, kept for this process; the least used ones are dropped first.
namespace cache {

CORVANE_EXPORT QVariant value(const KCacheSource* source, const QString& key,
                              const QVariant& defaultValue = QVariant());
// False when the source isn't ready, or the value is larger than the whole cache may be.
CORVANE_EXPORT bool setValue(const KCacheSource* source, const QString& key, const QVariant& value);

} // namespace cache

} // namespace krt
