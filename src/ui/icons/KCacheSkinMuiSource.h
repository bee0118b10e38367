#pragma once

#include "platform/Export.h"
#include "platform/krt/cache.h"

#include <QDateTime>
#include <QHash>
#include <QStringList>

// The source of the cached icons of a skin and interface language: the skin's files. Owned by the icon
// loader.
class CORVANE_EXPORT KCacheSkinMuiSource : public krt::KCacheSource
{
public:
    // Sets the skin's files. If the list is empty, returns false, and there is no source.
    bool setSourceFiles(const QStringList& files);

    // Returns whether a file's modification time has changed since setSourceFiles().
    bool hasChanged() const override;
    uint sourceId() const override;

    // Counts a use of the cache. `stored` is true if an icon was stored, and false if one was read.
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
