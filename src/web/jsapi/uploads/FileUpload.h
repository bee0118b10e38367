#pragma once

#include "platform/download/KDownloadErrorInfo.h"
#include "platform/download/KDownloadTask.h"

#include <QObject>

#include <functional>

class KDownloadParams;
class QJsonObject;

// The upload of one file to a storage service, which is first asked for an address or a signature. Ends with
// taskSuccess() or taskFailed(); then the uploader deletes it.
class FileUpload : public QObject
{
    Q_OBJECT

public:
    explicit FileUpload(const QString& filePath);

    QString taskId() const { return m_id; }
    QString filePath() const { return m_filePath; }

    // Starts the upload. It can fail during this call.
    virtual void start() = 0;

Q_SIGNALS:
    // Emitted when the file has been uploaded. url is its address, or empty if the service doesn't return
    // one.
    void taskSuccess(const QString& taskId, const QString& url);
    void taskFailed(const QString& taskId, KDownloadErrorInfo error);
    // Emitted during the upload. `fraction` is from 0 to 1 and grows by at least 0.001 each time.
    void taskProgress(const QString& taskId, double fraction);

protected:
    // Sends a request to the service and calls `answered` with the JSON object in the reply, or with an empty
    // object if there is none.
    void ask(const KDownloadParams& request, const std::function<void(const QJsonObject& answer)>& answered);
    void sendFile(KDownloadParams request, const QString& url);
    void fail(const QString& description);

    // Called when the file has been uploaded.
    virtual void onUploadSuccess(const QString& answer);
    // Called when the file couldn't be uploaded.
    virtual void onUploadError(const KDownloadErrorInfo& error);
    // Called when a request of ask() has failed.
    virtual void onQuestionError(const KDownloadErrorInfo& error);

private:
    KDownloadTask* newTransfer(KDownloadParams request);
    void onUploadProgress(qint64 total, qint64 transferred);

    const QString m_id;
    const QString m_filePath;
    double m_lastProgress = 0;
};

// Starts uploads and passes on the signals of all of them.
class FileUploader : public QObject
{
    Q_OBJECT

public:
    explicit FileUploader(QObject* parent = nullptr);

Q_SIGNALS:
    void taskStart(const QString& taskId);
    void taskSuccess(const QString& taskId, const QString& url);
    void taskFailed(const QString& taskId, KDownloadErrorInfo error);
    void taskProgress(const QString& taskId, double fraction);

protected:
    // Takes ownership of the task, starts it and returns its ID. If it fails immediately, taskFailed() is
    // emitted before this function returns.
    QString begin(FileUpload* task);
};
