#include "CloudService.h"
#include "Drive.h"

#include "platform/UserFolder.h"
#include "services/cloud/KCachePathMaker.h"

#include <QDateTime>
#include <QFile>
#include <QFileInfo>
#include <QSaveFile>
#include <QTimer>

#include <memory>

// Methods that copy cloud files piece by piece, like a download. All programs are notified of the progress.

using namespace vek::zarn;

namespace {

enum Code { Success, NotFound };
enum Status { Running = 2, Failed = 5, Done = 6, GivenUp = 13 };

constexpr int Steps = 10;
constexpr int MillisecondsOfStep = 60;
constexpr int Attempts = 3;

// Saves the user's version in folder, under a name that isn't used there yet.
bool saveIn(const QString& folder, const QFileInfo& copy)
{
    const QString suffix = copy.suffix().isEmpty() ? QString() : '.' + copy.suffix();
    QString path;
    for (int number = 1; path.isEmpty() || QFileInfo::exists(path); ++number)
        path = QString("%1/%2(%3)%4").arg(folder, copy.completeBaseName(), QString::number(number), suffix);
    return QFile::copy(copy.filePath(), path);
}

class Download : public QObject
{
public:
    Download(CloudService& service, const DriveItem& item)
        : QObject(&service)
        , m_service(service)
        , m_item(item)
        , m_source(item.path)
        , m_folder(KCachePathMaker::getInstance().getUserCacheFileRootPath(CloudService::userId()) + '/' +
                   drive::copyFolderName(item.fileId))
        , m_copy(m_folder + '/' + item.path.section('/', -1))
    {
        static int lastNumber = 0;
        setObjectName(QString("download%1").arg(++lastNumber));
        connect(&m_time, &QTimer::timeout, this, &Download::step);
        m_time.start(MillisecondsOfStep);
    }

    void giveUp() { end(GivenUp); }

private:
    void tell(Status status, int progress)
    {
        m_service.everybody().broadcast([](CloudClientCobClient*) {},
                                        {{"type", "recentFileState"},
                                         {"fileId", m_item.fileId.toStdString()},
                                         {"status", std::to_string(status)},
                                         {"progress", std::to_string(progress)},
                                         {"folder", m_folder.toStdString()}});
    }

    bool open()
    {
        if (!platform::makeUserFolder(m_folder) || !m_source.open(QFile::ReadOnly) ||
            !m_copy.open(QFile::WriteOnly))
            return false;
        m_copy.setPermissions(m_source.permissions() | QFile::WriteOwner);
        m_size = m_source.size();
        m_cloudTime = m_source.fileTime(QFile::FileModificationTime);
        return true;
    }

    void close()
    {
        m_source.close();
        m_copy.cancelWriting();
        m_copy.commit();
    }

    void step()
    {
        const bool isOpen = m_source.isOpen() || open();
        const QByteArray piece = isOpen ? m_source.read(m_size / Steps + 1) : QByteArray();
        if (!isOpen || m_copy.write(piece) != piece.size())
            end(Failed);
        else if (!piece.isEmpty() && m_source.pos() < m_size)
            tell(Running, int(100 * m_source.pos() / m_size));
        else if (!hasChanged())
            end(m_source.pos() == m_size && finish() ? Done : Failed);
        else if (++m_attempt < Attempts)
            close(); // The next step begins again.
        else
            end(Failed);
    }

    // Returns whether the file has been saved since it was opened. The copy could contain parts of both
    // versions.
    bool hasChanged() const
    {
        const QFileInfo now(m_item.path);
        return now.size() != m_size || now.lastModified() != m_cloudTime;
    }

    // Replaces the last copy. If the user has changed that, it is kept: instead of the new copy if it is
    // newer than the file in the cloud, otherwise beside that file.
    bool finish()
    {
        const QFileInfo last(m_copy.fileName());
        const bool isEdited = drive::isEdited(last);
        if (isEdited && last.lastModified() > m_cloudTime) {
            close();
            return true;
        }
        // If the disk is full, the last copy must not be replaced.
        if (!m_copy.flush())
            return false;
        // If the user changes the copy immediately, the current time could still be the same.
        m_copy.setFileTime(m_cloudTime, QFile::FileModificationTime);
        // The user may not be allowed to write in the cloud's folder.
        const bool isKept =
            !isEdited || saveIn(QFileInfo(m_item.path).path(), last) || saveIn(m_folder, last);
        if (!isKept || !m_copy.commit())
            return false;
        drive::markAsDownloaded(last.filePath());
        return true;
    }

    void end(Status status)
    {
        m_time.stop();
        if (status != Done)
            close();
        tell(status, status == Done ? 100 : 0);
        deleteLater();
    }

    CloudService& m_service;
    const DriveItem m_item;
    QFile m_source;
    qint64 m_size = 0;
    QDateTime m_cloudTime;
    int m_attempt = 0;
    const QString m_folder;
    QSaveFile m_copy; // several programs can request the same file at the same time
    QTimer m_time;
};

} // namespace

void addDownloadMethods(CloudService& service)
{
    service.methods.add<DownloadCloudFileArg, DownloadCloudFileResult>(
        "downloadFileFromCloud", [&service](const DownloadCloudFileArg& argument,
                                            const Methods::Answer<DownloadCloudFileResult>& answer) {
            DownloadCloudFileResult result;
            result.fileId = argument.fileid;
            const DriveItem item = drive::itemOf(QString::fromStdString(argument.fileid));
            if (QFileInfo(item.path).isFile()) {
                result.status = Running;
                result.taskId = (new Download(service, item))->objectName().toStdString();
            } else {
                result.code = NotFound;
            }
            answer(result);
        });
    service.methods.add("cancelTask", [&service](const QStringList& texts) {
        auto* const download = dynamic_cast<Download*>(service.findChild<QObject*>(texts.value(0)));
        if (download)
            download->giveUp();
        return result(download ? Success : NotFound);
    });
}
