/*
 * Sends requests with the HTTP client to servers in the test's own process and checks what a
 * caller gets: body, headers and status, or the kind of error. The main fixture registers handlers
 * on a local server, and tests spoil some of its paths with cut or late answers before they fetch,
 * either blocking with fetch() or through signals with get() and an event loop. A plain socket
 * server that keeps its connections open serves the cases about reused connections and proxies.
 * The last test needs to destroy the application object itself, so it uses no fixture.
 */
#include "platform/download/HttpRequest.h"
#include "platform/FileDescriptor.h"
#include "support/GuiTest.h"
#include "support/LocalServers.h"

#include <QNetworkProxy>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>

#include <future>
#include <set>
#include <thread>

#include <net/if.h>
#include <netinet/in.h>
#include <sched.h>
#include <sys/ioctl.h>

namespace {

using namespace std::chrono_literals;
using platform::HttpAnswer;
using platform::HttpRequest;
using servers::Answer;
using servers::Fault;
using servers::Request;

class HttpRequestTest : public support::GuiTest
{
protected:
    HttpRequestTest()
    {
        for (const QByteArray method : {"GET", "POST", "PUT", "PATCH", "DELETE"})
            server.on(method, "/echo", "", [](const Request& request) {
                // The body alone tells which method arrived: a POST of "body" comes back as "POST
                // body", and an empty GET as "GET " with the space.
                return Answer{200, request.method + ' ' + request.body};
            });
    }

    // Follows redirections by default, whereas a request made from just an address leaves them to
    // the caller.
    http::Request to(const QString& path,
                     http::Request::Redirections redirections = http::Request::NotLessSafe) const
    {
        return {server.url(path), {}, redirections};
    }

    // Redirects the path to the address.
    void move(const QString& path, const QString& url, int status = 302)
    {
        for (const char* method : {"GET", "POST"})
            server.on(method, path, "", [=](const Request&) {
                return Answer{status, {}, {}, {{"Location", url.toUtf8()}}};
            });
    }

    HttpAnswer::Error errorOf(const QString& path) const { return HttpRequest(to(path)).fetch().error; }

