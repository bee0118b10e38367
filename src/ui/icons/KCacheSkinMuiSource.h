#pragma once

#include "platform/Export.h"
#include "platform/krt/cache.h"

#include <QDateTime>
#include <QHash>
#include <QStringList>

// Where the cached icons of one skin and interface language come from: the skin's files. Owned by the icon
// loader.
class CORVANE_EXPORT KCacheSkinMuiSource : public krt::KCacheSource
{
public:
    // False, and no source, for an empty list.
    bool setSourceFiles(const QStringList& files);

    // True as soon as a file has another time than when it was set.
    bool hasChanged() const override;
    uint sourceId() const override;

    // An icon was served from the cache, or stored in it.
    void recordUse(bool stored);
    uint useCount() const { return m_useCount; }
    uint storeCount() const { return m_storeCount; }

private:
    QStringList m_files;
    QHash<QString, QDateTime> m_modificationTimes;
    uint m_sourceId = 0;
    uint m_useCount = 0;
    uint m_storeCount = 0;
};
