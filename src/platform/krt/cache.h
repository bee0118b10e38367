#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariant>

namespace krt {

// The source of cached values. They are valid while sourceId() stays the same and hasChanged() returns false.
class CORVANE_EXPORT KCacheSource
{
public:
    virtual ~KCacheSource();

    virtual bool hasChanged() const = 0;
    // Returns 0 while the source can't be cached.
    virtual uint sourceId() const = 0;
};

// Stores values that take long to create, until the process ends. If there are too many, the least used ones
// are dropped first.
namespace cache {

CORVANE_EXPORT QVariant value(const KCacheSource* source, const QString& key,
                              const QVariant& defaultValue = QVariant());
// Stores a value. Returns false if the source can't be cached or the value is too large.
CORVANE_EXPORT bool setValue(const KCacheSource* source, const QString& key, const QVariant& value);

} // namespace cache

} // namespace krt
