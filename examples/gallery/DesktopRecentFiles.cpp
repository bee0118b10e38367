/*
 * Reads the desktop's shared list of recent files, an XBEL file, into records and adds entries to
 * it through GLib. The constructor and each change of the list's folder fill m_files, sorted from
 * new to old, and recentRecords() answers from this copy without reading the file. Folder records
 * aren't stored but derived from the files on request. Adding a record only writes the shared
 * list; m_files follows when the watcher reports the change.
 */
#include "DesktopRecentFiles.h"

#include "core/FileKinds.h"
#include "core/PathHelpers.h"
#include "platform/FileUse.h"
#include "platform/WholeFile.h"

#include <QCoreApplication>
#include <QDir>
#include <QMimeDatabase>
#include <QSet>
#include <QStandardPaths>
#include <QUrl>
#include <QXmlStreamReader>

#include <algorithm>
#include <memory>

#include <glib.h>

namespace {

RecordInfo recordOf(const QFileInfo& file, const QDateTime& time)
{
    RecordInfo record;
    const QString suffix = file.suffix().toLower();
    // The suffix is already in lower case, so "Report.PDF" gives "pdf". Suffixes other than these
    // two are mapped to a program's name.
    record.appType = suffix == "pdf" || suffix == "ofd" ? suffix : corvane::getAppNameBySuffix(suffix);
    record.fileName = file.fileName();
    record.folder = file.path();
    record.path = file.filePath();
    // A network drive may not respond, so it isn't asked for its files, unless the home folder is on one.
    record.hasNoSize = platform::isMountedFromElsewhere(record.path) &&
                       !(platform::isMountedFromElsewhere(QDir::homePath()) &&
                         corvane::isInsideFolder(record.path, QDir::homePath()));
    record.size = record.hasNoSize ? 0 : file.size();
    record.time = time;
    return record;
}

// Returns a copy of a text from GLib, and frees the text.
QByteArray taken(char* text)
{
    // A null text, which GLib returns on failure, becomes an empty array, and g_free() accepts
    // null. Callers can therefore test for failure with isEmpty().
    const QByteArray copy(text);
    g_free(text);
    return copy;
}

QDateTime timeOf(const QXmlStreamAttributes& values, const char* name)
{
    return QDateTime::fromString(values.value(name).toString(), Qt::ISODate);
}

RecordInfoList filesIn(const QString& list)
{
    RecordInfoList records;
    QFile file(list);
    if (!file.open(QFile::ReadOnly))
        return records;
    QXmlStreamReader reader(&file);
    // atEnd() is also true after a parse error, so a damaged list still gives the entries before
    // the damage.
    while (!reader.atEnd()) {
        if (reader.readNext() != QXmlStreamReader::StartElement || reader.name() != QLatin1String("bookmark"))
            continue;
        const QXmlStreamAttributes values = reader.attributes();
        // An address that isn't a local file gives an empty path, which fails the isFile() test
        // below.
        const QFileInfo recent(QUrl(values.value("href").toString()).toLocalFile());
        // Some programs only change one of them when a file is opened again.
        const QDateTime time = std::max(timeOf(values, "visited"), timeOf(values, "modified"));
        const RecordInfo record = recordOf(recent, time.toLocalTime());
        // hasNoSize is tested first so that isFile() doesn't access a network drive. Such files
        // are listed even if they no longer exist, while missing local files are left out.
        if (record.hasNoSize || recent.isFile())
            records.append(record);
    }
    // The newest come first, which recentRecords() needs to cut the list and foldersOf() to find
    // each folder's latest time. Entries with equal times keep their order in the list.
    std::stable_sort(records.begin(), records.end(), [](const RecordInfo& first, const RecordInfo& second) {
        return first.time > second.time;
    });
    return records;
}

// Expects files sorted from new to old. The first file seen in a folder then gives the folder its
// time, and the result is sorted too: /a/x at 12:00, /b/y at 11:00 and /a/z at 10:00 give /a at
// 12:00 and /b at 11:00.
RecordInfoList foldersOf(const RecordInfoList& files)
{
    RecordInfoList folders;
    QSet<QString> known;
    for (const RecordInfo& file : files) {
        if (known.contains(file.folder))
            continue;
        known.insert(file.folder);
        folders.append(recordOf(QFileInfo(file.folder), file.time));
        folders.last().recordType = FolderRecord;
    }
    return folders;
}

} // namespace

DesktopRecentFiles::DesktopRecentFiles(QObject* parent)
    : KRecentFileProxy(parent)
    , m_list(QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/recently-used.xbel")
{
    // Programs replace the file, which ends a watch of the file itself, so its folder is watched.
    m_watcher.addPath(QFileInfo(m_list).path());
    m_files = filesIn(m_list);
    connect(&m_watcher, &QFileSystemWatcher::directoryChanged, this, &DesktopRecentFiles::onListChanged);
}

// Also runs when another file in the folder is added or removed, so the signals don't prove that
// the list itself has changed.
void DesktopRecentFiles::onListChanged()
{
    m_files = filesIn(m_list);
    Q_EMIT sigRecentFileListChanged();
    Q_EMIT sigRecentFoldersListChanged();
}

RecordInfoList DesktopRecentFiles::recentRecords(RecordType type, int maximumCount, bool)
{
    // Folders are collected from all files before the cut, so several files in one folder don't
    // reduce the number of folders returned.
    return (type == FolderRecord ? foldersOf(m_files) : m_files).mid(0, maximumCount);
}

void DesktopRecentFiles::addRecentRecord(const QVariantMap& record)
{
    const QString path = record[getRecordParamKey(RecordPathKey)].toString();
    // GLib makes no address from a relative path, so such a record ends at the test below without
    // a change to the list.
    const QByteArray address = taken(g_filename_to_uri(QFile::encodeName(path), nullptr, nullptr));
    const std::unique_ptr<GBookmarkFile, decltype(&g_bookmark_file_free)> list(g_bookmark_file_new(),
                                                                               g_bookmark_file_free);
    // If the existing list can't be read, it isn't replaced, because it contains the files of all programs.
    if (address.isEmpty() || (QFile::exists(m_list) && !g_bookmark_file_load_from_file(
                                                           list.get(), QFile::encodeName(m_list), nullptr)))
        return;
    // The type comes from the name alone, so the file isn't opened.
    const QMimeType type = QMimeDatabase().mimeTypeForFile(path, QMimeDatabase::MatchExtension);
    const QByteArray program = QCoreApplication::applicationName().toUtf8();
    // This creates the entry if the list doesn't have the address yet. The application is then
    // registered for it with a command in which %u stands for the file's address.
    g_bookmark_file_set_mime_type(list.get(), address, type.name().toUtf8());
    g_bookmark_file_add_application(list.get(), address, program, program + " %u");
    platform::writePrivateFile(m_list, taken(g_bookmark_file_to_data(list.get(), nullptr, nullptr)));
}

QString DesktopRecentFiles::getRecordParamKey(RecordParamKey key)
{
    // The names are found by position, so their order must match the values of RecordParamKey. A
    // key beyond the end gives an empty string.
    return QStringList{"path", "name", "program", "time", "type"}.value(key);
}

#include "moc_DesktopRecentFiles.cpp"
