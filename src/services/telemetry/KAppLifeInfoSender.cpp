#include "services/telemetry/KAppLifeInfoSender.h"

#include "core/CloudUser.h"
#include "platform/download/HttpRequest.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/telemetry/KDcInfoC.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/LifeRecord.h"
#include "services/telemetry/PrivacyProtocol.h"
#include "services/telemetry/ReportArguments.h"
#include "services/telemetry/WindowCounter.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QRandomGenerator>
#include <QTouchDevice>

#include <atomic>
#include <chrono>

namespace {

using Clock = std::chrono::steady_clock;

constexpr int MostAttempts = 3;
constexpr std::chrono::seconds LongestRequest{5};
constexpr int LongestUserId = 128;

bool isModule(const QString& applicationName)
{
    return QStringList{"vek", "plix", "vorn", "pdf"}.contains(applicationName);
}

bool isShell(const QString& applicationName)
{
    return applicationName == "vekoffice";
}

quint32 moduleWindowCount()
{
    WindowCounter& counter = WindowCounter::ofModules();
    return isModule(QCoreApplication::applicationName()) ? counter.raised() : counter.next();
}

quint32 windowCountOf(const QString& applicationName)
{
    if (isShell(applicationName))
        return WindowCounter::ofShell().raised();
    return isModule(applicationName) ? moduleWindowCount() : 0;
}

quint32 collectionWindowCount(const QString& applicationName)
{
    WindowCounter& counter = WindowCounter::ofCollection();
    return isModule(applicationName) ? counter.raised() : counter.stored();
}

// Sends the first request, and the next one if the server doesn't respond. GUI thread only. Stops when the
// application object is deleted.
void sendUntilAnswered(QList<http::Request> attempts)
{
    if (attempts.isEmpty())
        return;
    auto* const get = new platform::HttpRequest(attempts.takeFirst(), QCoreApplication::instance());
    get->setTimeout(LongestRequest);
    get->setCertificateVerified(!krt::product::isHttpsSecurityBypass());
    QObject::connect(get, &platform::HttpRequest::finished, get,
                     [get, attempts](const platform::HttpAnswer& answer) {
                         get->deleteLater();
                         // Any response means that the server has received the record.
                         if (answer.statusCode() == 0)
                             sendUntilAnswered(attempts);
                     });
    get->get();
}

// Returns a number that identifies this process in reports.
quint32 sessionNumber(quint32 windowCount)
{
    static const quint32 session = QRandomGenerator::global()->generate() << 16 | (windowCount & 0xFFFF);
    return session;
}

int loginType()
{
    return krt::KVEKCloudSettings().value("userinfo/logintype", -1).toInt();
}

// When the last start was reported, by a clock that can't be set.
std::atomic<Clock::time_point> lastStart{Clock::time_point()};

// The fields of the record. Each consists of a tag, for some types the number of bytes, and the bytes.
class RecordFields
{
public:
    void addNumber(int tag, quint32 number, int byteCount)
    {
        m_bytes.append(char(tag));
        for (int byte = 0; byte < byteCount; ++byte)
            m_bytes.append(char(number >> (8 * byte)));
    }
    void addBytes(int tag, const QByteArray& bytes) { m_bytes.append(char(tag)).append(bytes); }
    void addCounted(int tag, const QByteArray& bytes)
    {
        m_bytes.append(char(tag)).append(char(bytes.size())).append(bytes);
    }
    const QByteArray& bytes() const { return m_bytes; }

private:
    QByteArray m_bytes;
};

quint32 packedVersion()
{
    static constexpr int Places[] = {26, 22, 16, 0};
    const QStringList parts = krt::info::version().split('.');
    quint32 version = 0;
    for (int i = 0; i < 4; ++i)
        version |= parts.value(i).toUInt() << Places[i];
    return version;
}

QByteArray distributionNumber()
{
    const QString number = krt::product::distribNumber();
    QByteArray bytes;
    for (int part = 0; part < 2; ++part) {
        const quint32 value = number.section('.', part, part).toUInt();
        for (int byte = 0; byte < 4; ++byte)
            bytes.append(char(value >> (8 * byte)));
    }
    return bytes;
}

} // namespace

KAppLifeInfoSender::KAppLifeInfoSender(const QString& applicationName)
    : m_applicationName(applicationName)
{}

void KAppLifeInfoSender::doInit()
{
    const krt::PerfMethodSpan span("KAppLifeInfoSender::doInit");
    m_values = startValues();
    lastStart = Clock::now();
    krt::KCommonSettings().setValue(QString("last%1act").arg(m_applicationName),
                                    QString::number(QDateTime::currentMSecsSinceEpoch()));
}

void KAppLifeInfoSender::addValues(const Values& values)
{
    for (auto value = values.begin(); value != values.end(); ++value)
        m_values.insert(value.key(), value.value());
}

KAppLifeInfoSender::Values KAppLifeInfoSender::commonValues() const
{
    const quint32 windowCount = windowCountOf(m_applicationName);
    Values values{{"versiontype", reportarguments::versionType()},
                  {"apptype", QString::number(KDcInfoCDetail::appNameToAppType(m_applicationName))},
                  {"language", QString::number(krt::i18n::displayLCID(true))},
                  {"session", QString::number(sessionNumber(windowCount))},
                  {"windowcount", QString::number(windowCount)},
                  {"dcwindowcount", QString::number(collectionWindowCount(m_applicationName))},
                  {"logintype", QString::number(loginType())},
                  {"modulewindowcount", QString::number(moduleWindowCount())}};
    const QMap<QString, QString> sources = KDcInfoCDetail::getOemInfo();
    values.insert("oemsrc", sources.value("OemSrc"));
    values.insert("oemdist", sources.value("DistSrc"));
    return values;
}

