#pragma once

#include "platform/download/KDownloadErrorInfo.h"
#include "platform/download/KDownloadTask.h"

#include <QObject>

#include <functional>

class KDownloadParams;
class QJsonObject;

// One file on its way into a store: what the store is asked first, then the file itself. It ends with
// taskSuccess or taskFailed; its uploader deletes it then.
class FileUpload : public QObject
{
    Q_OBJECT

public:
    explicit FileUpload(const QString& filePath);

    QString taskId() const { return m_id; }
    QString filePath() const { return m_filePath; }

    // Fails at once or starts to ask.
    virtual void start() = 0;

Q_SIGNALS:
    // The address is where the file can be had, if the store tells.
    void taskSuccess(const QString& taskId, const QString& url);
    void taskFailed(const QString& taskId, KDownloadErrorInfo error);
    // From 0 to 1, in steps of a thousandth at least.
    void taskProgress(const QString& taskId, double fraction);

protected:
    // The function gets the JSON object that the store answers, an empty one for anything else.
    void ask(const KDownloadParams& request, const std::function<void(const QJsonObject& answer)>& answered);
    void sendFile(KDownloadParams request, const QString& url);
    void fail(const QString& description);

    // The file has arrived, or not.
    virtual void onUploadSuccess(const QString& answer);
    virtual void onUploadError(const KDownloadErrorInfo& error);
    virtual void onQuestionError(const KDownloadErrorInfo& error);

private:
    KDownloadTask* newTransfer(const KDownloadParams& request);
    void onUploadProgress(qint64 total, qint64 transferred);

    const QString m_id;
    const QString m_filePath;
    double m_lastProgress = 0;
};

// Starts uploads for its owner and tells of all of them.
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
    // Takes the task over and answers its id. What fails at once is told before this returns.
    QString begin(FileUpload* task);
};
