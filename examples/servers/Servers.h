#pragma once

// The test servers: what the library requests from a server, it gets here for real on any machine. One
// program (build/dev/bin/servers) and a library for tests, the same code.
//
// To add a server:
// 1. Write MyServer.cpp in this folder with one function that registers what the server answers:
//
//        void addMyServer(Servers& servers)
//        {
//            auto state = std::make_shared<State>(); // if it has any; handlers run on several threads at
//            once servers.on("POST", "/my/question", "Says whether ...", [state](const Request& request) {
//                return Answer::json({{"ok", request.body.contains("please")}});
//            });
//        }
//
// 2. Name the function in ServerList.cpp and the file in CMakeLists.txt.
// 3. Where the product file names the server's address, say so, and one click in the gallery, or "servers
// --use", has
//    the suite's programs talk to it: servers.setProductValue("Value/MyServer", "Url", "%1/my/question").
//
// Tests hold a support::LocalServers (tests/support/LocalServers.h) and link suite-servers. They can register
// answers of their own with on(), look at what was asked with requests(), and spoil() any answer.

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

// By name; names of a request are in lower case.
using Headers = QMap<QByteArray, QByteArray>;

struct Request
{
    QByteArray method;
    QString path;
    QUrlQuery query;
    Headers headers;
    QByteArray body;
    QString base; // how the caller calls this server: "https://localhost:8443"
};

struct Answer
{
    int status = 200;
    QByteArray body = {};
    QByteArray type = "text/plain; charset=utf-8";
    // With "Accept-Ranges: bytes" the caller can have the body in pieces.
    Headers headers = {};
    qint64 bytesPerSecond = 0; // 0: as fast as they go

    static Answer json(const QJsonObject& object, int status = 200);
};

using Handler = std::function<Answer(const Request&)>;

// What goes wrong with an answer.
struct Fault
{
    std::chrono::milliseconds delay{0};
    std::optional<Answer> instead = {};
    qint64 cutAfter = -1; // bytes of the body, then the connection breaks
    bool isMissing = false;

    static Fault late(std::chrono::milliseconds delay) { return {delay}; }
    static Fault wrong(const Answer& instead) { return {{}, instead}; }
    static Fault cut(qint64 afterBytes) { return {{}, {}, afterBytes}; }
    // The connection breaks without an answer.
    static Fault missing() { return {{}, {}, -1, true}; }
};

// All servers on one loopback port, which speaks https and plain http. The functions may be called at any
// time and from any thread.
class Servers
{
public:
    Servers();
    // Ends every connection.
    ~Servers();
    Servers(const Servers&) = delete;
    Servers& operator=(const Servers&) = delete;

    // The port that programs look for.
    static constexpr quint16 UsualPort = 8443;
    // Where the user's own servers keep their certificate.
    static QString usualFolder();
    // Port 0 takes a free one. The certificate is made when the folder has none; without a folder it lives as
    // long as the object. False with a reason in error() when the port or the folder can't be used.
    bool start(quint16 port = 0, const QString& certificateFolder = {});
    QString error() const;
    bool isRunning() const;
    quint16 port() const;
    // "https://localhost:8443/files/a", with the scheme that is wanted.
    QString url(const QString& path = "/", const QString& scheme = "https") const;
    // Has this process trust the certificate, for every connection that is made from now on.
    void trustCertificate() const;

    // Answers a method ("GET" also answers "HEAD") on a path and, when that ends in "/", on everything below
    // it. The longest path that fits answers; a later handler replaces an earlier one.
    void on(const QByteArray& method, const QString& path, const QString& purpose, const Handler& handler);

    // A value of the product file with which programs find these servers: %1 is "https://localhost:8443", %2
    // is "localhost:8443", and %3 stands for a %1 that is the value's own.
    void setProductValue(const QString& group, const QString& key, const QString& value);
    // One that takes time to make and is made when it is wanted.
    void setProductValue(const QString& group, const QString& key, const std::function<QString()>& value);
    // All of them, as a product file has them.
    QByteArray productText() const;

    // The next answers on this path, or below it when it ends in "/", go wrong.
    void spoil(const QString& path, const Fault& fault, int times = 1);
    // All answers are right again.
    void heal();
    // Unplugged, all connections break and new ones do at once.
    void setPlugged(bool isPlugged);
    bool isPlugged() const;

    // What was asked so far, on this path or below it when it ends in "/".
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
