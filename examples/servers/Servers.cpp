#include "servers/Servers.h"

#include "servers/HttpServer.h"
#include "servers/ServerList.h"

#include <QCryptographicHash>
#include <QJsonDocument>
#include <QSslCertificate>
#include <QSslConfiguration>
#include <QSslKey>
#include <QStandardPaths>

#include <deque>
#include <list>
#include <map>
#include <mutex>

namespace servers {

namespace {

constexpr size_t RememberedRequests = 1000;

bool fits(const QString& place, const QString& path)
{
    return place == path || (place.endsWith('/') && path.startsWith(place));
}

QByteArray answeredMethod(const QByteArray& method)
{
    return method == "HEAD" ? QByteArray("GET") : method;
}

} // namespace

struct Servers::Private
{
    struct Place
    {
        Offer offer;
        Handler handler;
    };
    struct Spoiled
    {
        QString path;
        Fault fault;
        int times;
    };

    Handler handlerOf(const Request& request) const
    {
        const Place* best = nullptr;
        for (const Place& place : places) {
            if (place.offer.method == answeredMethod(request.method) &&
                fits(place.offer.path, request.path) &&
                (!best || place.offer.path.size() > best->offer.path.size()))
                best = &place;
        }
        return best ? best->handler : Handler();
    }

    Fault takeFault(const QString& path)
    {
        const auto found = std::find_if(spoiled.begin(), spoiled.end(),
                                        [&](const Spoiled& next) { return fits(next.path, path); });
        if (found == spoiled.end())
            return {};
        const Fault fault = found->fault;
        if (--found->times == 0)
            spoiled.erase(found);
        return fault;
    }

    HttpServer::Reply reply(const Request& request)
    {
        std::unique_lock lock(mutex);
        requests.push_back(request);
        if (requests.size() > RememberedRequests)
            requests.pop_front();
        const Fault fault = takeFault(request.path);
        const Handler handler = handlerOf(request);
        lock.unlock();
        return {handler ? handler(request) : Answer{404, "Nothing is here. The list is at /.\n"}, fault};
    }

    mutable std::mutex mutex;
    std::vector<Place> places;
    std::map<QString, std::map<QString, std::function<QString()>>> productValues; // keyed by group and key
    std::list<Spoiled> spoiled;
    std::deque<Request> requests;
    Certificate certificate;
    QString error;
    std::unique_ptr<HttpServer> server;
};

Answer Answer::json(const QJsonObject& object, int status)
{
    return {status, QJsonDocument(object).toJson(QJsonDocument::Compact), "application/json"};
}

Servers::Servers()
    : d(std::make_unique<Private>())
{
    on("GET", "/", "This list", [this](const Request& request) {
        if (request.path != "/")
            return Answer{404, "Nothing is here. The list is at /.\n"};
        QByteArray list;
        for (const Offer& offer : offers())
            list +=
                offer.method.leftJustified(7) + offer.path.toUtf8() + "  " + offer.purpose.toUtf8() + '\n';
        return Answer{200, list};
    });
    addAllServers(*this);
}

Servers::~Servers()
{
    // Handlers use the other members until the last connection is closed.
    d->server.reset();
}

QString Servers::usualFolder()
{
    return QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/corvane/servers";
}

bool Servers::start(quint16 port, const QString& certificateFolder)
{
    d->certificate = certificateFolder.isEmpty() ? makeCertificate() : certificateIn(certificateFolder);
    if (!d->certificate) {
        d->error = "can't write to " + certificateFolder;
        return false;
    }
    d->server = std::make_unique<HttpServer>(d->certificate,
                                             [this](const Request& request) { return d->reply(request); });
    if (!certificateFolder.isEmpty())
        setProductValue("Value/ServerCertificate", "File", certificateFolder + "/certificate.pem");
    if (d->server->listen(port))
        return true;
    d->server.reset();
    d->error =
        QString("port %1 is in use, perhaps by the gallery; close it, or choose another port with --port")
            .arg(port);
    return false;
}

QString Servers::error() const
{
    return d->error;
}

bool Servers::isRunning() const
{
    return d->server != nullptr;
}

quint16 Servers::port() const
{
    return d->server ? d->server->port() : UsualPort;
}

QString Servers::url(const QString& path, const QString& scheme) const
{
    return QString("%1://localhost:%2%3").arg(scheme).arg(port()).arg(path);
}

void Servers::trustCertificate() const
{
    const QSslCertificate certificate(d->certificate.pem());
    QSslConfiguration configuration = QSslConfiguration::defaultConfiguration();
    configuration.addCaCertificate(certificate);
    QSslConfiguration::setDefaultConfiguration(configuration);

    // The browser engine has its own list of trusted certificates, and reads this variable when it starts.
    constexpr char Flags[] = "QTWEBENGINE_CHROMIUM_FLAGS";
    const QByteArray key =
        QCryptographicHash::hash(certificate.publicKey().toDer(), QCryptographicHash::Sha256).toBase64();
    const QByteArray flags = qgetenv(Flags);
    if (!flags.contains(key))
        qputenv(Flags, flags + " --ignore-certificate-errors-spki-list=" + key);
}

void Servers::on(const QByteArray& method, const QString& path, const QString& purpose,
                 const Handler& handler)
{
    const std::lock_guard lock(d->mutex);
    const auto isSame = [&](const Private::Place& place) {
        return place.offer.method == method && place.offer.path == path;
    };
    const auto found = std::find_if(d->places.begin(), d->places.end(), isSame);
    const Private::Place place{{method, path, purpose}, handler};
    if (found == d->places.end())
        d->places.push_back(place);
    else
        *found = place;
}

void Servers::setProductValue(const QString& group, const QString& key, const QString& value)
{
    setProductValue(group, key, [value] { return value; });
}

void Servers::setProductValue(const QString& group, const QString& key, const std::function<QString()>& value)
{
    const std::lock_guard lock(d->mutex);
    d->productValues[group][key] = value;
}

QByteArray Servers::productText() const
{
    const QString address = QString("localhost:%1").arg(port());
    const std::lock_guard lock(d->mutex);
    QString text;
    for (const auto& [group, values] : d->productValues) {
        text += '[' + group + "]\n";
        for (const auto& [key, value] : values)
            text += key + "=\"" +
                    value().replace("%1", "https://" + address).replace("%2", address).replace("%3", "%1") +
                    "\"\n";
    }
    return text.toUtf8();
}

void Servers::spoil(const QString& path, const Fault& fault, int times)
{
    const std::lock_guard lock(d->mutex);
    d->spoiled.push_back({path, fault, times});
}

void Servers::heal()
{
    const std::lock_guard lock(d->mutex);
    d->spoiled.clear();
}

void Servers::setPlugged(bool isPlugged)
{
    d->server->setPlugged(isPlugged);
}

bool Servers::isPlugged() const
{
    return d->server && d->server->isPlugged();
}

std::vector<Request> Servers::requests(const QString& path) const
{
    const std::lock_guard lock(d->mutex);
    std::vector<Request> result;
    std::copy_if(d->requests.begin(), d->requests.end(), std::back_inserter(result),
                 [&](const Request& request) { return fits(path, request.path); });
    return result;
}

std::vector<Servers::Offer> Servers::offers() const
{
    const std::lock_guard lock(d->mutex);
    std::vector<Offer> result;
    for (const Private::Place& place : d->places)
        result.push_back(place.offer);
    return result;
}

} // namespace servers
