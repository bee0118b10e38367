#pragma once

#include "platform/Export.h"
#include "platform/download/KDownloadErrorInfo.h"
#include "platform/download/KDownloadMgr.h"
#include "platform/download/Response.h"

#include <QObject>

enum class DownloadStatus {
    Idle = 0,
    Pending = 1, // waiting for the server, also after an interruption
    Running = 2,
    Finished = 3,
    Cancelled = 4,
    Failed = 5,
};
Q_DECLARE_METATYPE(DownloadStatus)

enum class DownloadOption {
    AnswerTimeout = 4,  // seconds until the server's response must begin
    SilenceTimeout = 5, // seconds without data until the transfer reconnects, and again until it fails
};

// Runs one transfer at a time and emits its signals on the owner's thread. The transfer runs in the
// background and ends when this object is deleted.
//
//     m_task.attach(KDownloadMgr::defaultInstance()->createTask(
//         KDownloadParams().setUrl(url).setSavePath(path)));
//     m_task.run();
class CORVANE_EXPORT KDownloadTask : public QObject
{
    Q_OBJECT

public:
    explicit KDownloadTask(QObject* parent = nullptr);
    ~KDownloadTask() override;

    // Sets an option for the next run. `value` points to a 32-bit number.
    void setOption(DownloadOption option, const qint32* value);
    // Attaches a transfer that the manager has created. If `manager` is null, the default manager is used.
    void attach(TASKID id, KDownloadMgr* manager = nullptr);
    // Starts the transfer. Either onSuccess() or onError() is emitted later, from the event loop. Returns
    // false if there is nothing to start.
    bool run();
    // Cancels the transfer immediately, without onSuccess() or onError().
    void cancel();
    // Removes the transfer, so that another one can be attached. A running transfer is cancelled without a
    // signal.
    void detach();

    DownloadStatus status() const;
    // After onSuccess(), returns the response's body if it wasn't saved to a file.
    QByteArray getData() const;
    // Returns the server's response, even if its status is an error.
    http::Response response() const;

Q_SIGNALS:
    // Emitted when the transfer has succeeded. `text` is the path of the saved file, or the server's response
    // to an upload.
    void onSuccess(TASKID id, const QString& text);
    void onError(TASKID id, KDownloadErrorInfo error);
    // Emitted when data was transferred. While the total is unknown, totalBytes is 0.
    void onProgress(TASKID id, qint64 totalBytes, qint64 transferredBytes);
    void onStatus(TASKID id, DownloadStatus before, DownloadStatus now);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
