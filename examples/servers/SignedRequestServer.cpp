#include "servers/Servers.h"

#include <QCryptographicHash>

namespace servers {

namespace {

const QByteArray AccessId = "small-office";
const QByteArray SecretKey = "c81e0f26d9b74a35";

// Who knows the key signs the body's digest, its type and the date.
QByteArray signature(const Request& request)
{
    using Hash = QCryptographicHash;
    const QByteArray digest = request.body.isEmpty() ? "" : Hash::hash(request.body, Hash::Md5).toHex();
    return Hash::hash(SecretKey + digest + request.headers["content-type"] + request.headers["date"],
                      Hash::Sha1)
        .toHex();
}

Answer receive(const Request& request)
{
    // The scheme stands before it.
    if (!request.headers["authorization"].endsWith(':' + AccessId + ':' + signature(request)))
        return Answer::json({{"message", "The signature isn't right."}}, 401);
    return Answer::json({{"message", "success"},
                         {"size", request.body.size()},
                         {"device", QString::fromUtf8(request.headers["device-id"])}});
}

} // namespace

void addSignedRequestServer(Servers& servers)
{
    for (const char* method : {"GET", "POST"})
        servers.on(method, "/signed/", "Takes what a program sends, for who signs it", receive);
    for (const char* service : {"pc-office.account", "pc-office.zarn"})
        servers.setProductValue("Value/RequestSigning", service, AccessId + ':' + SecretKey);
}

} // namespace servers
