#pragma once

#include "platform/UnfinishedFile.h"
#include "platform/download/Transfer.h"
#include "platform/download/network/DownloadThread.h"

#include <QDateTime>
#include <QElapsedTimer>
#include <QFile>
#include <QNetworkRequest>
#include <QPointer>
#include <QTimer>
#include <QUrl>

#include <memory>

class QNetworkReply;

// A transfer with Qt's network module. Owned by its creator. Used by the download thread after start().
class NetworkTransfer : public Transfer
{
    Q_OBJECT

public:
    NetworkTransfer(const KDownloadParams& params, const Limits& limits);
    ~NetworkTransfer() override;

    void start() override;
    void remove() override;
    // Called by DownloadThread on the thread.
    void begin(DownloadThread& thread);
    // Called by DownloadThread if the thread ends.
    void giveUp();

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
    void loseConnection(KDownloadErrorInfo::Code code, const QString& description);
    void fail(KDownloadErrorInfo::Code code, const QString& description);
    void stop();
    void heard();
    void reportProgress(qint64 total, qint64 done);

    const KDownloadParams m_params;
    const Limits m_limits;
    const std::chrono::milliseconds m_longestAnswer;
    QPointer<DownloadThread> m_thread;
    std::shared_ptr<QNetworkAccessManager> m_network;

    // The current address, after redirections.
    QUrl m_url;
    KDownloadParams::Operation m_operation;
    bool m_isAtHome = true;
    int m_redirections = 0;
    int m_newStarts = 0;

    QPointer<QNetworkReply> m_reply;
    bool m_hasHead = false;
    QString m_certificateError; // empty if the server is trusted
    QTimer m_silence;
    QTimer m_pause;
    bool m_isMoving = false; // whether data has been transferred since the connection was last lost
    QElapsedTimer m_lastProgress;

    QFile m_upload;
    std::unique_ptr<platform::UnfinishedFile> m_file;
    QByteArray m_data;
    http::Response m_response;
    QByteArray m_version; // the version of the file on the server; empty if the transfer can't be resumed
    QDateTime m_modified;
    qint64 m_received = 0;
    qint64 m_total = 0;
};
