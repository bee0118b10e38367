#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariant>

namespace krt {

// Where cached values come from. Values of a source are found as long as its identity stays the same.
class CORVANE_EXPORT KCacheSource
{
public:
    virtual ~KCacheSource();

    // 0 until the source is ready to be cached.
    virtual quint32 identity() const = 0;
};

// Values that are costly to make, kept for this process; the least used ones are dropped first.
namespace cache {

CORVANE_EXPORT QVariant value(KCacheSource* source, const QString& key,
                              const QVariant& defaultValue = QVariant());
// False when the source isn't ready.
CORVANE_EXPORT bool setValue(KCacheSource* source, const QString& key, const QVariant& value);

} // namespace cache

} // namespace krt
