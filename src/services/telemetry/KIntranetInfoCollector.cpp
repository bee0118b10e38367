#include "services/telemetry/KIntranetInfoCollector.h"

#include "core/Capabilities.h"
#include "platform/OperatingSystem.h"
#include "platform/PerApplication.h"
#include "platform/download/HttpRequest.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/ciphers/AesEcb.h"
#include "services/cloud/CloudClient.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/PrivacyProtocol.h"

#include <QDateTime>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr quint64 IntranetDeployment = 0x40000;
constexpr int KeyBytes = 16;

constexpr char LogTag[] = "KIntranetInfoCollector";

KDcInfoCDetail::ReportedIdentifiers reporter()
{
    return KDcInfoCDetail::reportedIdentifiers(isPrivacyProtocolAccepted());
}

QJsonObject eventObject(const QString& name, const QMap<QString, QVariant>& values)
{
    const QDateTime now = QDateTime::currentDateTime();
    QJsonObject event = QJsonObject::fromVariantMap(values);
    event["hid"] = reporter().hdid;
    event["version"] = krt::info::version();
    event["timestamp"] = now.toSecsSinceEpoch();
    event["date"] = now.toString("yyyy/M/d");
    event["vertype"] = "vek";
    event["platform"] = platform::operatingSystem().name;
    event["account_id"] = isPrivacyProtocolAccepted() ? corvane::documentCentreUserId() : QString();
    event["event"] = name;
    return event;
}

} // namespace

struct KIntranetInfoCollector::Private
{
    const QString server = krt::product::serverUrl("intranetversion7reporturl");
};

KIntranetInfoCollector::KIntranetInfoCollector(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KIntranetInfoCollector::~KIntranetInfoCollector() = default;

KIntranetInfoCollector* KIntranetInfoCollector::getInstance()
{
    // Deleted with the application object, because it has sockets and timers.
    return perApplication<KIntranetInfoCollector>();
}

void KIntranetInfoCollector::sendCommonInfo(const QString& name, const QMap<QString, QVariant>& values)
{
    if (corvane::isSupported(IntranetDeployment) && krt::kcmc::support("ReportIntranetDCInfo"))
        processOnce(eventObject(name, values));
}

bool KIntranetInfoCollector::processOnce(const QJsonObject& event)
{
    if (d->server.isEmpty())
        return false;
    const QUrl url(d->server + (d->server.endsWith('/') ? "" : "/") + "eventcollect/api/v1/collect",
                   QUrl::TolerantMode);
    if (!url.isValid()) {
        KxLoggerLite::writeInfo(LogTag, "Invalid URL: " + url.errorString());
        return false;
    }
    QByteArray body;
    if (!encryptBody(event, body))
        return false;
    http::Request request{url};
    constructRequestHeader(request);
    auto* const post = new platform::HttpRequest(request, this);
    connect(post, &platform::HttpRequest::finished, this, &KIntranetInfoCollector::onReplyFinished);
    connect(post, &platform::HttpRequest::finished, post, &QObject::deleteLater);
    post->post(body);
    return true;
}

void KIntranetInfoCollector::constructRequestHeader(http::Request& request)
{
    const KDcInfoCDetail::ReportedIdentifiers who = reporter();
    request.setHeader("X-Client-Product", "VEK");
    request.setHeader("X-Client-Type", "vek-pc");
    request.setHeader("X-Client-Version", krt::info::version().toLatin1());
    request.setHeader("X-Client-Channel", krt::product::distribNumber().toLatin1());
    request.setHeader("X-Client-Language", krt::i18n::uiLanguage(true).toLatin1());
    request.setHeader("X-Client-HDID1", who.hdid.toLatin1());
    request.setHeader("X-Client-HDID3", who.hdid3.toLatin1());
    request.setHeader("X-Client-Device-ID", who.uuid.toLatin1());
}

bool KIntranetInfoCollector::encryptBody(const QJsonObject& event, QByteArray& body)
{
    const QByteArray key = krt::product::value("Keys", "IntranetReports").toString().toLatin1();
    if (key.size() != KeyBytes)
        return false;
    const QByteArray text = QJsonDocument(event).toJson(QJsonDocument::Indented);
    QByteArray encrypted(int(aesPaddedSize(std::size_t(text.size()))), '\0');
    if (!aesEcb128EncryptPadded(key.constData(), text.constData(), encrypted.data(),
                                std::uint32_t(text.size())))
        return false;
    body = encrypted.toBase64();
    return true;
}

void KIntranetInfoCollector::onReplyFinished(const platform::HttpAnswer& answer)
{
    if (answer.isGood())
        return;
    for (const QString& error : answer.certificateErrors)
        KxLoggerLite::writeInfo(LogTag, QString("errorInfo:[%1] host:%2").arg(error, answer.url.host()));
    KxLoggerLite::writeInfo(LogTag, "QNetworkReply Error Type :" + answer.networkErrorName);
    KxLoggerLite::writeInfo(LogTag, "Request failed: " + answer.errorText);
}

#include "moc_KIntranetInfoCollector.cpp"
