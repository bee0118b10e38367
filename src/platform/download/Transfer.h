#pragma once

#include "platform/download/KDownloadErrorInfo.h"
#include "platform/download/KDownloadParams.h"
#include "platform/download/Response.h"

#include <QObject>

#include <chrono>
#include <optional>

// A transfer on the download thread. Owned by its creator. Create it with createTransfer().
class CORVANE_PART_EXPORT Transfer : public QObject
{
    Q_OBJECT

public:
    struct Limits
    {
        // By default, 5 minutes for a file, which a proxy may check for viruses first, and otherwise 30 s.
        std::optional<std::chrono::milliseconds> answer;
        std::chrono::milliseconds silence = std::chrono::seconds(30);
    };
    struct Result
    {
        KDownloadErrorInfo error; // the code is 0 if there was no error
        http::Response response;
        QByteArray data;
        QString text;
    };

    // Moves the transfer to the download thread and starts it.
    virtual void start() = 0;
    // Cancels the transfer and deletes it. Don't call on the download thread.
    virtual void remove() = 0;

Q_SIGNALS:
    // Emitted when the transfer begins or stops moving data. It stops while it waits for a connection.
    void moving(bool isMoving);
    void advanced(qint64 totalBytes, qint64 transferredBytes);
    void ended(const Transfer::Result& result);
};
Q_DECLARE_METATYPE(Transfer::Result)