    support::LocalServers server;
};

TEST_F(HttpRequestTest, SendsAllMethodsWithHeaders)
{
    http::Request request = to("/echo");
    // Both characters of the line break become spaces, so the rest can't start a header of its own
    // and the server reads one value with two spaces in it.
    request.setHeader("X-Sign", "a\r\nX-Other: b");
    request.setHeader("Cookie", "sid=1");
    // A null value isn't stored, hence two headers and not three.
    request.setHeader("X-Unknown", QByteArray());
    EXPECT_EQ(request.headers.size(), 2);
    for (const QByteArray method : {"GET", "POST", "PUT", "PATCH", "DELETE"}) {
        const HttpAnswer answer = HttpRequest(request).fetch(method, method == "GET" ? "" : "body");
        EXPECT_TRUE(answer.isGood()) << qPrintable(answer.errorText);
        EXPECT_EQ(answer.body, method + (method == "GET" ? " " : " body"));
    }
    const servers::Headers headers = server.requests("/echo").back().headers;
    EXPECT_EQ(headers.value("x-sign"), "a  X-Other: b");
    EXPECT_EQ(headers.value("cookie"), "sid=1");

    const HttpAnswer head = HttpRequest(to("/files/5.bin")).fetch("HEAD");
    EXPECT_EQ(head.header("content-length"), "5");
    EXPECT_TRUE(head.isGood() && head.body.isEmpty());
}

TEST_F(HttpRequestTest, SaysWhyThereIsNoAnswer)
{
    server.on("GET", "/refused", "", [](const Request&) { return Answer{403, "because"}; });
    const HttpAnswer refused = HttpRequest(to("/refused")).fetch();
    EXPECT_EQ(refused.error, HttpAnswer::Refused);
    EXPECT_EQ(refused.statusCode(), 403);
    // A refusing status still brings its body, so a caller can show the server's reason.
    EXPECT_EQ(refused.body, "because");

    for (const QString address : {"", "/path", "file:///etc/passwd"})
        EXPECT_EQ(HttpRequest(http::Request{address}).fetch().error, HttpAnswer::NotPossible);
    // The space would change the request line itself, so this counts as impossible and not as an
    // unknown method.
    EXPECT_EQ(HttpRequest(to("/echo")).fetch("GET /other").error, HttpAnswer::NotPossible);

    // The fault is used up before the same path is fetched with all its 300000 bytes further down.
    server.spoil("/files/", Fault::cut(1000));
    EXPECT_EQ(errorOf("/files/300000.bin"), HttpAnswer::Broken);

    HttpRequest large(to("/files/300000.bin"));
    // The limit is inclusive: 300000 bytes are one too many for 299999 and just fit 300000.
    large.setLargestAnswer(299999);
    EXPECT_EQ(large.fetch().error, HttpAnswer::TooLarge);
    large.setLargestAnswer(300000);
    EXPECT_EQ(large.fetch().body.size(), 300000);

    server.spoil("/echo", Fault::late(1h), 2);
    http::Request impatient = to("/echo");
    // This limits how long nothing may arrive, whereas setTimeout() below limits the request as a
    // whole.
    impatient.longestSilence = 50ms;
    EXPECT_EQ(HttpRequest(impatient).fetch().error, HttpAnswer::TimedOut);
    // Data that arrives slowly doesn't extend the time-out of the whole request.
    HttpRequest slow(to("/files/300000.bin?speed=1000"));
    slow.setTimeout(500ms);
    EXPECT_EQ(slow.fetch().error, HttpAnswer::TimedOut);

    servers::Servers stranger;
    ASSERT_TRUE(stranger.start());
    HttpRequest unknown(http::Request{stranger.url()});
    const HttpAnswer untrusted = unknown.fetch();
    EXPECT_EQ(untrusted.error, HttpAnswer::NotTrusted);
    EXPECT_THAT(untrusted.errorText.toStdString(), ::testing::HasSubstr("self-signed"));
    unknown.setCertificateVerified(false);
    // Which status comes back doesn't matter: one other than 0 shows that the exchange took place
    // once verification was off.
    EXPECT_NE(unknown.fetch().statusCode(), 0);

    server.setPlugged(false);
    EXPECT_EQ(errorOf("/echo"), HttpAnswer::NoConnection);
}

TEST_F(HttpRequestTest, CancelsRepliesWithEndlessHeaders)
{
    const auto many = [](int length) {
        servers::Headers headers;
        for (int i = 0; i < 300; ++i)
            headers["X-" + QByteArray::number(i)] = QByteArray(length, 'a');
        return headers;
    };
    // The 300 values come to 3000 bytes in the first case and to 300000 in the second, where the
    // client gives up before the head is complete. The error is then NoConnection and not
    // TooLarge, which the test above gets for a body.
    const std::pair<servers::Headers, HttpAnswer::Error> replies[] = {
        {many(10), HttpAnswer::NoError},
        {many(1000), HttpAnswer::NoConnection},
    };
    for (const auto& [headers, error] : replies) {
        // C++17 doesn't let a lambda capture a structured binding directly, so this makes a copy
        // of the same name.
        server.on("GET", "/headers", "", [headers = headers](const Request&) {
            return Answer{200, "", "", headers};
        });
        EXPECT_EQ(errorOf("/headers"), error) << headers.first().size();
    }
}

TEST_F(HttpRequestTest, FollowsRedirectionsAsFarAsItMay)
{
    support::LocalServers other;
    other.on("GET", "/target", "", [](const Request& request) { return Answer{200, request.method}; });
    move("/moved", other.url("/target"));
    move("/near", "/echo", 307);
    move("/round", "/round");
    move("/unsafe", other.url("/target", "http"));

    http::Request request = to("/moved");
    request.setHeader("Authorization", "secret");
    HttpRequest moved(request);
    const HttpAnswer answer = moved.fetch("POST", "body");
    // The 302 turns the POST into a GET, while the 307 below repeats the POST with its body.
    EXPECT_EQ(answer.body, "GET");
    EXPECT_EQ(answer.url, other.url("/target"));
    // The header was meant for the first server, so it must not travel on to another one.
    EXPECT_FALSE(other.requests("/target").back().headers.contains("authorization"));
    EXPECT_EQ(HttpRequest(to("/near")).fetch("POST", "body").body, "POST body");

    // A caller that signs requests can sign each redirected one.
    moved.setRedirectCheck([](http::Request& next) {
        // Changes made here go out with the redirected request. Returning false instead ends the
        // fetch as Refused, as the next check shows.
        next.setHeader("Authorization", "for " + next.url.path().toLatin1());
        return true;
    });
    EXPECT_TRUE(moved.fetch().isGood());
    EXPECT_EQ(other.requests("/target").back().headers.value("authorization"), "for /target");

    // Compared again at the end: the fetches in between must not reach the other server at all,
    // even where their error is the expected one.
    const size_t asked = other.requests().size();
    moved.setRedirectCheck([](http::Request&) { return false; });
    EXPECT_EQ(moved.fetch().error, HttpAnswer::Refused);
    EXPECT_EQ(errorOf("/unsafe"), HttpAnswer::Refused);
    EXPECT_EQ(errorOf("/round"), HttpAnswer::Refused);
    // The same step from one server to the other was allowed above under NotLessSafe.
    EXPECT_EQ(HttpRequest(to("/moved", http::Request::OnSameServer)).fetch().error, HttpAnswer::Refused);
    const HttpAnswer untouched = HttpRequest(http::Request{server.url("/moved")}).fetch();
    EXPECT_TRUE(untouched.isGood());
    EXPECT_EQ(untouched.header("Location"), other.url("/target").toUtf8());
    EXPECT_EQ(other.requests().size(), asked);
}

TEST_F(HttpRequestTest, BringsAStreamAsItArrives)
{
    HttpRequest request(to("/files/40000.bin?speed=40000"));
    request.setStreamed(true);
    int heads = 0;
    QObject::connect(&request, &HttpRequest::answered, [&] { ++heads; });
    QByteArray arrived;
    int parts = 0;
    QObject::connect(&request, &HttpRequest::received, [&](const QByteArray& part) {
        // The signal answered comes once and ahead of the first part, an order that receivers may
        // rely on.
        EXPECT_EQ(heads, 1);
        arrived += part;
        ++parts;
    });
    bool isFinished = false;
    QObject::connect(&request, &HttpRequest::finished, [&](const HttpAnswer& answer) {
        EXPECT_TRUE(answer.isGood() && answer.body.isEmpty());
        isFinished = true;
    });
    request.get();
    EXPECT_TRUE(waitFor([&] { return isFinished; }, 60000));
    EXPECT_GT(parts, 1);
    EXPECT_EQ(arrived, HttpRequest(to("/files/40000.bin")).fetch().body);
}

TEST_F(HttpRequestTest, HasAllItsTimeWhenItIsItsTurn)
{
    // Six unanswered requests take up the places that one server gets at a time, so a seventh has
    // to queue.
    constexpr size_t atOnce = 6;
    server.spoil("/echo", Fault::late(1h), atOnce);
    std::vector<std::unique_ptr<HttpRequest>> pending;
    for (size_t i = 0; i < atOnce; ++i) {
        pending.push_back(std::make_unique<HttpRequest>(to("/echo")));
        pending.back()->get();
    }
    ASSERT_TRUE(waitFor([this] { return server.requests("/echo").size() == atOnce; }, 60000));

    http::Request impatient = to("/echo");
    // Would run out at once if the time in the queue counted.
    impatient.longestSilence = 1ms;
    HttpRequest next(impatient);
    bool hasEnded = false;
    QObject::connect(&next, &HttpRequest::finished, [&] { hasEnded = true; });
    next.get();
    // The same time passes for a request to another server.
    support::LocalServers other;
    other.spoil("/", Fault::late(1h));
    impatient.url = other.url();
    EXPECT_EQ(HttpRequest(impatient).fetch().error, HttpAnswer::TimedOut);
    // Delivers a finished signal that may already be posted; without this, the next check could
    // pass too early.
    QCoreApplication::processEvents();
    EXPECT_FALSE(hasEnded);

    pending.clear();
    // The outcome is left open: with 1 ms of patience, next may end with an answer or with a
    // time-out.
    EXPECT_TRUE(waitFor([&] { return hasEnded; }, 60000));
}

TEST_F(HttpRequestTest, EndsWithItsOwnerAndWithTheProgram)
{
    server.spoil("/echo", Fault::late(1h), 2);
    auto* const request = new HttpRequest(to("/echo"));
    QObject::connect(request, &HttpRequest::finished, [] { FAIL(); });
    request->get();
    // Waiting for the server makes sure that the request is deleted while it is under way.
    ASSERT_TRUE(waitFor([this] { return !server.requests("/echo").empty(); }, 60000));
    delete request;

    // A slot may delete the request.
    QPointer<HttpRequest> second = new HttpRequest(to("/files/5.bin"));
    // The QPointer becomes null when its object is destroyed, which ends the wait below. Since the
    // sender is deleted during its own signal, HttpRequest must not touch its members after
    // emitting finished.
    QObject::connect(second, &HttpRequest::finished, [&] { delete second; });
    second->get();
    EXPECT_TRUE(waitFor([&] { return !second; }, 60000));
}

// A server that reads a request's head in one piece, and closes no connections.
class PlainServer : public QTcpServer
{
public:
    using Reader = std::function<void(QTcpSocket& connection, const QByteArray& head)>;

