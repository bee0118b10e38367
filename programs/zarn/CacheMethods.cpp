/*
 * Measures and clears a user's cached copies of cloud files. Both methods go through withCopies(),
 * which checks the user, lists the folders concerned in the background and passes them to sizeOf()
 * or removeAll(). Since they share copiesIn(), the size reported covers the kind of folders that
 * clearing would remove: those that aren't on the caller's list and hold no edited copy.
 */
#include "CloudService.h"
#include "Drive.h"

#include "platform/PathInside.h"
#include "runtime/threads/KThreadPool.h"
#include "services/cloud/KCachePathMaker.h"

#include <QDir>
#include <QDirIterator>

#include <algorithm>

// Methods for the copies of cloud files on this machine. Each copy is in a folder of its own in the user's
// cache.

using namespace vek::zarn;

namespace {

enum Code { Success, NoSuchUser, NotRemoved };

// Returns the user's cache folder. If the ID isn't valid, returns an empty string, so that no other folder
// can be meant.
QString cacheRootOf(const QString& userId)
{
    // The ID becomes part of a path, so it is checked before and after. For "42" the folder must
    // end in "/.42". An empty result makes withCopies() answer NoSuchUser.
    const QString root = platform::isPlainFileName(userId)
                             ? KCachePathMaker::getInstance().getUserCacheFileRootPath(userId)
                             : "";
    return root.endsWith("/." + userId) ? root : QString();
}

bool hasEditedCopy(const QString& folder)
{
    // Looks at files directly in the folder, hidden ones included. A single edited file keeps the
    // whole folder from being removed, as its changes may exist nowhere else.
    const QFileInfoList copies = QDir(folder).entryInfoList(QDir::Files | QDir::Hidden);
    return std::any_of(copies.begin(), copies.end(), drive::isEdited);
}

QFileInfoList copiesIn(const QString& cacheRoot, const QString& fileIdsToKeep)
{
    // Folders are compared by name, so the IDs are translated first. Empty parts are skipped:
    // "12,,34" keeps two folders.
    QStringList kept;
    for (const QString& id : fileIdsToKeep.split(',', Qt::SkipEmptyParts))
        kept << drive::copyFolderName(id);
    QFileInfoList copies;
    // Links are left out, so that nothing outside the cache is counted or removed through them.
    for (const QFileInfo& entry :
         QDir(cacheRoot).entryInfoList(QDir::Dirs | QDir::Hidden | QDir::NoDotAndDotDot | QDir::NoSymLinks)) {
        if (!kept.contains(entry.fileName()) && !hasEditedCopy(entry.filePath()))
            copies << entry;
    }
    return copies;
}

qint64 sizeOf(const QFileInfoList& folders)
{
    qint64 size = 0;
    for (const QFileInfo& folder : folders) {
        QDirIterator files(folder.filePath(), QDir::Files | QDir::Hidden | QDir::NoSymLinks,
                           QDirIterator::Subdirectories);
        while (files.hasNext()) {
            files.next();
            size += files.fileInfo().size();
        }
    }
    return size;
}

ZarnIpcResult removeAll(const QFileInfoList& folders)
{
    bool isDone = true;
    // The call stands before isDone, so the remaining folders are still removed after one has
    // failed.
    for (const QFileInfo& folder : folders)
        isDone = drive::removeCopies(folder.filePath()) && isDone;
    return result(isDone ? Success : NotRemoved);
}

// Runs work in the background, because caches can be large.
template<typename Work>
Methods::Operation withCopies(Work work)
{
    return [work](const Methods::Values& values, const Methods::Answer<ZarnIpcResult>& answer) {
        // An invalid user is answered at once, without a background thread.
        const QString root = cacheRootOf(values["userId"]);
        if (root.isEmpty())
            return answer(result(NoSuchUser));
        corvane::KThreadPool::globalInstance()->run(
            [=, kept = values["fileIdWhiteList"]] { answer(work(copiesIn(root, kept))); });
    };
}

} // namespace

void addCacheMethods(CloudService& service)
{
    service.methods.addOperation("getSanboxCloudCacheSize", withCopies([](const QFileInfoList& copies) {
                                     return result(Success, {{"size", QString::number(sizeOf(copies))}});
                                 }),
                                 Methods::AnyThread);
    service.methods.addOperation("clearSanboxCloudCache", withCopies(removeAll), Methods::AnyThread);
}
