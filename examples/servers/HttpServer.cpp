#include "servers/HttpServer.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <set>
#include <thread>

#include <httplib.h>

namespace servers {

namespace {

using namespace std::chrono_literals;

// Runs each connection on a thread of its own, because a connection can wait long for its next request, and a
// delayed response blocks its thread.
class ThreadForEach : public httplib::TaskQueue
{
public:
    void enqueue(std::function<void()> work) override
    {
        const std::lock_guard lock(m_mutex);
        ++m_running;
        std::thread([this, work = std::move(work)] {
            work();
            const std::lock_guard end(m_mutex);
            --m_running;
            m_ended.notify_all();
        }).detach();
    }

    void shutdown() override
    {
        std::unique_lock lock(m_mutex);
        m_ended.wait(lock, [this] { return m_running == 0; });
    }

private:
    std::mutex m_mutex;
    std::condition_variable m_ended;
    int m_running = 0;
};

// Reduces the body to the range that the client has requested. Leaves it whole if the client has another
// version of it or requests several ranges.
void takeRange(const Request& request, Answer& answer)
{
    const QByteArray range = request.headers.value("range");
    const QByteArray version = request.headers.value("if-range");
    const bool isSame = version.isEmpty() || version == answer.headers.value("ETag") ||
                        version == answer.headers.value("Last-Modified");
    if (answer.status != 200 || answer.headers.value("Accept-Ranges") != "bytes" || !isSame ||
        !range.startsWith("bytes=") || range.contains(','))
        return;
    const QByteArray first = range.mid(6, range.indexOf('-') - 6);
    const QByteArray last = range.mid(range.indexOf('-') + 1);
    const qint64 size = answer.body.size();
    const qint64 from = first.isEmpty() ? std::max<qint64>(0, size - last.toLongLong()) : first.toLongLong();
    const qint64 to = first.isEmpty() || last.isEmpty() ? size - 1 : std::min(last.toLongLong(), size - 1);
    if (from > to) {
        answer = {416};
        answer.headers = {{"Content-Range", "bytes */" + QByteArray::number(size)}};
        return;
    }
    answer.status = 206;
    answer.headers.insert("Content-Range", QByteArray("bytes %1-%2/%3")
                                               .replace("%1", QByteArray::number(from))
                                               .replace("%2", QByteArray::number(to))
                                               .replace("%3", QByteArray::number(size)));
    answer.body = answer.body.mid(int(from), int(to - from + 1));
}

Request requestOf(const httplib::Request& asked, bool isSecure)
{
    Request request;
    request.method = QByteArray::fromStdString(asked.method);
    request.path = QString::fromStdString(asked.path);
    const QByteArray target = QByteArray::fromStdString(asked.target);
    if (target.contains('?'))
        request.query = QUrlQuery(QString::fromUtf8(target.mid(target.indexOf('?') + 1)));
    for (const auto& [name, value] : asked.headers)
        request.headers.insert(QByteArray::fromStdString(name).toLower(), QByteArray::fromStdString(value));
    request.body = QByteArray::fromStdString(asked.body);
    request.base = (isSecure ? "https://" : "http://") + QString::fromUtf8(request.headers.value("host"));
    return request;
}

} // namespace

class HttpServer::Connection : public httplib::Stream
{
public:
    explicit Connection(socket_t socket)
        : m_socket(socket)
    {}

    bool greet(SSL_CTX* context)
    {
        char first = 0;
        constexpr char handshake = 0x16;
        if (::recv(m_socket, &first, 1, MSG_PEEK) != 1)
            return false;
        if (first != handshake)
            return true;
        m_tls.reset(SSL_new(context));
        SSL_set_fd(m_tls.get(), m_socket);
        return SSL_accept(m_tls.get()) == 1;
    }

