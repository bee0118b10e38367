/*
 * Looks up a file's content in one of two stores, with the normalised path as the key. On the
 * manager's thread, resource files of a merged type go to a KCacheFile, which is created at the
 * first request for its cache key. Other requests, and those that the KCacheFile answers with an
 * empty value, go to Private::getFileRealContent(), whose store is guarded by a mutex. Buffers
 * that this store has handed out move to m_formerBytes instead of being freed, so returned
 * pointers stay valid as long as the manager.
 */
#include "runtime/cachefile/KCacheFileManager.h"

#include "platform/FileStamp.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/settings.h"
#include "runtime/cachefile/KCacheFile.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QHash>
#include <QThread>

#include <mutex>
#include <vector>

namespace {

// Code that can't be linked to the library finds the manager through this property of the application.
constexpr char ApplicationProperty[] = "__KCacheFileManager__";

// Different spellings of a path must give the same key, as with "/a/../b.ini" and "/b.ini". A
// relative path is resolved against the current folder.
QString normalizePath(const QString& path)
{
    return QDir::cleanPath(QDir::isAbsolutePath(path) ? path : QFileInfo(path).absoluteFilePath());
}

// Returns the cache type. Files of the same type share a merged file. Files without a type aren't stored in
// one.
QString getCacheType(const QString& path)
{
    static const QStringList merged{"kui", "kuip", "ini", "cfg", "data", "dat", "conf", "qm", "rcc"};
    return merged.contains(QFileInfo(path).suffix(), Qt::CaseInsensitive) ? QStringLiteral("bin") : QString();
}

QString cacheKey(const QString& path)
{
    return getCacheType(path) + QCoreApplication::applicationName();
}

// Reads the setting once for each type and keeps the answer, so a change takes effect only in the
// next process. The lock is needed because isEnableMerge() can run on several threads.
bool isMergingOn(const QString& cacheType)
{
    static std::mutex mutex;
    static QHash<QString, bool> answers;
    std::lock_guard lock(mutex);
    auto answer = answers.find(cacheType);
    if (answer == answers.end()) {
        krt::KCommonSettings settings(QSettings::UserScope);
        settings.beginGroup("ResourceManager");
        answer = answers.insert(cacheType, settings.value("Enable_Merge_" + cacheType, true).toBool());
    }
    return *answer;
}

QByteArray readWholeFile(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        return {};
    const QByteArray bytes = file.readAll();
    return file.error() == QFile::NoError ? bytes : QByteArray();
}

CacheFileData dataOf(const QByteArray& bytes)
{
    // The pointer is valid only while a QByteArray that shares the buffer exists, so the store
    // must keep one.
    return bytes.isEmpty() ? CacheFileData() : CacheFileData{bytes.constData(), bytes.size(), 0, 0, true};
}

} // namespace

class KCacheFileManager::Private
{
public:
    struct RealContent
    {
        QByteArray bytes;
        platform::FileStamp stamp;
    };

    KCacheFile* mergedFile(KCacheFileManager* manager, const QString& key);
    CacheFileData getFileRealContent(const QString& path);
    bool forgetRealContent(const QString& path);

private:
    // Not guarded by m_mutex; getFileCache() reaches it only on the manager's thread.
    QHash<QString, KCacheFile*> m_mergedFiles;

    std::mutex m_mutex;
    QHash<QString, RealContent> m_realContents;
    // Content that was returned and has been replaced or removed since.
    std::vector<QByteArray> m_formerBytes;
};

KCacheFile* KCacheFileManager::Private::mergedFile(KCacheFileManager* manager, const QString& key)
{
    // A new key gives a null pointer, which is filled in through the reference. The manager is the
    // parent and deletes the KCacheFile, which then saves its changes.
    KCacheFile*& file = m_mergedFiles[key];
    if (!file) {
        file = new KCacheFile(manager, KCacheFile::genCachePath(krt::info::version(), key));
        file->initialize();
    }
    return file;
}

