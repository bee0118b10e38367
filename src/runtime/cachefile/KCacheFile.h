#pragma once

#include "platform/Export.h"
#include "platform/FileStamp.h"
#include "runtime/cachefile/CacheFileData.h"
#include "runtime/cachefile/MergedCacheFormat.h"

#include <QFile>
#include <QHash>
#include <QObject>

#include <vector>

// Stores the content of many files in one merged file. Returns files of earlier runs from its mapped view,
// adds new ones, and writes the merged file again when it is deleted. Owned by the cache-file manager. Use
// only on the manager's thread.
class CORVANE_EXPORT KCacheFile : public QObject
{
    Q_OBJECT

public:
    KCacheFile(QObject* parent, const QString& mergedPath);
    ~KCacheFile() override;

    // Returns the path of the merged file for a product version and a key, which consists of cache type and
    // application.
    static QString genCachePath(const QString& version, const QString& key);

    // Reads the merged file. If it can't be used, deletes it.
    void initialize();

    // Returns the content of a source file. If the file is new or has changed, reads it first. path must be
    // normalised. If the file is empty, too large or unreadable, returns an empty value.
    CacheFileData getFileContent(const QString& path);
    bool removeFile(const QString& path);

    void saveCacheFile();

private Q_SLOTS:
    void onAppQuit();

private:
    struct Entry
    {
        QString path;
        CacheFileData data;
        // The stamp of the source file when it was read.
        platform::FileStamp stamp;
        // The content of an entry that isn't in the mapped view.
        QByteArray bytes;

        QByteArray rawBytes() const { return QByteArray::fromRawData(data.data, data.size); }
    };

    bool parseCacheFile();
    CacheFileData addFile(const QString& path, const platform::FileStamp& stamp);
    bool hasSameContent(Entry& entry, const platform::FileStamp& stamp);
    void dropUntouchedEntries();
    bool isCurrent(std::size_t index) const;
    std::vector<mergedcache::Entry> currentEntries() const;

    const QString m_mergedPath;
    const mergedcache::Writer m_writer;
    QFile m_file;
    // The content of the merged file if it can't be mapped.
    QByteArray m_privateCopy;
    // The entries in the order of the file. A removed entry stays here with its bytes, but isn't in the
    // indexes.
    std::vector<Entry> m_entries;
    QHash<QString, int> m_indexes;
    bool m_isDirty = false;
};