    bool isSecure() const { return m_tls != nullptr; }
    bool isBroken() const { return m_isBroken; }
    // Closes the connection. Thread-safe: the thread that reads or writes notices it.
    void hangUp()
    {
        const std::lock_guard lock(m_mutex);
        m_isBroken = true;
        ::shutdown(m_socket, SHUT_RDWR);
        m_hungUp.notify_all();
    }
    void wait(std::chrono::milliseconds time)
    {
        std::unique_lock lock(m_mutex);
        m_hungUp.wait_for(lock, time, [this] { return m_isBroken.load(); });
    }

    // Sets how the next response is sent.
    void prepare(const Fault& fault, qint64 bytesPerSecond)
    {
        m_isHead = true;
        m_bytesLeft = fault.cutAfter;
        m_isSilent = fault.isSilent;
        m_bytesPerSecond = bytesPerSecond;
    }

    bool is_readable() const override { return !m_isBroken; }
    bool is_writable() const override { return !m_isBroken; }
    ssize_t read(char* data, size_t size) override
    {
        const ssize_t count = m_tls ? SSL_read(m_tls.get(), data, int(std::min<size_t>(size, INT_MAX)))
                                    : ::recv(m_socket, data, size, 0);
        return count > 0 ? count : end();
    }
    // httplib writes the head first, in one piece.
    ssize_t write(const char* data, size_t size) override
    {
        const bool isHead = std::exchange(m_isHead, false);
        const size_t step = isHead || !m_bytesPerSecond ? size : std::max<size_t>(1, m_bytesPerSecond / 20);
        for (size_t done = 0; done < size;) {
            size_t next = std::min(step, size - done);
            if (!isHead && m_bytesLeft >= 0)
                next = std::min(next, size_t(m_bytesLeft));
            if (m_isBroken || next == 0 || !send(data + done, next))
                return end();
            done += next;
            if (isHead)
                continue;
            if (m_bytesLeft >= 0)
                m_bytesLeft -= qint64(next);
            if (m_bytesPerSecond)
                wait(std::chrono::milliseconds(1000 * next / m_bytesPerSecond));
        }
        if (m_bytesLeft == 0)
            return end();
        return ssize_t(size);
    }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return m_socket; }

private:
    bool send(const char* data, size_t size)
    {
        while (size > 0) {
            const ssize_t count = m_tls ? SSL_write(m_tls.get(), data, int(std::min<size_t>(size, INT_MAX)))
                                        : ::send(m_socket, data, size, MSG_NOSIGNAL);
            if (count <= 0)
                return false;
            data += count;
            size -= size_t(count);
        }
        return true;
    }
    ssize_t end()
    {
        if (m_isSilent)
            wait(1h);
        hangUp();
        return -1;
    }

    const socket_t m_socket;
    std::unique_ptr<SSL, decltype(&SSL_free)> m_tls{nullptr, SSL_free};
    std::mutex m_mutex;
    std::condition_variable m_hungUp;
    std::atomic<bool> m_isBroken{false};
    bool m_isHead = true;
    qint64 m_bytesLeft = -1;
    bool m_isSilent = false;
    qint64 m_bytesPerSecond = 0;
};

class HttpServer::Listener : public httplib::Server
{
public:
    Listener(const Certificate& certificate, Answerer answerer)
        : m_answerer(std::move(answerer))
    {
        SSL_CTX_use_certificate(m_tls.get(), certificate.certificate.get());
        SSL_CTX_use_PrivateKey(m_tls.get(), certificate.key.get());

        new_task_queue = [] { return new ThreadForEach; };
        // httplib's own options would let a second server use the same port.
        set_socket_options([this](socket_t socket) {
            constexpr int yes = 1;
            ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
            m_socket = socket;
        });
        const auto answer = [this](const httplib::Request& asked, httplib::Response& response) {
            reply(asked, response);
        };
        Get(".*", answer).Post(".*", answer).Put(".*", answer).Delete(".*", answer).Patch(".*", answer);
    }

