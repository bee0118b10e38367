#pragma once

#include "platform/Export.h"
#include "platform/download/KDownloadErrorInfo.h"
#include "platform/download/KDownloadMgr.h"
#include "platform/download/Response.h"

#include <QObject>

enum class DownloadStatus {
    Idle = 0,
    Pending = 1, // waits for the server, also after the connection broke
    Running = 2,
    Finished = 3,
    Cancelled = 4,
    Failed = 5,
};
Q_DECLARE_METATYPE(DownloadStatus)

enum class DownloadOption {
    AnswerTimeout = 4,  // seconds in which the server has to begin its answer
    SilenceTimeout = 5, // seconds without a byte that end a transfer
};

// Follows one transfer at a time for its owner, on the owner's thread. The transfer itself runs in the
// background and ends with this object.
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

    // The value is a 32-bit number. Counts for the next run.
    void setOption(DownloadOption option, const qint32* value);
    // Binds the object to a transfer that the manager has made; null means the default manager.
    void attach(TASKID id, KDownloadMgr* manager = nullptr);
    // Starts it. Then one of onSuccess and onError follows, from the event loop. False when there is nothing
    // to start.
    bool run();
    // Ends the transfer at once, without onSuccess or onError.
    void cancel();
    // Ready for another transfer. One that is still under way ends without a signal.
    void detach();

    DownloadStatus status() const;
    // After onSuccess, the body of an answer that wasn't saved.
    QByteArray getData() const;
    // The server's answer, also when it refused.
    http::Response response() const;

Q_SIGNALS:
    // The text is the path of the saved file, or what the server answered to an upload.
    void onSuccess(TASKID id, const QString& text);
    void onError(TASKID id, KDownloadErrorInfo error);
    // The total is 0 while it isn't known.
    void onProgress(TASKID id, qint64 totalBytes, qint64 transferredBytes);
    void onStatus(TASKID id, DownloadStatus before, DownloadStatus now);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
