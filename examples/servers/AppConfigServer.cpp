#include "servers/Servers.h"

#include <QCryptographicHash>
#include <QMessageAuthenticationCode>

namespace servers {

namespace {

const QByteArray AccessKey = "small-suite";
const QByteArray SecretKey = "5f1c0a7be2944d83";

// Returns the signature of a request: the secret with the method, the path, the date, the digest of the body,
// if there is one, and the kind of client, in lower case and Latin-1.
QByteArray signature(const Request& request)
{
    QString text = request.method + '&' + request.path + '&' + request.headers["date"];
    if (!request.body.isEmpty()) {
        const QByteArray field = '&' + QCryptographicHash::hash(request.body, QCryptographicHash::Md5);
        text += QString::fromUtf8(field.constData(), field.size());
    }
    text += '&' + request.headers["client-type"];
    return QMessageAuthenticationCode::hash(text.toLower().toLatin1(), SecretKey, QCryptographicHash::Sha1)
        .toHex()
        .toBase64();
}

Answer configuration(const Request& request)
{
    if (request.headers["authorization"] != "VEK:" + AccessKey + ':' + signature(request))
        return Answer::json({{"message", "The signature isn't valid."}}, 401);
    const QJsonObject data{{"name", request.path.section('/', -1)},
                           {"version", QString(request.headers["client-ver"])},
                           {"channel", QString(request.headers["client-chan"])},
                           {"expire", 3600}};
    return Answer::json({{"message", "success"}, {"data", data}});
}

} // namespace

void addAppConfigServer(Servers& servers)
{
    for (const char* method : {"GET", "POST"})
        servers.on(method, "/appconfig/", "The configuration of an app, for signed requests", configuration);
    servers.setProductValue("Value/AppConfigService", "Host", "%2");
    servers.setProductValue("Value/AppConfigService", "AccessKey", AccessKey);
    servers.setProductValue("Value/AppConfigService", "SecretKey", SecretKey);
    servers.setProductValue("Value/KAppmgr", "onlineConfig", "true");
    servers.setProductValue("Support", "HttpsInAppMgr", "true");
}

} // namespace servers
