/*
 * Serves file contents from a merged file and collects changes in memory until that file is
 * written anew. initialize() must come before the first getFileContent(), since it fills the
 * entries and indexes. A request compares the source's stamp with that of its entry and replaces
 * the entry if the content differs. Replaced entries stay in m_entries, because callers hold
 * pointers to their bytes; m_indexes alone decides what is current. At application quit the
 * entries are thinned out, and the destructor saves them if m_isDirty is set.
 */
#include "runtime/cachefile/KCacheFile.h"

#include "platform/WholeFile.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/checksum.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"

#include <QCoreApplication>
#include <QFile>

#include <algorithm>

namespace {

constexpr qint64 MebiByte = 1024 * 1024;
constexpr qint64 LargestSource = 12 * MebiByte;
// If the file is larger, entries that the process hasn't used are removed.
constexpr qint64 ComfortableSize = 35 * MebiByte;
// Holds for reading and writing: a larger file isn't loaded, and a larger set of entries isn't
// saved.
constexpr qint64 LargestMergedFile = 70 * MebiByte;

quint32 checksumOf(const CacheFileData& data)
{
    return krt::checksum::checksum32_safe(data.data, data.size);
}

// Returns an empty array if the file can't be read, isn't stored in the merged file, or is being written.
QByteArray readSource(const QString& path, const platform::FileStamp& stamp)
{
    if (stamp.size < 1 || stamp.size > LargestSource)
        return {};
    QFile source(path);
    if (!source.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        return {};
    const QByteArray bytes = source.readAll();
    return source.error() == QFile::NoError && bytes.size() == stamp.size ? bytes : QByteArray();
}

} // namespace

KCacheFile::KCacheFile(QObject* parent, const QString& mergedPath)
    : QObject(parent)
    , m_mergedPath(mergedPath)
    , m_writer{krt::info::buildId(), krt::kcmc::intValue("JsApiValue", "productVersion")}
    , m_file(mergedPath)
{
    if (QCoreApplication* application = QCoreApplication::instance())
        connect(application, &QCoreApplication::aboutToQuit, this, &KCacheFile::onAppQuit);
}

KCacheFile::~KCacheFile()
{
    // The entries and m_file still exist here, so data pointers into the mapped view are valid
    // during the save.
    saveCacheFile();
}

QString KCacheFile::genCachePath(const QString& version, const QString& key)
{
    // Version "12.1.0" and key "binapp" give "12_1_0binappcache.merge" in the cache folder.
    return krt::dirs::diviveData(false) + "/cache/" + QString(version).replace('.', '_') + key +
           "cache.merge";
}

void KCacheFile::initialize()
{
    if (!parseCacheFile())
        QFile::remove(m_mergedPath);
}

bool KCacheFile::parseCacheFile()
{
    const krt::PerfMethodSpan span("KCacheFile::parseCacheFile");
    if (!m_file.open(QIODevice::ReadOnly))
        return false;
    const qint64 size = m_file.size();
    if (size < mergedcache::HeaderSize || size > LargestMergedFile)
        return false;
    // The view is valid until m_file is destroyed. Other processes replace the file, but never write into it.
    const char* bytes = reinterpret_cast<const char*>(m_file.map(0, size));
    const bool isMapped = bytes;
    if (!isMapped) {
        m_privateCopy = m_file.readAll();
        if (m_privateCopy.size() != size)
            return false;
        bytes = m_privateCopy.constData();
    }
    // The view outlasts close(), but not another open() on m_file, which would leave the entries'
    // pointers dangling.
    m_file.close();
    const auto stored = mergedcache::parse(bytes, size, m_writer);
    if (!stored)
        return false;

    m_entries.reserve(stored->size());
    m_indexes.reserve(int(stored->size()));
    for (const mergedcache::Entry& entry : *stored) {
        m_indexes.insert(entry.path, int(m_entries.size()));
        const CacheFileData data{entry.data, int(entry.size), entry.checksum, isMapped ? 1 : 0, true};
        m_entries.push_back({entry.path, data, {entry.size, entry.modified}, {}});
    }
    return true;
}

CacheFileData KCacheFile::getFileContent(const QString& path)
{
    const krt::PerfMethodSpan span("KCacheFile::getFileContent");
    const platform::FileStamp stamp = platform::fileStamp(path);
    const int index = m_indexes.value(path, -1);
    if (index < 0)
        return addFile(path, stamp);

    Entry& entry = m_entries[std::size_t(index)];
    // An entry without a checksum, such as one added in this run, is taken as sound. Others are
    // checked at each request, before their bytes are returned or compared.
    const bool isSound = !entry.data.crc || checksumOf(entry.data) == entry.data.crc;
    // The stamp is compared first, because hasSameContent() may have to read the whole source.
    if (!isSound || !(stamp.provesSameAs(entry.stamp) || hasSameContent(entry, stamp))) {
        removeFile(path);
        return addFile(path, stamp);
    }
    // Copied before the flag is cleared, so that the first caller still sees untouched as true.
    const CacheFileData data = entry.data;
    entry.data.untouched = false;
    return data;
}

// If a file was touched or copied without a change, its entry is kept and gets the new stamp.
bool KCacheFile::hasSameContent(Entry& entry, const platform::FileStamp& stamp)
{
    // If the source can't be read, readSource() returns an empty array, which never equals an
    // entry, as entries have at least one byte.
    if (stamp.size != entry.data.size || readSource(entry.path, stamp) != entry.rawBytes())
        return false;
    entry.stamp = stamp;
    m_isDirty = true;
    return true;
}

CacheFileData KCacheFile::addFile(const QString& path, const platform::FileStamp& stamp)
{
    const krt::PerfMethodSpan span("KCacheFile::addFile");
    if (path.size() > mergedcache::MaximumPathLength)
        return {};
    const QByteArray bytes = readSource(path, stamp);
    if (bytes.isEmpty())
        return {};
    const CacheFileData data{bytes.constData(), bytes.size(), 0, 0, false};
    m_indexes.insert(path, int(m_entries.size()));
    // The entry shares the buffer of bytes, so data.data stays valid after the return and when the
    // vector grows.
    m_entries.push_back({path, data, stamp, bytes});
    m_isDirty = true;
    return data;
}

bool KCacheFile::removeFile(const QString& path)
{
    if (!m_indexes.remove(path))
        return false;
    m_isDirty = true;
    return true;
}

void KCacheFile::onAppQuit()
{
    const krt::PerfMethodSpan span("KCacheFile::onAppQuit");
    dropUntouchedEntries();
}

void KCacheFile::dropUntouchedEntries()
{
    if (mergedcache::fileSize(currentEntries()) <= ComfortableSize)
        return;
    // Removes all untouched entries, without stopping at ComfortableSize. Entries added in this
    // run start as touched and stay.
    for (std::size_t i = 0; i < m_entries.size(); ++i) {
        // A replaced entry can still be untouched. Without isCurrent(), its path would remove the
        // newer entry.
        if (m_entries[i].data.untouched && isCurrent(i))
            removeFile(m_entries[i].path);
    }
}

bool KCacheFile::isCurrent(std::size_t index) const
{
    // If the entry at index 3 was replaced by one at index 8, the path leads to 8, so 3 isn't
    // current. A removed path gives -1, which matches no index.
    return m_indexes.value(m_entries[index].path, -1) == int(index);
}

std::vector<mergedcache::Entry> KCacheFile::currentEntries() const
{
    std::vector<mergedcache::Entry> entries;
    entries.reserve(std::size_t(m_indexes.size()));
    for (std::size_t i = 0; i < m_entries.size(); ++i) {
        const Entry& entry = m_entries[i];
        if (isCurrent(i))
            entries.push_back({entry.path, entry.data.data, quint32(entry.data.size), entry.stamp.modified,
                               entry.data.crc});
    }
    return entries;
}

void KCacheFile::saveCacheFile()
{
    if (!m_isDirty)
        return;
    std::vector<mergedcache::Entry> entries = currentEntries();
    if (entries.empty() || mergedcache::fileSize(entries) > LargestMergedFile) {
        QFile::remove(m_mergedPath);
        m_isDirty = false;
        return;
    }
    for (mergedcache::Entry& entry : entries) {
        if (!entry.checksum)
            entry.checksum = krt::checksum::checksum32_safe(entry.data, entry.size);
    }
    // Processes that have mapped the old file keep it.
    const auto write = [&](QIODevice& file) { return mergedcache::write(file, entries, m_writer); };
    // After a failed write the flag stays set, so a later call tries again.
    if (platform::writeWholeFile(m_mergedPath, write))
        m_isDirty = false;
}

#include "moc_KCacheFile.cpp"