    explicit PlainServer(const Reader& reader)
    {
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, [this, reader] {
            // The sockets are children of the server and live as long as it does, so a reader may
            // keep pointers to them.
            QTcpSocket* const connection = nextPendingConnection();
            connect(connection, &QTcpSocket::readyRead, [=] { reader(*connection, connection->readAll()); });
        });
    }
    QString url(const QString& path) const
    {
        return QString("http://127.0.0.1:%1/%2").arg(serverPort()).arg(path);
    }
    static void answer(QTcpSocket& connection)
    {
        // The length tells the client where the answer ends, as the connection isn't closed.
        connection.write("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\ngood");
    }
};

class PlainServerTest : public support::GuiTest
{
protected:
    QByteArray fetch(const QString& url)
    {
        // The server answers from this thread's event loop, which waitFor() keeps going while the
        // blocking fetch() runs in another thread. Capturing url by reference holds, because get()
        // waits for that thread's result.
        std::future<HttpAnswer> answer =
            std::async(std::launch::async, [&] { return HttpRequest(http::Request{url}).fetch(); });
        EXPECT_TRUE(waitFor([&] { return answer.wait_for(0s) == std::future_status::ready; }));
        return answer.get().body;
    }
};

// Gives this process a network of its own. Without root's rights, this works only before the first thread.
struct OwnNetwork
{
    // Root can make a network namespace directly; other users need a user namespace along with it.
    // If both attempts fail, isOwn is false and the test skips itself.
    OwnNetwork()
        : isOwn(::unshare(CLONE_NEWNET) == 0 || ::unshare(CLONE_NEWUSER | CLONE_NEWNET) == 0)
    {
        ifreq adapter = {{"lo"}, {}};
        adapter.ifr_flags = IFF_UP;
        if (isOwn)
            change(SIOCSIFFLAGS, adapter);
    }
    static void addAddress()
    {
        ifreq adapter = {{"lo:1"}, {}};
        auto& address = reinterpret_cast<sockaddr_in&>(adapter.ifr_addr);
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(0x7f000009);
        change(SIOCSIFADDR, adapter);
    }
    const bool isOwn;

private:
    static void change(ulong what, ifreq& adapter)
    {
        // The ioctl needs a socket just to reach the network settings, and it must be one made
        // after unshare() to reach those of the new network.
        const platform::FileDescriptor socket(::socket(AF_INET, SOCK_DGRAM, 0));
        ASSERT_EQ(::ioctl(socket, what, &adapter), 0);
    }
};

