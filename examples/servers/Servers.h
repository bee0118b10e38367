#pragma once

// The test servers: they reply to the library's requests in place of the suite's servers, on any computer.
// The program build/dev/bin/servers and the tests use the same code.
//
// To add a server:
// 1. Write MyServer.cpp in this folder. One function registers the server's responses. Its handlers run on
//    several threads, so they must share data safely.
//
//        void addMyServer(Servers& servers)
//        {
//            servers.on("POST", "/my/question", "Returns whether ...", [](const Request& request) {
//                return Answer::json({{"ok", request.body.contains("please")}});
//            });
//        }
//
// 2. Add the function to ServerList.cpp and the file to CMakeLists.txt.
// 3. Programs find the address by the service's name if the domain configuration lists it (DomainServer.cpp).
//    Otherwise it is in the product file: call servers.setProductValue("Value/MyServer", "Url",
//    "%1/my/question"). The gallery and "servers --use" then write it there.
//
// Tests create a support::LocalServers (tests/support/LocalServers.h) and link suite-servers. They can
// register responses with on(), read the requests with requests(), and cause errors with spoil().

#include <QByteArray>
#include <QJsonObject>
#include <QMap>
#include <QString>
#include <QStringList>
#include <QUrlQuery>

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace servers {

// The headers of a request or response, keyed by their names. Those of a request are in lower case.
using Headers = QMap<QByteArray, QByteArray>;

struct Request
{
    QByteArray method;
    QString path;
    QUrlQuery query;
    Headers headers;
    QByteArray body;
    QString base; // the server's address as the client uses it: "https://localhost:8443"
};

struct Answer
{
    int status = 200;
    QByteArray body = {};
    QByteArray type = "text/plain; charset=utf-8";
    // If they contain "Accept-Ranges: bytes", the client can request a part of the body.
    Headers headers = {};
    qint64 bytesPerSecond = 0; // 0 for no limit

    static Answer json(const QJsonObject& object, int status = 200);
};

using Handler = std::function<Answer(const Request&)>;

// An error that a test or the gallery causes in a response.
struct Fault
{
    std::chrono::milliseconds delay{0};
    std::optional<Answer> instead = {};
    qint64 cutAfter = -1; // closes the connection after so many bytes of the body; -1 for never
    bool isMissing = false;
    bool isSilent = false; // instead of closing the connection, sends nothing more

    static Fault late(std::chrono::milliseconds delay) { return {delay}; }
    static Fault wrong(const Answer& instead) { return {{}, instead}; }
    static Fault cut(qint64 afterBytes) { return {{}, {}, afterBytes}; }
    // Stops sending, but leaves the connection open.
    static Fault silent(qint64 afterBytes) { return {{}, {}, afterBytes, false, true}; }
    // Closes the connection without a response.
    static Fault missing() { return {{}, {}, -1, true}; }
};

// All test servers, on one loopback port for https and http. Thread-safe.
class Servers
{
public:
    Servers();
    // Closes all connections.
    ~Servers();
    Servers(const Servers&) = delete;
    Servers& operator=(const Servers&) = delete;

    // The port that the servers use unless they are told otherwise.
    static constexpr quint16 UsualPort = 8443;
    // Returns the folder with the certificate of the user's test servers.
    static QString usualFolder();
    // Starts the servers. Port 0 chooses a free one. Creates a certificate in the folder if it contains none;
    // without a folder, the certificate isn't stored. If the port or the folder can't be used, returns false,
    // and error() returns the reason.
    bool start(quint16 port = 0, const QString& certificateFolder = {});
    QString error() const;
    bool isRunning() const;
    quint16 port() const;
    // Returns the address of a path, such as "https://localhost:8443/files/a".
    QString url(const QString& path = "/", const QString& scheme = "https") const;
    // Makes this process trust the certificate, for all connections that are opened later.
    void trustCertificate() const;

    // Registers a handler for a method and a path, and for all paths below it if it ends with "/". "GET" also
    // handles "HEAD". The handler with the longest matching path replies. Replaces an earlier handler for the
    // same method and path. `purpose` is shown in the list of what the servers offer.
    void on(const QByteArray& method, const QString& path, const QString& purpose, const Handler& handler);

    // Sets a value for the product file, through which programs find these servers. In `value`, %1 is
    // replaced by "https://localhost:8443", %2 by "localhost:8443" and %3 by "%1".
    void setProductValue(const QString& group, const QString& key, const QString& value);
    // Sets a value for the product file that takes time to determine. Calls `value` when the file is written.
    void setProductValue(const QString& group, const QString& key, const std::function<QString()>& value);
    // Returns all values in the format of the product file.
    QByteArray productText() const;

    // Causes an error in the next responses for this path, or also below it if it ends with "/".
    void spoil(const QString& path, const Fault& fault, int times = 1);
    // Cancels all errors that spoil() was to cause.
    void heal();
    // If isPlugged is false, closes all connections and refuses new ones, as if the network was disconnected.
    void setPlugged(bool isPlugged);
    bool isPlugged() const;

    // Returns the latest requests for this path, or also below it if it ends with "/".
    std::vector<Request> requests(const QString& path = "/") const;

    struct Offer
    {
        QByteArray method;
        QString path;
        QString purpose;
    };
    std::vector<Offer> offers() const;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace servers
