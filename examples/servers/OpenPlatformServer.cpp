#include "servers/Servers.h"

#include <QCryptographicHash>

namespace servers {

namespace {

// Returns a code with which another service can act for the user who is signed in.
Answer authorize(const Request& request)
{
    const QByteArray cookies = request.headers["cookie"];
    const QString client = request.query.queryItemValue("client_id");
    if (!cookies.contains("vek_sid="))
        return Answer::json({{"result", 40001}, {"msg", "nobody is signed in"}}, 401);
    if (request.query.queryItemValue("response_type") != "code" || client.isEmpty())
        return Answer::json({{"result", 40002}, {"msg", "who wants to know?"}}, 400);
    const QByteArray code = QCryptographicHash::hash(cookies + client.toUtf8(), QCryptographicHash::Md5);
    return Answer::json({{"result", 0}, {"code", QString(code.toHex())}});
}

} // namespace

void addOpenPlatformServer(Servers& servers)
{
    servers.on("GET", "/openapi/oauthapi/v2/authorize", "Lets a page act for the user: ?client_id=a",
               authorize);
}

} // namespace servers