// Bases are constructed in the order given here. OwnNetwork has to stay first, so that the process
// changes its network before the GUI fixture can start threads.
class MovedComputerTest : public OwnNetwork, public PlainServerTest
{};

TEST_F(MovedComputerTest, UsesNewConnectionsAndKeepsPendingRequests)
{
    if (!isOwn)
        GTEST_SKIP() << "This system doesn't allow networks of one's own.";
    QTcpSocket* pending = nullptr;
    std::set<QTcpSocket*> dead; // after their first request
    // A connection answers its first request and is silent from then on, as if the network under
    // it were gone. The second fetch below therefore succeeds just over a new connection.
    const PlainServer server([&](QTcpSocket& connection, const QByteArray& head) {
        if (head.startsWith("GET /pending "))
            pending = &connection;
        else if (dead.insert(&connection).second)
            PlainServer::answer(connection);
    });
    HttpRequest request({server.url("pending")});
    QByteArray late;
    QObject::connect(&request, &HttpRequest::finished, [&](const HttpAnswer& answer) { late = answer.body; });
    request.get();
    ASSERT_TRUE(waitFor([&] { return pending; }));
    EXPECT_EQ(fetch(server.url("")), "good");
    addAddress();
    EXPECT_EQ(fetch(server.url("")), "good");
    // Dropping every connection when the address changed would have lost this answer, which comes
    // over the old one.
    PlainServer::answer(*pending);
    EXPECT_TRUE(waitFor([&] { return late == "good"; }));
}

