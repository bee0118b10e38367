#include "servers/Servers.h"

#include <QCryptographicHash>
#include <QJsonDocument>
#include <QMessageAuthenticationCode>

#include <mutex>

namespace servers {

namespace {

// The path below which objects are stored, by their bucket and name.
constexpr char Buckets[] = "/storage/buckets/";
constexpr char Token[] = "/storage/token";
constexpr char Links[] = "/storage/links/";
constexpr char Business[] = "/storage/business";

constexpr char AccessKey[] = "small-business";
constexpr char SecretKey[] = "0123456789abcdef0123456789abcdef";

class Store
{
public:
    Answer put(const Request& request)
    {
        const std::lock_guard lock(m_mutex);
        m_objects[request.path] = {200, request.body, request.headers["content-type"]};
        return {200, "stored"};
    }
    Answer get(const Request& request) const
    {
        const std::lock_guard lock(m_mutex);
        return m_objects.value(request.path, {404, "There is no file here.\n"});
    }

private:
    mutable std::mutex m_mutex;
    QMap<QString, Answer> m_objects;
};

QByteArray signatureOf(const QStringList& parts)
{
    return QMessageAuthenticationCode::hash(parts.join('\n').toUtf8(), SecretKey, QCryptographicHash::Sha1)
        .toHex();
}

QString decoded(const Request& request, const char* name)
{
    const QString value = request.query.queryItemValue(name, QUrl::FullyDecoded);
    return QString::fromUtf8(QByteArray::fromBase64(value.toLatin1()));
}

// Returns a signature for the request that uploads the file. For buckets named "open…", returns an address
// that needs no signature.
Answer token(const Request& request)
{
    const QString resource = decoded(request, "resource");
    if (resource.startsWith("/open"))
        return Answer::json({{"data", QJsonObject{{"url", decoded(request, "uri")}}}});
    const auto text = [&](const char* name) {
        return request.query.queryItemValue(name, QUrl::FullyDecoded);
    };
    const QByteArray signature = signatureOf({text("method"), text("date"), resource, text("type")});
    return Answer::json({{"object", QString(signature)}});
}

bool isSigned(const Request& request)
{
    const auto& headers = request.headers;
    const QString resource = headers["resource"];
    const bool isOpen = request.path.startsWith(QString(Buckets) + "open");
    return isOpen || (request.path == Buckets + resource.mid(1) &&
                      headers["authorization"] ==
                          signatureOf({request.method, headers["date"], resource, headers["content-type"]}));
}

// Returns the address of a stored file, with a signature that only this server can create.
QString link(const Request& request, const QString& name)
{
    return request.base + Links + signatureOf({name}) + '/' + name;
}

bool isOwnLink(const QString& path)
{
    return path.section('/', 3, 3).toLatin1() == signatureOf({path.section('/', 4)});
}

bool isSignedByBusiness(const Request& request)
{
    const auto& headers = request.headers;
    const QByteArray digest =
        QCryptographicHash::hash(request.body, QCryptographicHash::Md5).toHex().toBase64();
    QStringList parts{request.method,          request.path.mid(int(qstrlen(Business))),
                      headers["date"],         headers["content-md5"],
                      headers["content-type"], headers["client-type"]};
    parts.removeAll(QString());
    const QByteArray signature = QMessageAuthenticationCode::hash(parts.join('&').toLower().toUtf8(),
                                                                  SecretKey, QCryptographicHash::Sha1)
                                     .toHex()
                                     .toBase64();
    return headers["content-md5"] == digest &&
           headers["authorization"] == QByteArray("VEK:") + AccessKey + ':' + signature;
}

Answer businessLink(const Request& request)
{
    if (!isSignedByBusiness(request))
        return Answer::json({{"status_code", 403}, {"msg", "wrong signature"}});
    const QString key = QString::fromUtf8(
        QByteArray::fromBase64(QJsonDocument::fromJson(request.body)["key"].toString().toLatin1()));
    const QString url = link(request, key);
    return Answer::json(
        {{"status_code", 0}, {"data", QJsonObject{{"uploadurl", url}, {"downloadurl", url}}}});
}

Answer feedbackLink(const Request& request)
{
    const QString name = request.query.queryItemValue("filename");
    return Answer::json({{"code", 200}, {"data", QJsonObject{{"key", name}, {"url", link(request, name)}}}});
}

} // namespace

void addStorageServer(Servers& servers)
{
    const auto store = std::make_shared<Store>();
    const auto get = [store](const Request& request) { return store->get(request); };
    const auto putIf = [store](bool (*mayPut)(const Request&)) {
        return [=](const Request& request) {
            return mayPut(request) ? store->put(request) : Answer{403, "The upload isn't signed.\n"};
        };
    };
    servers.on("GET", Token, "Signs an upload", token);
    servers.on("PUT", Buckets, "Stores a signed file", putIf(isSigned));
    servers.on("GET", Buckets, "Downloads a stored file", get);
    servers.on("POST", QString(Business) + "/api/v1/", "The address for an upload", businessLink);
    servers.on("GET", "/stovrageturl", "The address for a feedback attachment", feedbackLink);
    servers.on("PUT", Links, "Stores an uploaded file",
               putIf([](const Request& request) { return isOwnLink(request.path); }));
    servers.on("GET", Links, "Downloads an uploaded file", get);
    servers.setProductValue("Value/ObjectStorage", "TokenUrl", QString("%1") + Token + '?');
    servers.setProductValue("Value/ObjectStorage", "BucketUrl", QString("%1") + Buckets + "%3");
    servers.setProductValue("Value/BusinessUpload", "Url", QString("%1") + Business);
    servers.setProductValue("Value/BusinessUpload", "AccessKey", AccessKey);
    servers.setProductValue("Value/BusinessUpload", "SecretKey", SecretKey);
}

} // namespace servers