CacheFileData KCacheFileManager::Private::getFileRealContent(const QString& path)
{
    const krt::PerfMethodSpan span("KCacheFileManager::getFileRealContent");
    // Taken before the read: if the file changes meanwhile, the content is stored with the older
    // stamp, and the next call can notice the difference.
    const platform::FileStamp stamp = platform::fileStamp(path);
    {
        // Released before the read, so that a slow disk doesn't block other threads. The path is
        // therefore looked up again afterwards.
        std::lock_guard lock(m_mutex);
        const auto known = m_realContents.constFind(path);
        if (known != m_realContents.constEnd() && stamp.provesSameAs(known->stamp))
            return dataOf(known->bytes);
    }
    const QByteArray bytes = stamp.size ? readWholeFile(path) : QByteArray();

    std::lock_guard lock(m_mutex);
    const auto known = m_realContents.find(path);
    if (known != m_realContents.end()) {
        // Keeps the old buffer if the content is the same, so that m_formerBytes doesn't grow when
        // a file is only touched.
        if (known->bytes == bytes) {
            known->stamp = stamp;
            return dataOf(known->bytes);
        }
        m_formerBytes.push_back(known->bytes);
        m_realContents.erase(known);
    }
    if (!bytes.isEmpty())
        m_realContents.insert(path, {bytes, stamp});
    // The stored copy shares this buffer, so the pointer outlives the local array.
    return dataOf(bytes);
}

bool KCacheFileManager::Private::forgetRealContent(const QString& path)
{
    std::lock_guard lock(m_mutex);
    const auto known = m_realContents.find(path);
    if (known == m_realContents.end())
        return false;
    m_formerBytes.push_back(known->bytes);
    m_realContents.erase(known);
    return true;
}

KCacheFileManager::KCacheFileManager(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    if (QCoreApplication* application = QCoreApplication::instance()) {
        application->setProperty(ApplicationProperty, QVariant::fromValue<QObject*>(this));
        connect(application, &QCoreApplication::aboutToQuit, this,
                [application] { application->setProperty(ApplicationProperty, QVariant()); });
    }
}

KCacheFileManager::~KCacheFileManager()
{
    QCoreApplication* application = QCoreApplication::instance();
    // A manager created later may have replaced the property, which must then stay.
    if (application && application->property(ApplicationProperty).value<QObject*>() == this)
        application->setProperty(ApplicationProperty, QVariant());
}

CacheFileData KCacheFileManager::getFileCache(const QString& path)
{
    const krt::PerfMethodSpan span("KCacheFileManager::getFileCache");
    const QString normalized = normalizePath(path);
    if (isEnableMerge(normalized, false) && QThread::currentThread() == thread()) {
        const CacheFileData data = d->mergedFile(this, cacheKey(normalized))->getFileContent(normalized);
        // A source over the 12 MiB limit of KCacheFile, for example, comes back empty and is
        // served from memory instead.
        if (data.size)
            return data;
    }
    return d->getFileRealContent(normalized);
}

const char* KCacheFileManager::getFileCacheData(const QString& path, int* size)
{
    const CacheFileData data = getFileCache(path);
    if (size)
        *size = data.size;
    return data.data;
}

QByteArray KCacheFileManager::getFileContent(const QString& path)
{
    const krt::PerfMethodSpan span("KCacheFileManager::getFileContent");
    if (!isEnableMerge(path, true))
        return readWholeFile(path);
    const CacheFileData data = getFileCache(path);
    // Copies the bytes, so the result doesn't depend on the manager's lifetime.
    return QByteArray(data.data, data.size);
}

bool KCacheFileManager::isEnableMerge(const QString& path, bool normalize)
{
    // The slash keeps out siblings: with "/app/res", the path "/app/res2/a.ini" doesn't match.
    static const QString resources = normalizePath(krt::dirs::resources()) + '/';
    const QString file = normalize ? normalizePath(path) : path;
    if (!file.startsWith(resources))
        return false;
    const QString cacheType = getCacheType(file);
    return !cacheType.isEmpty() && isMergingOn(cacheType);
}

bool KCacheFileManager::removeFileCache(const QString& path)
{
    const QString normalized = normalizePath(path);
    return isEnableMerge(normalized, false) &&
           d->mergedFile(this, cacheKey(normalized))->removeFile(normalized);
}

bool KCacheFileManager::removeRemainContent(const QString& path)
{
    return d->forgetRealContent(normalizePath(path));
}

#include "moc_KCacheFileManager.cpp"