TEST_F(PlainServerTest, SignsInToAProxy)
{
    // A request without the name and password gets a 407, upon which the client repeats it with
    // those of the proxy setting.
    const PlainServer proxy([](QTcpSocket& connection, const QByteArray& head) {
        if (head.contains("Proxy-Authorization: Basic " + QByteArray("user:secret").toBase64()))
            PlainServer::answer(connection);
        else
            connection.write("HTTP/1.1 407 Sign in\r\nProxy-Authenticate: Basic realm=\"proxy\"\r\n"
                             "Content-Length: 0\r\n\r\n");
    });
    QNetworkProxy::setApplicationProxy(
        {QNetworkProxy::HttpProxy, "127.0.0.1", proxy.serverPort(), "user", "secret"});
    EXPECT_EQ(fetch("http://corvane.example/"), "good");
}

TEST(HttpRequestAtTheEnd, WhoeverWaitsHearsThatTheProgramEnds)
{
    support::LocalServers server;
    server.on("GET", "/moved", "", [](const Request&) {
        return Answer{302, {}, {}, {{"Location", "/robots.txt"}}};
    });
    HttpAnswer answer;
    HttpAnswer late;
    // These two promises hold the second thread inside its redirect check, between two requests,
    // while the application object is destroyed.
    std::promise<void> isMoved;
    std::promise<void> hasEnded;
    std::thread waiting;
    std::thread beginning;
    {
        int count = 1;
        char name[] = "tests";
        char* arguments[] = {name, nullptr};
        const QCoreApplication application(count, arguments);
        server.spoil("/robots.txt", Fault::late(1h));
        waiting = std::thread(
            [&] { answer = HttpRequest(http::Request{server.url("/robots.txt", "http")}).fetch(); });
        // Once the server has the request, the first thread is surely waiting when the application
        // ends.
        while (server.requests("/robots.txt").empty())
            std::this_thread::yield();
        beginning = std::thread([&] {
            HttpRequest request({server.url("/moved", "http"), {}, http::Request::NotLessSafe});
            request.setRedirectCheck([&](http::Request&) {
                isMoved.set_value();
                hasEnded.get_future().wait();
                return true;
            });
            late = request.fetch();
        });
        isMoved.get_future().wait();
    }
    // The second thread now goes on to the redirected address without an application, and fetch()
    // has to return an error rather than wait for good.
    hasEnded.set_value();
    // The threads write answer and late, so both are joined before these are read.
    waiting.join();
    beginning.join();
    EXPECT_EQ(answer.error, HttpAnswer::NotPossible);
    EXPECT_EQ(late.error, HttpAnswer::NotPossible);
}

} // namespace
