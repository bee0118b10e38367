#pragma once

#include "platform/Export.h"
#include "platform/FileStamp.h"
#include "runtime/cachefile/CacheFileData.h"
#include "runtime/cachefile/MergedCacheFormat.h"

#include <QFile>
#include <QHash>
#include <QObject>

#include <vector>

// One merged file: serves the entries of the last runs from its mapped view, takes in files that aren't in it
// yet, and writes itself anew when it ends. Owned by the cache-file manager and used on its thread only.
class CORVANE_EXPORT KCacheFile : public QObject
{
    Q_OBJECT

public:
    KCacheFile(QObject* parent, const QString& mergedPath);
    ~KCacheFile() override;

    // Where the merged file of a product version and a key (cache type and application) lies.
    static QString genCachePath(const QString& version, const QString& key);

    // Reads the merged file; one that can't be used is deleted.
    void initialize();

    // The bytes of a source file by its normalised path, taken in when they are new or have changed. The
    // empty value for files that aren't merged: empty, too large or unreadable ones.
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
        // Of the source file when it was taken in.
        platform::FileStamp stamp;
        // Holds the bytes of an entry that isn't in the view.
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
    // The whole file where it can't be mapped.
    QByteArray m_privateCopy;
    // In the order of the file. An entry that was removed stays, with its bytes, and is in no index.
    std::vector<Entry> m_entries;
    QHash<QString, int> m_indexes;
    bool m_isDirty = false;
};
