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

// HTTP headers, keyed by name in its usual case: "Cache-Control", "Etag".
using NetworkHeaders = QMap<QString, QVariant>;

struct NetworkErrorInfo
{
    int type = 0;
    qint64 detail = 0; // the HTTP status, 0 if there was no response
    QString message = {};
};

// A request for a response or its headers. Created and sent by INetworkManager.
class CORVANE_EXPORT INetworkRequest
{
public:
    virtual ~INetworkRequest() = default;
    virtual void setRawHeaders(const NetworkHeaders& headers) = 0;
    // Sets cookies for this request only.
    virtual void setCookies(const QList<QNetworkCookie>& cookies) = 0;
};

// The response to an INetworkRequest.
class CORVANE_EXPORT INetworkReply
{
public:
    virtual ~INetworkReply() = default;
    virtual quint64 requestId() const = 0;
    virtual int statusCode() const = 0; // 0 if there was no response
    virtual NetworkHeaders headers() const = 0;
    virtual int errorType() const = 0;
    virtual QByteArray body() const = 0; // empty for a header request
};

// A request to download a file. Created and started by INetworkManager.
class CORVANE_EXPORT INetworkDownloadRequest
{
public:
    virtual ~INetworkDownloadRequest() = default;
    virtual void setSaveDir(const QString& folder) = 0;
    virtual void setFileName(const QString& name) = 0;
    // Sets the maximum size. A larger response fails. By default, there is no limit.
    virtual void setLargestSize(qint64 bytes) = 0;
};

// The result of an INetworkDownloadRequest.
class CORVANE_EXPORT INetworkDownloadReply
{
public:
    virtual ~INetworkDownloadReply() = default;
    virtual quint64 requestId() const = 0;
    virtual bool isSuccess() const = 0;
    virtual NetworkHeaders headers() const = 0;
    virtual void errorInfo(NetworkErrorInfo& error) const = 0;
};

// The network add-on's requests for headers or whole responses, and its downloads. Created by the add-on's
// createNetworkManager() and owned by its caller. Use it on one thread, which also gets the callbacks.
// Deleting it cancels pending requests without callbacks.
class CORVANE_EXPORT INetworkManager
{
public:
    virtual ~INetworkManager() = default;

    // Returns a request for the headers only, or null if url isn't a web address.
    virtual std::unique_ptr<INetworkRequest> createHeaderRequest(const QUrl& url) = 0;
    // Returns a request, or null if url isn't a web address.
    virtual std::unique_ptr<INetworkRequest> createGetRequest(const QUrl& url) = 0;
    // Returns a download, or null if url isn't a web address.
    virtual std::unique_ptr<INetworkDownloadRequest> createDownloadRequest(const QUrl& url) = 0;

    // Sends the request and returns its ID, which the reply also has.
    virtual quint64 sendHeaderRequest(std::unique_ptr<INetworkRequest> request,
                                      const std::function<void(INetworkReply*)>& finished) = 0;
    // Sends the request and returns its ID, which the reply also has.
    virtual quint64 sendGetRequest(std::unique_ptr<INetworkRequest> request,
                                   const std::function<void(INetworkReply*)>& finished) = 0;
    // Starts the download and returns its ID, which the reply also has.
    virtual quint64 startDownload(std::unique_ptr<INetworkDownloadRequest> request) = 0;
    // Sets the callback for all downloads, successful or not. It is only called while `receiver` exists.
    virtual void setDownloadFinishedCallback(QObject* receiver,
                                             const std::function<void(INetworkDownloadReply*)>& finished) = 0;
};
