#include "servers/PageStart.h"
#include "servers/Servers.h"

#include <QCryptographicHash>

// The cloud's web services: a response to signed requests, and the page that programs show when the user's
// storage is full.

namespace servers {

namespace {

const QByteArray AccessId = "small-office";
const QByteArray SecretKey = "c81e0f26d9b74a35";

// Returns the signature of the body's digest, its type and the date.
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
    // The header begins with the scheme.
    if (!request.headers["authorization"].endsWith(':' + AccessId + ':' + signature(request)))
        return Answer::json({{"message", "The signature isn't valid."}}, 401);
    return Answer::json({{"message", "success"},
                         {"size", request.body.size()},
                         {"device", QString::fromUtf8(request.headers["device-id"])}});
}

// The page's path, relative to the address of the service "plus".
constexpr char SpacePagePath[] = "/plus/fab/pcapps/app/";

constexpr char SpacePage[] = R"html(<title>Your cloud storage is full</title>
<style>
    body { padding: 24px }
    h1 { margin: 0 0 12px; font-size: 16px; line-height: 24px; font-weight: 600 }
</style>
<h1>Your cloud storage is full</h1>
<p>There is no room for <span></span>. Save on this computer, or make room in the cloud.</p>
<footer><button class="main">Save on this computer</button><button onclick="closeDialog()">Not now</button></footer>
<script>
    const about = new URLSearchParams(location.search)
    const count = Number(about.get('file_num'))
    document.querySelector('span').textContent = count > 1 ? count + ' files' : '“' + about.get('file_name') + '”'
    document.querySelector('.main').onclick = () => {
        call('saveToLocal', {fileCachePath: about.get('file_location'), appType: about.get('action')})
        closeDialog()
    }
</script>
)html";

} // namespace

void addCloudServer(Servers& servers)
{
    for (const char* method : {"GET", "POST"})
        servers.on(method, "/signed/", "Takes signed requests", receive);
    servers.on("GET", SpacePagePath, "The page \"Your cloud storage is full\"", [](const Request&) {
        return Answer{200, QByteArray(PageStart) + SpacePage, "text/html; charset=utf-8"};
    });
    for (const char* service : {"pc-office.account", "pc-office.zarn"})
        servers.setProductValue("Value/RequestSigning", service, AccessId + ':' + SecretKey);
}

} // namespace servers
