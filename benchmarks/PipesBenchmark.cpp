/*
 * Measures round trips over three kinds of local connection, each with a small and a large
 * message. In each benchmark the other side runs in this process, and the next message is sent
 * only after the whole answer to the previous one has arrived. The sizes, the size of the answer
 * and the byte count come from shared helpers, so the three do the same work and differ only in
 * the transport. The table at the end pairs the channel with each of the other two.
 */
#include "Beside.h"
#include "ipc/KIPCClientChannel.h"
#include "ipc/KIPCServerConnection.h"
#include "ipc/KLocalServer.h"

#include <benchmark/benchmark.h>

#include <thrift/async/TAsyncProtocolProcessor.h>
#include <thrift/transport/TBufferTransports.h>

#include <QEventLoop>
#include <QLocalServer>
#include <QLocalSocket>
#include <QThread>

#include <cstring>
#include <thread>

#include <sys/socket.h>
#include <unistd.h>

// Sends small messages that are sent back, one after the other, and large ones that are confirmed by one
// byte, to another thread. Compares a channel, QLocalSocket and a plain socket.

namespace {

using apache::thrift::transport::TBufferBase;
using Buffer = apache::thrift::transport::TMemoryBuffer;

constexpr int Small = 100;
constexpr int Large = 1'000'000;

void setSizes(benchmark::internal::Benchmark* benchmark)
{
    // Real time is used because much of a round trip is spent waiting for the other side, which
    // the processor time of this thread wouldn't show.
    benchmark->Arg(Small)->Arg(Large)->UseRealTime();
}

int answerSize(int messageSize)
{
    // A message of 100 bytes is answered with 100 bytes, one of 1,000,000 with a single byte.
    return messageSize == Small ? Small : 1;
}

void countBytes(benchmark::State& state)
{
    // Only the message counts, not the answer: a large round trip adds 1,000,000 bytes, not
    // 1,000,001.
    state.SetBytesProcessed(state.iterations() * state.range(0));
}

class Answers : public apache::thrift::async::TAsyncProtocolProcessor
{
public:
    Answers()
        : TAsyncProtocolProcessor(nullptr, nullptr)
    {}

    void process(std::function<void(bool)> done, std::shared_ptr<TBufferBase> input,
                 std::shared_ptr<TBufferBase> output) override
    {
        uchar* bytes = nullptr;
        quint32 size = 0;
        // The cast needs the input to be a memory buffer. getBuffer then lends its bytes without
        // copying them, so they are written to the output before done is called.
        static_cast<Buffer&>(*input).getBuffer(&bytes, &size);
        output->write(bytes, quint32(answerSize(int(size))));
        done(true);
    }
};

class Server : public KLocalServer
{
public:
    using KLocalServer::KLocalServer;

protected:
    std::shared_ptr<KIPCServerConnection> createConnection(quintptr pipe) override
    {
        return std::make_shared<KIPCServerConnection>(std::make_shared<Answers>(), pipe);
    }
};

} // namespace

static void PipeChannel(benchmark::State& state)
{
    Server server("benchmark");
    server.serve();
    KIPCClientChannel channel(nullptr);
    channel.connectToServer(L"benchmark");
    const quint32 size = quint32(state.range(0));
    Buffer call;
    // getWritePtr makes room but doesn't count the bytes as written; wroteBytes in send does that.
    // So the message is filled only once, outside the measured time.
    std::memset(call.getWritePtr(size), 'x', size);
    Buffer answer;
    QEventLoop loop;
    const auto send = [&] {
        call.wroteBytes(size);
        // The callback ends the loop, which turns the asynchronous call into one that is waited
        // for.
        channel.sendAndRecvMessage([&loop] { loop.quit(); }, &call, &answer);
        loop.exec();
    };
    // The first call isn't timed, so work that is needed only once stays out of the result.
    send();
    for (auto _ : state)
        send();
    if (answer.available_read() != quint32(answerSize(int(size))))
        state.SkipWithError("no answer");
    countBytes(state);
}
BENCHMARK(PipeChannel)->Apply(setSizes);

static void QtLocalSocket(benchmark::State& state)
{
    const int size = int(state.range(0));
    QThread thread;
    auto* server = new QLocalServer;
    // The process number keeps two benchmarks that run at the same time from using the same name.
    const QString name = QString("corvane-benchmark-%1").arg(::getpid());
    server->listen(name);
    // With the server as context object, the lambda below runs in the server's thread, and the
    // client sockets are made there too.
    server->moveToThread(&thread);
    QObject::connect(server, &QLocalServer::newConnection, server, [server, size] {
        QLocalSocket* client = server->nextPendingConnection();
        QObject::connect(client, &QLocalSocket::readyRead, client, [client, size] {
            // A large message arrives in several parts, and readyRead may come for each. Answering
            // before all of it is there would send more than one answer per message.
            if (client->bytesAvailable() >= size)
                client->write(client->read(size).left(answerSize(size)));
        });
    });
    // The server belongs to the other thread, so it is deleted there as that thread finishes,
    // together with its client sockets.
    QObject::connect(&thread, &QThread::finished, server, &QObject::deleteLater);
    thread.start();

    QLocalSocket socket;
    socket.connectToServer(name);
    const QByteArray message(size, 'x');
    QEventLoop loop;
    QObject::connect(&socket, &QLocalSocket::readyRead, &loop, [&] {
        if (socket.bytesAvailable() >= answerSize(size))
            loop.quit();
    });
    for (auto _ : state) {
        socket.write(message);
        loop.exec();
        // Reading everything also empties the socket, so that the next round counts its answer
        // from zero.
        benchmark::DoNotOptimize(socket.readAll());
    }
    countBytes(state);
    thread.quit();
    // A QThread must not be destroyed while it runs.
    thread.wait();
}
BENCHMARK(QtLocalSocket)->Apply(setSizes);

static void BareSocket(benchmark::State& state)
{
    const int size = int(state.range(0));
    int ends[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0) {
        state.SkipWithError("no sockets");
        return;
    }
    // MSG_WAITALL waits for the full size of the vector, so the large message needs no loop for
    // its parts.
    const auto receive = [](int end, std::vector<char>& bytes) {
        return ::recv(end, bytes.data(), bytes.size(), MSG_WAITALL);
    };
    std::thread server([&] {
        std::vector<char> bytes(std::size_t(size), '\0');
        // Receiving gives 0 once the other end is shut down, and that ends the thread.
        while (receive(ends[1], bytes) > 0)
            ::send(ends[1], bytes.data(), std::size_t(answerSize(size)), 0);
    });
    const std::vector<char> message(std::size_t(size), 'x');
    std::vector<char> answer(std::size_t(answerSize(size)), '\0');
    for (auto _ : state) {
        ::send(ends[0], message.data(), message.size(), 0);
        receive(ends[0], answer);
    }
    countBytes(state);
    ::shutdown(ends[0], SHUT_RDWR);
    // Without the shutdown before it, the thread would still wait for a message and join would
    // never return.
    server.join();
    ::close(ends[0]);
    ::close(ends[1]);
}
BENCHMARK(BareSocket)->Apply(setSizes);

static const Beside besides[] = {
    {"A call to another program, bytes", "PipeChannel", "QLocalSocket", "QtLocalSocket"},
    {"A call to another program, bytes", "PipeChannel", "a bare socket", "BareSocket"},
};
