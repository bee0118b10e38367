#pragma once

#include "platform/Export.h"
#include "runtime/cachefile/CacheFileData.h"

#include <QByteArray>
#include <QObject>

#include <memory>

// Hands out the bytes of resource files. Those of the installation's resources folder come from one merged
// file per application and product version, which the first run writes and later ones map; all others are
// read and kept. A file that has changed since is read again. The application object owns the one manager.
//
// Merged files belong to the manager's thread. Other threads may ask too and get the file itself.
class CORVANE_EXPORT KCacheFileManager : public QObject
{
    Q_OBJECT

public:
    explicit KCacheFileManager(QObject* parent = nullptr);
    ~KCacheFileManager() override;

    // The empty value when the file is empty or can't be read.
    Q_INVOKABLE CacheFileData getFileCache(const QString& path);
    Q_INVOKABLE const char* getFileCacheData(const QString& path, int* size);
    // A copy of the bytes; those of a file outside the merged ones aren't kept.
    Q_INVOKABLE QByteArray getFileContent(const QString& path);

    // Whether the file is served from a merged one. With normalize the path may be relative or have detours.
    static bool isEnableMerge(const QString& path, bool normalize);

    // Takes the file out of its merged file; false when it wasn't in there.
    bool removeFileCache(const QString& path);
    // Forgets a file that was read directly; bytes that were handed out stay valid.
    bool removeRemainContent(const QString& path);

private:
    class Private;
    std::unique_ptr<Private> d;
};
