#include "web/jsapi/uploads/FileUpload.h"

#include "platform/download/KDownloadMgr.h"
#include "platform/download/KDownloadParams.h"
#include "runtime/JsonHelper.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QJsonObject>
#include <QUuid>

#include <algorithm>

namespace {

constexpr double SmallestStep = 0.001;
constexpr qint64 LargestAnswer = 4 << 20; // in bytes

QString newTaskId()
{
    const QString text =
        QUuid::createUuid().toString() + QDateTime::currentDateTime().toString("yyyyMMddhhmmsszzz");
    return QCryptographicHash::hash(text.toLatin1(), QCryptographicHash::Md5).toHex();
}

} // namespace

FileUpload::FileUpload(const QString& filePath)
    : m_id(newTaskId())
    , m_filePath(filePath)
{}

KDownloadTask* FileUpload::newTransfer(KDownloadParams request)
{
    // The servers reply with short texts. A packed one could need gigabytes.
    request.setLargestSize(LargestAnswer).setHeader("Accept-Encoding", "identity");
    auto* const transfer = new KDownloadTask(this);
    transfer->attach(KDownloadMgr::defaultInstance()->createTask(request));
    connect(transfer, &KDownloadTask::onSuccess, transfer, &QObject::deleteLater);
    connect(transfer, &KDownloadTask::onError, transfer, &QObject::deleteLater);
    return transfer;
}

void FileUpload::ask(const KDownloadParams& request,
                     const std::function<void(const QJsonObject& answer)>& answered)
{
    KDownloadTask* const transfer = newTransfer(request);
    connect(transfer, &KDownloadTask::onSuccess, this,
            [=] { answered(JsonHelper::convertByteArrayToQJson(transfer->getData())); });
    connect(transfer, &KDownloadTask::onError, this,
            [this](TASKID, const KDownloadErrorInfo& error) { onQuestionError(error); });
    transfer->run();
}

void FileUpload::sendFile(KDownloadParams request, const QString& url)
{
    request.setUrl(url).setOperation(KDownloadParams::Upload).setUploadFilePath(m_filePath);
    KDownloadTask* const transfer = newTransfer(request);
    connect(transfer, &KDownloadTask::onSuccess, this,
            [this](TASKID, const QString& answer) { onUploadSuccess(answer); });
    connect(transfer, &KDownloadTask::onError, this,
            [this](TASKID, const KDownloadErrorInfo& error) { onUploadError(error); });
    connect(transfer, &KDownloadTask::onProgress, this,
            [this](TASKID, qint64 total, qint64 transferred) { onUploadProgress(total, transferred); });
    transfer->run();
}

void FileUpload::onUploadProgress(qint64 total, qint64 transferred)
{
    if (total < 1)
        return;
    const double fraction = double(std::clamp(transferred, qint64(0), total)) / double(total);
    if (fraction - m_lastProgress < SmallestStep)
        return;
    m_lastProgress = fraction;
    Q_EMIT taskProgress(m_id, fraction);
}

void FileUpload::fail(const QString& description)
{
    KDownloadErrorInfo error;
    error.errorCode = KDownloadErrorInfo::NotPossible;
    error.description = description;
    Q_EMIT taskFailed(m_id, error);
}

void FileUpload::onUploadSuccess(const QString&)
{
    Q_EMIT taskSuccess(m_id, QString());
}

void FileUpload::onUploadError(const KDownloadErrorInfo& error)
{
    Q_EMIT taskFailed(m_id, error);
}

void FileUpload::onQuestionError(const KDownloadErrorInfo& error)
{
    Q_EMIT taskFailed(m_id, error);
}

FileUploader::FileUploader(QObject* parent)
    : QObject(parent)
{}

QString FileUploader::begin(FileUpload* task)
{
    task->setParent(this);
    connect(task, &FileUpload::taskSuccess, task, &QObject::deleteLater);
    connect(task, &FileUpload::taskFailed, task, &QObject::deleteLater);
    connect(task, &FileUpload::taskSuccess, this, &FileUploader::taskSuccess);
    connect(task, &FileUpload::taskFailed, this, &FileUploader::taskFailed);
    connect(task, &FileUpload::taskProgress, this, &FileUploader::taskProgress);
    const QString id = task->taskId();
    Q_EMIT taskStart(id);
    task->start();
    return id;
}

#include "moc_FileUpload.cpp"