    bool start(quint16 port)
    {
        m_port = port ? (bind_to_port("127.0.0.1", port) ? port : -1) : bind_to_any_port("127.0.0.1");
        if (m_port < 0)
            return false;
        ::listen(m_socket, SOMAXCONN); // many clients may connect together
        m_thread = std::thread([this] { listen_after_bind(); });
        while (!is_running())
            std::this_thread::sleep_for(1ms);
        return true;
    }

    ~Listener() override
    {
        setPlugged(false);
        if (m_thread.joinable()) {
            stop();
            m_thread.join();
        }
    }

    int port() const { return m_port; }
    void setPlugged(bool isPlugged)
    {
        const std::lock_guard lock(m_mutex);
        m_isPlugged = isPlugged;
        if (!isPlugged) {
            for (Connection* connection : m_connections)
                connection->hangUp();
        }
    }
    bool isPlugged() const { return m_isPlugged; }

private:
    bool process_and_close_socket(socket_t socket) override
    {
        serve(socket);
        ::shutdown(socket, SHUT_RDWR);
        ::close(socket);
        return true;
    }

    void serve(socket_t socket)
    {
        Connection connection(socket);
        {
            const std::lock_guard lock(m_mutex);
            if (!m_isPlugged)
                return;
            m_connections.insert(&connection);
        }
        t_connection = &connection;
        bool isClosed = false;
        // The body's ranges are handled here and not by httplib.
        const auto prepare = [](httplib::Request& asked) {
            asked.ranges.clear();
            // A request without a length has no body. httplib would wait for the end of the connection.
            if (!asked.has_header("Content-Length") && !asked.has_header("Transfer-Encoding"))
                asked.set_header("Content-Length", "0");
        };
        if (connection.greet(m_tls.get())) {
            while (!isClosed && !connection.isBroken() &&
                   process_request(connection, false, isClosed, prepare)) {
            }
        }
        const std::lock_guard lock(m_mutex);
        m_connections.erase(&connection);
    }

    void reply(const httplib::Request& asked, httplib::Response& response)
    {
        Connection& connection = *t_connection;
        const Request request = requestOf(asked, connection.isSecure());
        auto [answer, fault] = m_answerer(request);
        connection.wait(fault.delay);
        if (fault.isMissing)
            connection.hangUp();
        if (fault.instead)
            answer = *fault.instead;
        takeRange(request, answer);
        connection.prepare(fault, answer.bytesPerSecond);

        response.status = answer.status;
        for (auto header = answer.headers.cbegin(); header != answer.headers.cend(); ++header)
            response.set_header(header.key().toStdString(), header.value().toStdString());
        if (answer.body.isEmpty())
            return;
        response.set_content_provider(
            size_t(answer.body.size()), answer.type.toStdString(),
            [body = answer.body](size_t offset, size_t length, httplib::DataSink& sink) {
                return sink.write(body.constData() + offset, length);
            });
    }

    static thread_local Connection* t_connection;

    const Answerer m_answerer;
    const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> m_tls{SSL_CTX_new(TLS_server_method()),
                                                                  SSL_CTX_free};
    socket_t m_socket = -1;
    int m_port = 0;
    std::thread m_thread;
    std::mutex m_mutex;
    std::set<Connection*> m_connections;
    std::atomic<bool> m_isPlugged{true};
};

thread_local HttpServer::Connection* HttpServer::Listener::t_connection = nullptr;

HttpServer::HttpServer(const Certificate& certificate, const Answerer& answerer)
    : m_listener(std::make_unique<Listener>(certificate, answerer))
{}

HttpServer::~HttpServer() = default;

bool HttpServer::listen(quint16 port)
{
    return m_listener->start(port);
}

quint16 HttpServer::port() const
{
    return quint16(m_listener->port());
}

void HttpServer::setPlugged(bool isPlugged)
{
    m_listener->setPlugged(isPlugged);
}

bool HttpServer::isPlugged() const
{
    return m_listener->isPlugged();
}

} // namespace servers
