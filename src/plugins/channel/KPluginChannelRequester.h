#pragma once

#include "plugins/channel/KPluginChannelCdnSlave.h"
#include "plugins/channel/KPluginChannelLogger.h"
#include "plugins/channel/KPluginChannelPublicData.h"
#include "plugins/channel/KPluginChannelReporter.h"
#include "plugins/channel/KPluginChannelRequesterDetail.h"
#include "plugins/channel/KPluginChannelResolveData.h"

#include <QElapsedTimer>
#include <QPointer>

class KPluginChannelRunnerHandler;

namespace http {
struct Request;
}

namespace platform {
class HttpRequest;
struct HttpAnswer;
} // namespace platform

// Sends the requests of one cycle to the channel's servers. They ask whether there is newer published data,
// download that data whole or as a patch, and determine this user's instances. Doesn't access files. Its
// owner starts each cycle and decides in onPublicDataFinished() how it continues. Every cycle ends with
// onFinished() or setIdle().
class CORVANE_EXPORT KPluginChannelRequester : public QObject
{
    Q_OBJECT

public:
    enum class Status { Idle = -1, Probe, Download, DiffDownload, Request };
    Q_ENUM(Status)
    // The reason for requesting instances.
    enum class FlowControlType {
        Other,
        DataIsEmpty,
        VersionChanged,
        FitersIsChanged,
        PersonasDurationExpired,
    };
    Q_ENUM(FlowControlType)

    KPluginChannelRequester(const ChannelSettingsPointer& settings, KPluginChannelRunnerHandler* handler,
                            QObject* parent = nullptr);
    ~KPluginChannelRequester() override;

    // Starts a cycle. `cached` is the data that is already stored. Does nothing while a cycle is running.
    void start(const KPluginChannelPublicData& cached);
    void requestIds(const QVariantMap& filters, FlowControlType reason);
    void setIdle();
    Status status() const { return m_status; }

private:
    void send(http::Request request, const QByteArray& body = {});
    void onNetworkFinished(const platform::HttpAnswer& answer);
    void onHttpError(const platform::HttpAnswer& answer);
    void onError(const KPluginChannelError& error, qint64 interval = 0);
    KPluginChannelError newError() const;
    KPluginChannelResponse responseOf(const platform::HttpAnswer& answer) const;

    void probe(const QString& prefix);
    void onProbe(const platform::HttpAnswer& answer);

    void startDownload(KPluginChannelRequesterDetail::DownloadMode mode);
    void download(const QString& prefix);
    void onDownload(const platform::HttpAnswer& answer);
    QByteArray parseDownloadConfigData(const QByteArray& body, KPluginChannelError& error);
    QByteArray buildNewDataByDiff(const QByteArray& patch, KPluginChannelError& error);
    void onDownloadError(const KPluginChannelError& error, qint64 interval);

    void onRequestIds(const platform::HttpAnswer& answer);

    void noteDomain(const KPluginChannelCdnSlave& domains);
    void reportDetail(const KPluginChannelError& error);
    void reportDailyProbe();
    void endRequest(const KPluginChannelError& error, qint64 interval);

    const ChannelSettingsPointer m_settings;
    KPluginChannelRunnerHandler* const m_handler;
    const KPluginChannelLogger m_log;
    const KPluginChannelReporter m_reporter;
    const KPluginChannelResolveData m_resolver;
    KPluginChannelCdnSlave m_probeDomains;
    KPluginChannelCdnSlave m_downloadDomains;

    Status m_status = Status::Idle;
    QPointer<platform::HttpRequest> m_request;
    QElapsedTimer m_time; // measures the time since the current request was sent
    KPluginChannelPublicData m_cached;
    KPluginChannelPublicData m_publicData; // the published data of the current cycle
    KPluginChannelRequesterDetail m_detail;
    bool m_isNotFound = false;    // whether the server didn't have the last requested document
    bool m_isDataInvalid = false; // whether the last downloaded data was invalid
    QDate m_lastProbeDate;
};
