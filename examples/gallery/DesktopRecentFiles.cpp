#include "DesktopRecentFiles.h"

#include "core/FileKinds.h"
#include "platform/FileUse.h"

#include <QFileInfo>
#include <QSet>
#include <QStandardPaths>
#include <QUrl>
#include <QXmlStreamReader>

#include <algorithm>

namespace {

RecordInfo recordOf(const QFileInfo& file, const QDateTime& time)
{
    RecordInfo record;
    const QString suffix = file.suffix().toLower();
    record.appType = suffix == "pdf" || suffix == "ofd" ? suffix : corvane::getAppNameBySuffix(suffix);
    record.fileName = file.fileName();
    record.folder = file.path();
    record.path = file.filePath();
    // A network drive may not respond, so it isn't asked for its files.
    record.hasNoSize = platform::isMountedFromElsewhere(record.path);
    record.size = record.hasNoSize ? 0 : file.size();
    record.time = time;
    return record;
}

RecordInfoList filesIn(const QString& list)
{
    RecordInfoList records;
    QFile file(list);
    if (!file.open(QFile::ReadOnly))
        return records;
    QXmlStreamReader reader(&file);
    while (!reader.atEnd()) {
        if (reader.readNext() != QXmlStreamReader::StartElement || reader.name() != QLatin1String("bookmark"))
            continue;
        const QXmlStreamAttributes values = reader.attributes();
        const QFileInfo recent(QUrl(values.value("href").toString()).toLocalFile());
        const QDateTime time = QDateTime::fromString(values.value("visited").toString(), Qt::ISODate);
        const RecordInfo record = recordOf(recent, time.toLocalTime());
        if (record.hasNoSize || recent.isFile())
            records.append(record);
    }
    std::stable_sort(records.begin(), records.end(), [](const RecordInfo& first, const RecordInfo& second) {
        return first.time > second.time;
    });
    return records;
}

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

void DesktopRecentFiles::onListChanged()
{
    m_files = filesIn(m_list);
    Q_EMIT sigRecentFileListChanged();
    Q_EMIT sigRecentFoldersListChanged();
}

RecordInfoList DesktopRecentFiles::recentRecords(RecordType type, int maximumCount, bool)
{
    return (type == FolderRecord ? foldersOf(m_files) : m_files).mid(0, maximumCount);
}

#include "moc_DesktopRecentFiles.cpp"
