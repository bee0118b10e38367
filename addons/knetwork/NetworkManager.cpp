// Requests and downloads, based on the library's own transfers.

#include "net/INetworkManager.h"
#include "net/NetworkAddOn.h"
#include "platform/download/HttpRequest.h"
#include "platform/download/KDownloadTask.h"

#include <QNetworkCookie>
#include <QPointer>

#define ENTRY extern "C" __attribute__((visibility("default")))

namespace {

bool isWebAddress(const QUrl& url)
{
    return !url.host().isEmpty() && (url.scheme() == "http" || url.scheme() == "https");
}

// Returns the usual form of a header's name: "Etag" for "ETAG" and "etag".
QString usualName(const QByteArray& header)
{
    QString name = QString::fromLatin1(header).toLower();
    for (int i = 0; i < name.size(); ++i) {
        if (i == 0 || name[i - 1] == '-')
            name[i] = name[i].toUpper();
    }
    return name;
}

NetworkHeaders headersOf(const http::Response& response)
{
    NetworkHeaders headers;
    for (const auto& [name, value] : response.headers) {
        const QString key = usualName(name);
        const QString text = QString::fromLatin1(value);
        headers[key] = headers.contains(key) ? headers[key].toString() + ", " + text : text;
    }
    return headers;
}

QByteArray cookieHeader(const QList<QNetworkCookie>& cookies)
{
    QByteArrayList pairs;
    for (const QNetworkCookie& cookie : cookies)
        pairs << cookie.toRawForm(QNetworkCookie::NameAndValueOnly);
    return pairs.join("; ");
}

class HeaderRequest : public INetworkRequest
{
public:
    explicit HeaderRequest(const QUrl& url)
    {
        params.setUrl(url.toString(QUrl::FullyEncoded)).setOperation(KDownloadParams::Head);
    }
    void setRawHeaders(const NetworkHeaders& headers) override
    {
        for (auto header = headers.cbegin(); header != headers.cend(); ++header)
            params.setHeader(header.key(), header->toString());
    }
    void setCookies(const QList<QNetworkCookie>& cookies) override
    {
        params.setHeader("Cookie", QString::fromUtf8(cookieHeader(cookies)));
    }

    KDownloadParams params;
};

class GetRequest : public INetworkRequest
{
public:
    explicit GetRequest(const QUrl& url)
        : request{url}
    {}
    void setRawHeaders(const NetworkHeaders& headers) override
    {
        for (auto header = headers.cbegin(); header != headers.cend(); ++header)
            request.setHeader(header.key().toUtf8(), header->toString().toUtf8());
    }
    void setCookies(const QList<QNetworkCookie>& cookies) override
    {
        request.setHeader("Cookie", cookieHeader(cookies));
    }

    http::Request request;
};

class DownloadRequest : public INetworkDownloadRequest
{
public:
    explicit DownloadRequest(const QUrl& url) { m_params.setUrl(url.toString(QUrl::FullyEncoded)); }
    void setSaveDir(const QString& folder) override { m_folder = folder; }
    void setFileName(const QString& name) override { m_name = name; }
    void setLargestSize(qint64 bytes) override { m_params.setLargestSize(bytes); }

    KDownloadParams params() const { return KDownloadParams(m_params).setSavePath(m_folder + '/' + m_name); }

private:
    KDownloadParams m_params;
    QString m_folder;
    QString m_name;
};

class Reply : public INetworkReply, public INetworkDownloadReply
{
public:
    Reply(quint64 id, const http::Response& response, const KDownloadErrorInfo& error,
          const QByteArray& body = {})
        : m_id(id)
        , m_response(response)
        , m_error(error)
        , m_body(body)
    {}
    quint64 requestId() const override { return m_id; }
    int statusCode() const override { return m_response.statusCode; }
    NetworkHeaders headers() const override { return headersOf(m_response); }
    int errorType() const override { return m_error.errorCode; }
    QByteArray body() const override { return m_body; }
    bool isSuccess() const override { return m_error.errorCode == 0; }
    void errorInfo(NetworkErrorInfo& error) const override
    {
        error = {m_error.errorCode, m_response.statusCode, m_error.description};
    }

private:
    const quint64 m_id;
    const http::Response m_response;
    const KDownloadErrorInfo m_error;
    const QByteArray m_body;
};

class NetworkManager : public INetworkManager
{
public:
    std::unique_ptr<INetworkRequest> createHeaderRequest(const QUrl& url) override
    {
        return isWebAddress(url) ? std::make_unique<HeaderRequest>(url) : nullptr;
    }

