#pragma once

#include "platform/Export.h"
#include "runtime/cachefile/CacheFileData.h"

#include <QByteArray>
#include <QObject>

#include <memory>

// Provides the content of resource files. Files in the installation's resources folder are stored in one
// merged file for each application and product version. The first run writes it, and later ones map it. Other
// files are read and stored in memory. If a file has changed, it is read again. Owned by the application
// object.
//
// Thread-safe, but only the manager's own thread uses merged files. Other threads read the files themselves.
class CORVANE_EXPORT KCacheFileManager : public QObject
{
    Q_OBJECT

public:
    explicit KCacheFileManager(QObject* parent = nullptr);
    ~KCacheFileManager() override;

    // Returns the file's content, or an empty value if the file is empty or unreadable.
    Q_INVOKABLE CacheFileData getFileCache(const QString& path);
    Q_INVOKABLE const char* getFileCacheData(const QString& path, int* size);
    // Returns a copy of the file's content. Files outside the merged file aren't stored in memory.
    Q_INVOKABLE QByteArray getFileContent(const QString& path);

    // Returns whether the file's content is stored in a merged file. If `normalize` is true, `path` can be
    // relative or contain "..".
    static bool isEnableMerge(const QString& path, bool normalize);

    // Removes the file from its merged file. Returns false if it wasn't in one.
    bool removeFileCache(const QString& path);
    // Removes a file that isn't in a merged file from memory. Content that was returned before stays valid.
    bool removeRemainContent(const QString& path);

private:
    class Private;
    std::unique_ptr<Private> d;
};
