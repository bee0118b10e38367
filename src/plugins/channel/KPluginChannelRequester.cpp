#include "plugins/channel/KPluginChannelRequester.h"

#include "platform/AddressForLog.h"
#include "platform/download/HttpRequest.h"
#include "plugins/channel/CommonFields.h"
#include "plugins/channel/KPluginChannelRunnerHandler.h"
#include "plugins/channel/PayloadCodecs.h"

#include <QUrlQuery>

namespace {

using Error = KPluginChannelError::Error;
using kpluginchannel::nameOf;

constexpr int Ok = 200;
constexpr int PartOfIt = 206;
constexpr int NotFound = 404;
constexpr int TooManyRequests = 429;

constexpr char RetryAfter[] = "X-Retry-After";

// Returns how far a request for this reason may exceed the server's limits.
int ratelimitPass(KPluginChannelRequester::FlowControlType reason)
{
    using Type = KPluginChannelRequester::FlowControlType;
    return reason == Type::DataIsEmpty ? 10 : reason == Type::FitersIsChanged ? 5 : 0;
}

// Returns the number of seconds, or -1 and the reason in text.
qint64 readRetryAfter(const platform::HttpAnswer& answer, QString& text)
{
    const QByteArray value = answer.header(RetryAfter);
    if (value.isEmpty()) {
        text = QString("%1 is missing").arg(RetryAfter);
        return -1;
    }
    bool isNumber = false;
    const qint64 seconds = value.toLongLong(&isNumber);
    text = isNumber
               ? QString("value of %1 is %2").arg(RetryAfter, QString::number(seconds))
               : QString("value of %1 is of invalid type - %2").arg(RetryAfter, QString::fromLatin1(value));
    return isNumber && seconds >= 0 ? seconds : -1;
}

// Returns the mode of the content type, or 0 if it isn't supported.
int protocolModeOf(const platform::HttpAnswer& answer)
{
    const QByteArray type = answer.header("Content-Type");
    if (type.isEmpty() || type.contains("application/json"))
        return KPluginChannelPublicData::Json;
    return type.contains("application/x-protobuf") ? KPluginChannelPublicData::Protobuf : 0;
}

} // namespace

KPluginChannelRequester::KPluginChannelRequester(const ChannelSettingsPointer& settings,
                                                 KPluginChannelRunnerHandler* handler, QObject* parent)
    : QObject(parent)
    , m_settings(settings)
    , m_handler(handler)
    , m_log(settings, "KPluginChannelRequester::")
    , m_reporter(settings)
    , m_resolver(settings)
    , m_probeDomains(*settings)
    , m_downloadDomains(*settings)
{
    connect(&m_probeDomains, &KPluginCDNSlave::timeFinished, this, &KPluginChannelRequester::probe);
    connect(&m_downloadDomains, &KPluginCDNSlave::timeFinished, this, &KPluginChannelRequester::download);
}

KPluginChannelRequester::~KPluginChannelRequester() = default;

void KPluginChannelRequester::start(const KPluginChannelPublicData& cached)
{
    m_log.logInfo(__func__);
    if (m_status != Status::Idle) {
        m_log.logWarning(__func__, "m_status is not KPluginChannelRequester::Idle");
        return;
    }
    m_status = Status::Probe;
    m_cached = cached;
    m_publicData = {cached.version};
    const qint64 serial = m_detail.serial + 1;
    m_detail = {};
    m_detail.serial = serial;
    m_detail.clientMaxFirstCacheVer = cached.version;
    m_detail.oldDataMd5 = cached.md5();
    m_probeDomains.reset();
    m_downloadDomains.reset();
    m_probeDomains.go();
}

void KPluginChannelRequester::setIdle()
{
    m_status = Status::Idle;
}

void KPluginChannelRequester::send(http::Request request, const QByteArray& body)
{
    request.setHeader("Client-Ver", kpluginchannel::clientVersion().toLatin1());
    request.setHeader("Sdk-Ver", kpluginchannel::sdkVersion().toLatin1());
    delete m_request;
    m_request = new platform::HttpRequest(request, this);
    m_request->setLargestAnswer(kpluginchannel::LargestData);
    connect(m_request, &platform::HttpRequest::finished, this, [this](const platform::HttpAnswer& answer) {
        m_request->deleteLater();
        m_request = nullptr;
        onNetworkFinished(answer);
    });
    m_time.start();
    if (m_status == Status::Request)
        m_request->post(body);
    else
        m_request->get();
}