    std::unique_ptr<INetworkRequest> createGetRequest(const QUrl& url) override
    {
        return isWebAddress(url) ? std::make_unique<GetRequest>(url) : nullptr;
    }

    std::unique_ptr<INetworkDownloadRequest> createDownloadRequest(const QUrl& url) override
    {
        return isWebAddress(url) ? std::make_unique<DownloadRequest>(url) : nullptr;
    }

    quint64 sendHeaderRequest(std::unique_ptr<INetworkRequest> request,
                              const std::function<void(INetworkReply*)>& finished) override
    {
        return run(static_cast<HeaderRequest&>(*request).params,
                   [finished](Reply& reply) { finished(&reply); });
    }

    quint64 sendGetRequest(std::unique_ptr<INetworkRequest> request,
                           const std::function<void(INetworkReply*)>& finished) override
    {
        // The IDs of requests and transfers differ.
        const quint64 id = FirstGetRequest + m_getRequests++;
        auto* const sent = new platform::HttpRequest(static_cast<GetRequest&>(*request).request, &m_tasks);
        QObject::connect(sent, &platform::HttpRequest::finished, sent,
                         [=](const platform::HttpAnswer& answer) {
                             sent->deleteLater();
                             KDownloadErrorInfo error;
                             error.errorCode = answer.error;
                             error.description = answer.errorText;
                             Reply reply(id, answer.response, error, answer.body);
                             finished(&reply);
                         });
        sent->get();
        return id;
    }

    quint64 startDownload(std::unique_ptr<INetworkDownloadRequest> request) override
    {
        return run(static_cast<DownloadRequest&>(*request).params(), [this](Reply& reply) {
            // A copy, because the receiver can set another callback or delete this manager.
            const auto finished = m_downloadFinished;
            if (m_receiver && finished)
                finished(&reply);
        });
    }

    void setDownloadFinishedCallback(QObject* receiver,
                                     const std::function<void(INetworkDownloadReply*)>& finished) override
    {
        m_receiver = receiver;
        m_downloadFinished = finished;
    }

private:
    static constexpr quint64 FirstGetRequest = quint64(1) << 62;

    quint64 run(const KDownloadParams& params, const std::function<void(Reply&)>& finished)
    {
        auto* const task = new KDownloadTask(&m_tasks);
        const TASKID id = KDownloadMgr::defaultInstance()->createTask(params);
        const auto finish = [task, id, finished](const KDownloadErrorInfo& error) {
            task->deleteLater();
            Reply reply(id, task->response(), error);
            finished(reply);
        };
        QObject::connect(task, &KDownloadTask::onSuccess, task, [finish] { finish({}); });
        QObject::connect(task, &KDownloadTask::onError, task,
                         [finish](TASKID, const KDownloadErrorInfo& error) { finish(error); });
        task->attach(id);
        task->run();
        return id;
    }

    QPointer<QObject> m_receiver;
    std::function<void(INetworkDownloadReply*)> m_downloadFinished;
    quint64 m_getRequests = 0;
    QObject m_tasks; // the parent of all tasks
};

} // namespace

// Creates a manager. The strings are for a proxy and an identity of its own, which no caller uses.
ENTRY void createNetworkManager(const QString&, const QString&, const QString&, const QString&,
                                INetworkManager*& manager)
{
    manager = new NetworkManager;
}
