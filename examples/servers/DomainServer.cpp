#include "servers/GatewayKey.h"
#include "servers/Servers.h"

#include <QCryptographicHash>
#include <QJsonArray>
#include <QJsonDocument>
#include <QUrl>

namespace servers {

namespace {

const QString SignText = "small-gateway";

// The services that have a path of their own here, which is their name.
const QStringList Services = {
    "account",
    "cdn",
    "drive",
    "dwCollectServer",
    "dwParametersServer",
    "form",
    "helpdesk",
    "home",
    "note",
    "openapi",
    "pagrio",
    "plugincdn",
    "pluginflow",
    "pluginidle",
    "pluginids",
    "pluginpackagecdn",
    "plus",
    "securitydoc",
    "stovrageturl",
    "vip",
    "vipapi",
};

enum class Dialect { V6, V7 };

QJsonObject service(const QString& name, const QUrl& here, Dialect dialect)
{
    const QJsonObject address{
        {"scheme", here.scheme()}, {"host", here.host()}, {"port", here.port()}, {"path", '/' + name}};
    if (dialect == Dialect::V7)
        return {{"name", name},
                {"serving",
                 QJsonObject{{"zone_group", "DEFAULT"}, {"addresses", QJsonObject{{"root", address}}}}}};
    const QJsonObject serving{{"zoneGroup", "DEFAULT"}, {"addresses", QJsonObject{{"ROOT", address}}}};
    return {{"name", name}, {"servings", QJsonArray{serving}}};
}

QByteArray configuration(const Request& request, Dialect dialect = Dialect::V6)
{
    QJsonArray list;
    for (const QString& name : Services)
        list << service(name, QUrl(request.base), dialect);
    return QJsonDocument(QJsonObject{{"version", "2"},
                                     {"services", list},
                                     {"applications", QJsonArray{QJsonObject{{"cacheControl", 3600}}}}})
        .toJson();
}

Answer plainConfiguration(const Request& request)
{
    Answer answer{200, configuration(request), "application/json"};
    answer.headers["ETag"] =
        '"' + QCryptographicHash::hash(answer.body, QCryptographicHash::Md5).toHex() + '"';
    return answer;
}

// Returns the domains of the user's region. Companies have a cloud drive of their own.
Answer accountRegion(const Request& request)
{
    QString id = request.query.queryItemValue("company_id");
    if (id.isEmpty())
        id = request.query.queryItemValue("coa_id");
    if (id.isEmpty())
        return {404, "The parameter company_id or coa_id is missing.\n"};
    const QUrl here(request.base + "/of/" + id);
    const QJsonObject address{
        {"scheme", here.scheme()}, {"host", here.host()}, {"port", here.port()}, {"path", here.path()}};
    const QJsonObject serving{{"addresses", QJsonObject{{"ROOT", address}}}};
    const QJsonObject drive{{"name", "drive"}, {"servings", QJsonArray{serving}}};
    return Answer::json({{"services", QJsonArray{drive}}});
}

// Tells programs that sign their request how to encrypt the next one.
Answer entry(const Request& request, GatewayKey& key)
{
    const QString signedText = request.base + request.path + SignText;
    if (request.headers["sign"] !=
        QCryptographicHash::hash(signedText.toUtf8(), QCryptographicHash::Sha256).toHex())
        return {403, "The signature isn't valid.\n"};
    const QString publicKey = key.publicKeyFile().toBase64();
    return Answer::json(
        {{"encryption",
          QJsonObject{{"is_encryption", true}, {"algorithm", "AES256"}, {"public_key", publicKey}}},
         {"entry_json_config", QJsonObject{{"encryption_mode", "1"}}}});
}

// Replies to an encrypted request. Its envelope, not its address, says what it asks for.
Answer encrypted(const Request& request, GatewayKey& key)
{
    const GatewayKey::Opened sender =
        key.open(request.headers["encryption-parameters"], request.headers["api-parameters"]);
    const QString api = sender.api["api"].toString();
    if (sender.api.isEmpty())
        return {400, "The request isn't encrypted for this gateway.\n"};
    if (sender.api["method"].toString() != "GET" || (api != "gateway/router" && api != "/private-entry.json"))
        return {404, "The gateway doesn't know this API.\n"};
    const Dialect dialect = api == "gateway/router" ? Dialect::V7 : Dialect::V6;
    Answer answer{200, GatewayKey::encrypt(sender, configuration(request, dialect))};
    answer.headers["Encryption"] = "1";
    return answer;
}

} // namespace

void addDomainServer(Servers& servers)
{
    const auto key = std::make_shared<GatewayKey>();
    servers.on("GET", "/domains/", "The addresses of all services", [](const Request& request) {
        return request.path == "/domains/" ? plainConfiguration(request) : Answer{404, "Nothing is here.\n"};
    });
    servers.on("GET", "/domains/drive/vek-private-entry.json", "The addresses for newer programs",
               plainConfiguration);
    servers.on("GET", "/domains/all", "The addresses for all users", plainConfiguration);
    servers.on("GET", "/domains/region",
               "The addresses of an account's company (?company_id=...) or region (?coa_id=...)",
               accountRegion);
    servers.on("GET", "/domains/version", "The version of the addresses", [](const Request&) {
        return Answer::json({{"version", "2"}});
    });
    servers.on("GET", "/domains/gateway/config", "The keys for encrypted requests",
               [key](const Request& request) { return entry(request, *key); });
    for (const char* path : {"/domains/", "/domains/encryption"})
        servers.on("POST", path, "The addresses of all services, encrypted",
                   [key](const Request& request) { return encrypted(request, *key); });

    servers.setProductValue("Value/DomainCfgs", "CfgUrl", "%1/domains/");
    servers.setProductValue("Value/DomainCfgUrl", "value", "%1/domains/all");
    servers.setProductValue("Value/AccountRegionDomainCfgUrl", "value", "%1/domains/region");
    servers.setProductValue("Value/DomainCfgs", "GatewaySignText", SignText);
    servers.setProductValue("Value/DomainCfgs", "GatewayKey",
                            [key] { return QString::fromLatin1(key->publicKey()); });
}

} // namespace servers