KPluginChannelError KPluginChannelRequester::newError() const
{
    KPluginChannelError error;
    error.setStep(KPluginChannelError::Step(m_status)); // both enumerations have the same numbers
    return error;
}

KPluginChannelResponse KPluginChannelRequester::responseOf(const platform::HttpAnswer& answer) const
{
    return {answer.header("X-Comb-Encrypted").toLongLong() != 0, answer.body, m_settings->aesKey(),
            m_settings->aesIv()};
}

void KPluginChannelRequester::onNetworkFinished(const platform::HttpAnswer& answer)
{
    const int status = answer.statusCode();
    m_log.logInfo(__func__,
                  QString("currStatus: %1, networkReplyCode: %2, httpCode: %3")
                      .arg(nameOf(m_status), QString::number(answer.networkError), QString::number(status)));
    m_isNotFound = status == NotFound;
    KPluginChannelError error = newError();
    if (m_status == Status::Request && status == TooManyRequests)
        return onHttpError(answer);
    if (!answer.isGood()) {
        // Some errors are detected on this side, for example if a response is too large.
        if (answer.networkError != 0)
            error.setError(Error::NetworkError, answer.networkError, answer.networkErrorName);
        else
            error.setError(Error::NetworkError, answer.error, answer.errorText);
        return onError(error);
    }
    if (status != Ok && status != PartOfIt)
        return onHttpError(answer);
    if (m_status == Status::Download || m_status == Status::DiffDownload)
        return onDownload(answer);
    const int mode = protocolModeOf(answer);
    if (mode == 0) {
        error.setError(Error::ProtocolModeNotMatch, 0, QString::fromLatin1(answer.header("Content-Type")));
        return onError(error);
    }
    if (m_status == Status::Request)
        return onRequestIds(answer);
    m_publicData.mode = mode;
    onProbe(answer);
}

void KPluginChannelRequester::onHttpError(const platform::HttpAnswer& answer)
{
    qint64 interval = m_settings->intervalTime();
    QString text;
    if (m_status == Status::Request && answer.statusCode() == TooManyRequests) {
        const qint64 seconds = readRetryAfter(answer, text);
        if (seconds >= 0)
            interval = qMin(interval, seconds);
    }
    KPluginChannelError error = newError();
    error.setError(Error::HttpError, answer.statusCode(), text);
    m_log.logInfo(__func__, text);
    m_log.logInfo(__func__, QString("update and save interval %1").arg(interval));
    onError(error, interval);
}

// Tries the next server, except for requests of instances, which only one server handles.
void KPluginChannelRequester::onError(const KPluginChannelError& error, qint64 interval)
{
    m_log.logError(__func__, error);
    reportDetail(error);
    if (m_status == Status::Download || m_status == Status::DiffDownload)
        return onDownloadError(error, interval);
    if (m_status != Status::Probe)
        return endRequest(error, interval);
    if (m_isNotFound)
        m_probeDomains.skipToNextDomain();
    if (m_probeDomains.isUsable())
        m_probeDomains.go();
    else
        endRequest(error, interval);
}

void KPluginChannelRequester::probe(const QString& prefix)
{
    QUrl url(prefix + m_settings->probePath());
    QUrlQuery query;
    query.addQueryItem("client_ver", kpluginchannel::clientVersion());
    query.addQueryItem("diff_type", QString::number(m_detail.diffAlgorithm));
    query.addQueryItem("format_type", "0");
    query.addQueryItem("skv", m_settings->skv());
    query.addQueryItem("ver", QString::number(m_cached.version));
    url.setQuery(query);
    m_log.logInfo(__func__, "probeUrl: " + platform::addressForLog(url));
    m_detail.probeCdnUrl = url.url();
    noteDomain(m_probeDomains);
    send({url});
}