KAppLifeInfoSender::Values KAppLifeInfoSender::startValues() const
{
    Values values = commonValues();
    if (krt::kcmc::support("PostTouchScreenInfo"))
        values.insert("is_touch_screen", QTouchDevice::devices().isEmpty() ? "false" : "true");
    if (krt::kcmc::boolValue("CommercialCategory", "isQeVersion")) {
        const platform::Settings setup(QSettings::UserScope, "halvane", "kvekonlinesetup");
        values.insert("onlinesetup_guid", isPrivacyProtocolAccepted()
                                              ? setup.value("infoGuid").toString()
                                              : KDcInfoCDetail::reportedIdentifiers(false).guid);
    }
    const QString corporation = krt::KCommonSettings().value("AppCorpId").toString();
    if (!corporation.isEmpty())
        values.insert("app_corp_id", corporation);
    values.insert("corp_id", isPrivacyProtocolAccepted() ? corvane::cloudCompanyId() : "0");
    return values;
}

KAppLifeInfoSender::Values KAppLifeInfoSender::endValues() const
{
    Values values = commonValues();
    values.insert("usedsecond", QString::number(uptimeSeconds()));
    return values;
}

qint64 KAppLifeInfoSender::uptimeSeconds()
{
    return std::chrono::duration_cast<std::chrono::seconds>(Clock::now() - lastStart.load()).count();
}

void KAppLifeInfoSender::doRun()
{
    if (!isShell(m_applicationName) && !isModule(m_applicationName))
        return;
    KDcInfoC* const bridge = KDcInfoC::instance();
    if (bridge && krt::kcmc::support("AppLifeInfoCollect"))
        bridge->postAppStartEvent(2, 0, m_values);
    if (!isShell(m_applicationName) || !krt::KCommonSettings().value("quillopsend", true).toBool())
        return;
    QList<http::Request> attempts;
    for (int attempt = 1; attempt <= MostAttempts; ++attempt) {
        const http::Request request = requestOf(attempt);
        if (request.url.isEmpty())
            return;
        attempts << request;
    }
    // Sent on the GUI thread, so that no thread of the pool waits for a server.
    if (QCoreApplication* const application = QCoreApplication::instance())
        QMetaObject::invokeMethod(application, [attempts] { sendUntilAnswered(attempts); });
}

http::Request KAppLifeInfoSender::requestOf(int attempt) const
{
    const QString server = krt::product::serverUrl("dynamicSvr");
    const bool isWanted = !server.isEmpty() && !krt::product::isDisableGlobalInfocollect() &&
                          !QCoreApplication::arguments().join(' ').contains("/Preview");
    if (!isWanted)
        return {};
    const QByteArray record = buildRecord(attempt, !KDcInfoCDetail::isFirebasePlatform());
    return {record.isEmpty() ? QUrl() : QUrl(server + "?q=" + record)};
}

QByteArray KAppLifeInfoSender::buildRecord(int attempt, bool hasModuleWindowCount) const
{
    constexpr int Start = 1;
    constexpr int Format = 1;
    // Without the server's key, the record couldn't be decrypted.
    const QByteArray keyText = krt::product::value("Keys", "LifeRecord").toString().toLatin1();
    if (keyText.isEmpty())
        return {};

    const bool isAccepted = isPrivacyProtocolAccepted();
    const KDcInfoCDetail::ReportedIdentifiers who = KDcInfoCDetail::reportedIdentifiers(isAccepted);
    const QString userId = isAccepted ? corvane::cloudUserId() : QString();
    const auto version = quint32(reportarguments::versionTypeNumber() << 12 |
                                 KDcInfoCDetail::appNameToAppType(m_applicationName));
    const quint32 showsAdvice = krt::KCommonSettings().value("updateinfo/showadinf", 1).toInt() != 0;
    const auto region =
        quint32((krt::product::subVersionID() & 15) + 16 * krt::kcmc::intValue("RegionID", "value"));

    RecordFields fields;
    fields.addNumber(4, version, 2);
    fields.addNumber(9, packedVersion(), 4);
    fields.addNumber(12, quint32(krt::i18n::displayLCID(true)), 2);
    fields.addNumber(17, sessionNumber(windowCountOf(m_applicationName)), 4);
    if (hasModuleWindowCount)
        fields.addNumber(56, moduleWindowCount() & 0xFFFF, 4);
    fields.addCounted(21, distributionNumber());
    fields.addCounted(35, hexToBytes(who.guid));
    fields.addCounted(39, hexToBytes(who.hdid));
    fields.addCounted(43, userId.toUtf8().left(LongestUserId));
    fields.addNumber(48, showsAdvice, 2);
    fields.addNumber(52, region, 2);
    fields.addNumber(32, quint32(loginType()), 1);
    if (attempt != 0)
        fields.addBytes(25, prefixCoded(quint32(attempt)));

    QByteArray record(1, char(Start));
    record.append(char(fields.bytes().size())).append(fields.bytes());
    return encodeLifeRecord(record, lifeRecordKey(keyText), Format);
}

#include "moc_KAppLifeInfoSender.cpp"
