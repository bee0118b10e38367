#include "services/cloud/RequestSigning.h"

#include "core/DeviceInformation.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDateTime>
#include <QLocale>
#include <QMessageAuthenticationCode>
#include <QSysInfo>

#include <algorithm>

namespace vek::zarn {

namespace {

struct Credentials
{
    bool isEmpty() const { return accessId.isEmpty() || secretKey.isEmpty(); }

    QString accessId;
    QString secretKey;
};

enum Use { ForHeaders = 1, ForQueries = 2, ForBoth = 3 };

struct Service
{
    const char* product;
    const char* name;
    Use use;
    // Returns the suffix of the current pair of credentials, if the service has several.
    const char* (*variant)() = nullptr;
};

const char* coopServer()
{
    static const bool isTest =
        krt::kcc::value(krt::kcc::pluginPerfix() + "zarnrpc/msgcenter/isCoopMsgTestSever", false).toBool();
    return isTest ? "-test" : "";
}

const char* network()
{
    return krt::kcmc::support("IntranetVersion") ? "-intranet" : "";
}

constexpr Service Services[] = {
    {"pc-office", "account", ForBoth},
    {"pc-office", "zarn", ForBoth},
    {"pc-office", "vasapi", ForBoth},
    {"pc-office", "openplat", ForBoth},
    {"pc-office", "cloudnotify", ForBoth},
    {"pc-office", "coop-msgcenter", ForBoth, coopServer},
    {"pc-office", "cunzheng", ForHeaders},
    {"pc-office", "securitydoc", ForHeaders, network},
    {"pc-office", "lumioapi", ForHeaders},
    {"securitydoc", "account", ForHeaders},
    {"pc-office", "personal-plugin", ForQueries},
    {"pc-office", "professional-plugin", ForQueries},
};

// Reads credentials in the format "id:key".
Credentials credentialsOf(const QString& name)
{
    const QString pair = krt::kcmc::value("RequestSigning", name);
    return {pair.section(':', 0, 0), pair.section(':', 1)};
}

Credentials credentialsFor(const QString& product, const QString& service, Use use)
{
    const auto* const row = std::find_if(std::begin(Services), std::end(Services), [&](const Service& row) {
        return product == row.product && service == row.name && row.use & use;
    });
    if (row == std::end(Services) || !QCoreApplication::instance())
        return {};
    return credentialsOf(product + '.' + service + (row->variant ? row->variant() : ""));
}

QString hexDigest(const QByteArray& text, QCryptographicHash::Algorithm algorithm)
{
    return QString::fromLatin1(QCryptographicHash::hash(text, algorithm).toHex());
}

// The headers that all requests have.
struct CommonHeaders
{
    CommonHeaders(const QByteArray& body, const QString& contentType)
        : bodyDigest(body.isEmpty() ? QString() : hexDigest(body, QCryptographicHash::Md5))
        , type(contentType.isEmpty() ? "text" : contentType)
    {}

    KZarnRpcHeaderData headers() const
    {
        QString language = krt::i18n::language(1, true);
        if (language.isEmpty())
            language = krt::i18n::defautLanguage();
        return {{"Date", time.toUtf8()},
                {"Content-Md5", bodyDigest.toUtf8()},
                {"Content-Type", type.toUtf8()},
                {"Device-Id", corvane::deviceID().toUtf8()},
                {"Device-Name", QSysInfo::machineHostName().toUtf8()},
                {"Accept-Language", language.replace('_', '-').toUtf8()}};
    }

    const QString time = rpcRequestDate();
    const QString bodyDigest;
    const QString type;
};

} // namespace

KZarnRpcHeaderData rpcGenerateAuthCodeHeaderDataByApp(const QString& product, const QString& service,
                                                      const QByteArray& body, const QString& scheme,
                                                      const QString& contentType)
{
    const Credentials credentials = credentialsFor(product, service, ForHeaders);
    if (credentials.isEmpty())
        return {};
    return rpcGenerateAuthCodeHeaderDataByKey(credentials.accessId, credentials.secretKey, body, scheme,
                                              contentType);
}

KZarnRpcHeaderData rpcGenerateAuthCodeHeaderDataByKey(const QString& accessId, const QString& secretKey,
                                                      const QByteArray& body, const QString& scheme,
                                                      const QString& contentType)
{
    if (!QCoreApplication::instance())
        return {};
    const CommonHeaders common(body, contentType);
    KZarnRpcHeaderData headers = common.headers();
    if (accessId.isEmpty() && secretKey.isEmpty())
        return headers;
    const QString signedText = secretKey + common.bodyDigest + common.type + common.time;
    const QString authorization = (scheme.isEmpty() ? "VEK-1" : scheme) + ':' +
                                  (accessId.isEmpty() ? QString() : accessId + ':') +
                                  hexDigest(signedText.toUtf8(), QCryptographicHash::Sha1);
    headers.insert("Authorization", authorization.toUtf8());
    return headers;
}

KZarnRpcHeaderData rpcGenerateCookiesCodeHeaderData(const QByteArray& body, const QString& contentType)
{
    return QCoreApplication::instance() ? CommonHeaders(body, contentType).headers() : KZarnRpcHeaderData();
}

KZarnRpcHeaderData rpcGenerateTempStoreHeader(const QString& first, const QString& second,
                                              const QString& contentDigest, const QString& contentType,
                                              const QString& clientType, bool isSecondPair)
{
    const Credentials credentials = credentialsOf(isSecondPair ? "temporary-store-2" : "temporary-store");
    if (credentials.isEmpty() || !QCoreApplication::instance())
        return {};
    const QString time = rpcRequestDate();
    QStringList parts{first, second, time};
    for (const QString& part : {contentDigest, contentType}) {
        if (!part.isEmpty())
            parts << part;
    }
    parts << clientType;
    const QByteArray signature = rpcStoreSignature(credentials.secretKey, parts);
    KZarnRpcHeaderData headers{{"Date", time.toUtf8()},
                               {"Content-Type", contentType.toUtf8()},
                               {"Authorization", "VEK:" + credentials.accessId.toUtf8() + ':' + signature},
                               {"Accept", "*/*"},
                               {"Client-Type", clientType.toUtf8()}};
    if (!contentDigest.isEmpty())
        headers.insert("Content-Md5", contentDigest.toUtf8());
    return headers;
}

QByteArray rpcStoreSignature(const QString& secretKey, const QStringList& parts)
{
    // The server expects the signature's hexadecimal digits, not its bytes, in Base64.
    return QMessageAuthenticationCode::hash(parts.join('&').toLower().toUtf8(), secretKey.toUtf8(),
                                            QCryptographicHash::Sha1)
        .toHex()
        .toBase64();
}

QString rpcRequestDate()
{
    return QLocale::c().toString(QDateTime::currentDateTimeUtc(), "ddd, dd MMM yyyy hh:mm:ss 'GMT'");
}

QString rpcQueryVekAccessID(const QString& product, const QString& service)
{
    return credentialsFor(product, service, ForQueries).accessId;
}

QString rpcQueryVekSecretKey(const QString& product, const QString& service, const QString&)
{
    return credentialsFor(product, service, ForQueries).secretKey;
}

} // namespace vek::zarn
