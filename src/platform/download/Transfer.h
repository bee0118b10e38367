#pragma once

#include "platform/UnfinishedFile.h"
#include "platform/download/DownloadThread.h"
#include "platform/download/KDownloadErrorInfo.h"
#include "platform/download/KDownloadParams.h"
#include "platform/download/Response.h"

#include <QDateTime>
#include <QElapsedTimer>
#include <QFile>
#include <QNetworkRequest>
#include <QObject>
#include <QPointer>
#include <QTimer>
#include <QUrl>

#include <chrono>
#include <memory>

class QNetworkReply;

// A transfer on the download thread. Owned by its creator. Delete it to cancel the transfer.
class Transfer : public QObject
{
    Q_OBJECT

public:
    struct Limits
    {
        std::chrono::milliseconds answer = std::chrono::seconds(30);
        std::chrono::milliseconds silence = std::chrono::seconds(30);
    };
    struct Result
    {
        KDownloadErrorInfo error; // the code is 0 if there was no error
        http::Response response;
        QByteArray data;
        QString text;
    };

    Transfer(const KDownloadParams& params, const Limits& limits);
    ~Transfer() override;

    void start(DownloadThread& thread);
    void giveUp();
    // Called by DownloadThread when the server has room for the transfer.
    void takeTurn();

Q_SIGNALS:
    // Emitted when the transfer begins or stops moving data. It stops while it waits for a connection.
    void moving(bool isMoving);
    void advanced(qint64 totalBytes, qint64 transferredBytes);
    void ended(const Transfer::Result& result);

private:
    void waitForTurn();
    void send();
    QNetworkRequest request() const;
    void readHead();
    bool isRest() const;
    void startFile();
    bool openFile();
    void readBody();
    bool writeToFile(const char* data, qint64 size);
    bool finishFile();
    void finishReply();
    void follow(const QUrl& target);
    void succeed();
    void fail(KDownloadErrorInfo::Code code, const QString& description);
    void dropReply();
    void stop();
    void heard();
    void reportProgress(qint64 total, qint64 done);

    const KDownloadParams m_params;
    const Limits m_limits;
    QPointer<DownloadThread> m_thread;

    // The current address, after redirections.
    QUrl m_url;
    KDownloadParams::Operation m_operation;
    bool m_isAtHome = true;
    int m_redirections = 0;
    int m_newStarts = 0;

    QPointer<QNetworkReply> m_reply;
    bool m_hasHead = false;
    bool m_isTrusted = true;
    QTimer m_silence;
    QTimer m_pause;
    bool m_isMoving = false;
    QElapsedTimer m_lastProgress;

    QFile m_upload;
    std::unique_ptr<platform::UnfinishedFile> m_file;
    QByteArray m_data;
    http::Response m_response;
    QByteArray
        m_version; // identifies the file's version on the server; empty if the transfer can't be resumed
    QDateTime m_modified;
    qint64 m_received = 0;
    qint64 m_total = 0;
};
Q_DECLARE_METATYPE(Transfer::Result)
