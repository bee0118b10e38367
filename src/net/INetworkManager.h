#pragma once

#include "platform/Export.h"

#include <QList>
#include <QMap>
#include <QString>
#include <QUrl>
#include <QVariant>

#include <functional>
#include <memory>

class QNetworkCookie;
class QObject;

// What the network add-on offers those who ask a server first whether it has something new: requests for the
// headers of an answer or for the whole, and downloads. Everything is used, and every callback comes, on the thread that made
// the manager.

// By name, whatever the server writes: "Cache-Control", "Etag".
using NetworkHeaders = QMap<QString, QVariant>;

struct NetworkErrorInfo
{
    int type = 0;
    qint64 detail = 0; // the HTTP status, 0 when there was no answer
    QString message = {};
};

class CORVANE_EXPORT INetworkRequest
{
public:
    virtual ~INetworkRequest() = default;
    virtual void setRawHeaders(const NetworkHeaders& headers) = 0;
    // For this server alone.
    virtual void setCookies(const QList<QNetworkCookie>& cookies) = 0;
};

class CORVANE_EXPORT INetworkReply
{
public:
    virtual ~INetworkReply() = default;
    virtual quint64 requestId() const = 0;
    virtual int statusCode() const = 0; // 0: no answer
    virtual NetworkHeaders headers() const = 0;
    virtual int errorType() const = 0;
    virtual QByteArray body() const = 0; // empty when only the headers were asked for
};

class CORVANE_EXPORT INetworkDownloadRequest
{
public:
    virtual ~INetworkDownloadRequest() = default;
    virtual void setSaveDir(const QString& folder) = 0;
    virtual void setFileName(const QString& name) = 0;
    // A longer answer is a failure. Without it a server may send as much as it likes.
    virtual void setLargestSize(qint64 bytes) = 0;
};

class CORVANE_EXPORT INetworkDownloadReply
{
public:
    virtual ~INetworkDownloadReply() = default;
    virtual quint64 requestId() const = 0;
    virtual bool isSuccess() const = 0;
    virtual NetworkHeaders headers() const = 0;
    virtual void errorInfo(NetworkErrorInfo& error) const = 0;
};

// Whoever asked the add-on's createNetworkManager() for one owns it. What is under way ends with it, without
// a callback.
class CORVANE_EXPORT INetworkManager
{
public:
    virtual ~INetworkManager() = default;

    // All are null for anything but an address of a web server.
    virtual std::unique_ptr<INetworkRequest> createHeaderRequest(const QUrl& url) = 0;
    virtual std::unique_ptr<INetworkRequest> createGetRequest(const QUrl& url) = 0;
    virtual std::unique_ptr<INetworkDownloadRequest> createDownloadRequest(const QUrl& url) = 0;

    // They answer at once with the request's number, and later call back with a reply that has it.
    virtual quint64 sendHeaderRequest(std::unique_ptr<INetworkRequest> request,
                                      const std::function<void(INetworkReply*)>& finished) = 0;
    virtual quint64 sendGetRequest(std::unique_ptr<INetworkRequest> request,
                                   const std::function<void(INetworkReply*)>& finished) = 0;
    virtual quint64 startDownload(std::unique_ptr<INetworkDownloadRequest> request) = 0;
    // For every download, however it ended, as long as the receiver lives.
    virtual void setDownloadFinishedCallback(QObject* receiver,
                                             const std::function<void(INetworkDownloadReply*)>& finished) = 0;
};