void KPluginChannelRequester::onProbe(const platform::HttpAnswer& answer)
{
    m_detail.probeTime = m_time.elapsed();
    KPluginChannelError error = newError();
    KPluginChannelProbeResult result;
    if (!m_resolver.resolveProbeData(responseOf(answer), result, error))
        return onError(error);
    reportDailyProbe();
    if (result.code == KPluginChannelProbeResult::NothingNew) {
        m_detail.dataUpdatedAfterProbe = KPluginChannelRequesterDetail::dataNotUpdated;
        m_publicData = m_cached;
        reportDetail(error);
        return m_handler->onPublicDataFinished(m_publicData);
    }
    m_detail.dataUpdatedAfterProbe = KPluginChannelRequesterDetail::dataUpdated;
    m_detail.projectVer = m_publicData.version = result.ver;
    m_detail.fullCdnUrl = result.url;
    m_detail.fullCdnMd5 = result.md5;
    m_detail.diffCdnUrl = result.patchUrl;
    m_detail.diffCdnMd5 = result.patchMd5;
    // The patched data is verified by the digest of the complete data.
    if (!result.patchUrl.isEmpty() && !result.patchMd5.isEmpty() && !result.md5.isEmpty()) {
        m_detail.downloadMode = KPluginChannelRequesterDetail::modeDiffCdn;
    } else if (m_detail.isFullCdnSatisfied()) {
        m_detail.downloadMode = KPluginChannelRequesterDetail::modeFullCdn;
    } else {
        m_detail.downloadMode = KPluginChannelRequesterDetail::modeInvalid;
        error.setError(Error::DownloadModeInvalid);
        return onError(error);
    }
    reportDetail(error);
    startDownload(m_detail.downloadMode);
}

void KPluginChannelRequester::requestIds(const QVariantMap& filters, FlowControlType reason)
{
    m_status = Status::Request;
    m_detail.requestIdsReason = nameOf(reason);
    QUrl url = m_settings->idsUrl();
    QUrlQuery query(url);
    query.addQueryItem("client_ver", kpluginchannel::clientVersion());
    query.addQueryItem("ver", QString::number(m_publicData.version));
    url.setQuery(query);
    m_log.logInfo(__func__, "requestIdsUrl: " + platform::addressForLog(url));
    http::Request request{url};
    request.setHeader("X-Ratelimit-Pass", QByteArray::number(ratelimitPass(reason)));
    request.setHeader("Content-Type", "application/json");
    send(request, KPluginChannelResolveData::buildIdsRequest(filters));
}

void KPluginChannelRequester::onRequestIds(const platform::HttpAnswer& answer)
{
    m_detail.requestTime = m_time.elapsed();
    KPluginChannelError error = newError();
    QList<qint64> ids;
    if (!m_resolver.resolveRequestData(responseOf(answer), ids, error))
        return onError(error);
    m_log.logInfo(__func__, QString("whether ids is empty: %1").arg(int(ids.isEmpty())));
    KPluginChannelData data;
    if (!KPluginChannelResolveData::resolveData(m_publicData.data, ids, data, error))
        return onError(error);
    reportDetail(error);
    setIdle();
    m_handler->onFinished(true, ids, data, 0);
}

void KPluginChannelRequester::endRequest(const KPluginChannelError& error, qint64 interval)
{
    m_log.logError(__func__, error);
    setIdle();
    m_handler->onFinished(false, {}, {}, interval);
}

void KPluginChannelRequester::noteDomain(const KPluginChannelCdnSlave& domains)
{
    m_detail.domainLevel = nameOf(domains.currentDomainLevel());
    m_detail.domainRetryCount = domains.getCurrentDomainRetryCount();
}

void KPluginChannelRequester::reportDetail(const KPluginChannelError& error)
{
    m_detail.error = error;
    m_reporter.reportRequest(m_detail);
}

// Reports the probe once a day, whichever program sends it.
void KPluginChannelRequester::reportDailyProbe()
{
    const QDate today = QDate::currentDate();
    if (today == m_lastProbeDate)
        return;
    m_lastProbeDate = today;
    const QDate last = m_settings->lastProbeDate();
    if ((!last.isValid() || today > last) && m_reporter.reportProbe())
        m_settings->setLastProbeDate(today);
}

#include "moc_KPluginChannelRequester.cpp"
