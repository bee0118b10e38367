/*
 * Serves one client on a thread of its own. The constructor moves the connection to that thread,
 * and initialize() then hands the pipe to the socket. Received bytes go through the frame reader
 * to the processor, or to the receivedBuffer signal if they answer a call by the server. Responses
 * come back through AnswerPath, which posts them to the connection's thread while the connection
 * exists. Anything that ends the connection leads to finish(), which only emits a signal, so the
 * owner decides when to delete it. The private part can outlive the public object.
 */
#include "ipc/KIPCServerConnection.h"

#include "ipc/IKxLocalSocketNotify.h"
#include "ipc/KIPCFrame.h"
#include "ipc/KIPCPendingCalls.h"
#include "ipc/KLocalSocket.h"
#include "platform/LocalPipe.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/ThreadsAtEnd.h"

#include <thrift/async/TAsyncProtocolProcessor.h>
#include <thrift/transport/TBufferTransports.h>

#include <QCoreApplication>
#include <QThread>

#include <atomic>
#include <mutex>
#include <utility>

using apache::thrift::async::TAsyncProtocolProcessor;
using apache::thrift::transport::TMemoryBuffer;

namespace {

constexpr char LogTag[] = "Thrift IPC";

// Sends responses to the client. Processors may keep it longer than the connection exists.
struct AnswerPath
{
    // Recursive, because sending may delete the connection.
    std::recursive_mutex mutex;
    // Null once the destructor has begun. Read and changed only with the mutex locked.
    KIPCServerConnection* connection;
};

} // namespace

struct KIPCServerConnection::KIPCServerConnectionPrivate : IKxLocalSocketNotify
{
    // Closes the pipe when the thread that uses it ends.
    class Thread : public QThread
    {
    public:
        explicit Thread(KIPCServerConnectionPrivate& connection)
            : m_connection(connection)
        {}

    protected:
        void run() override
        {
            exec();
            // The last responses may still be posted to this thread, or not have been written.
            QCoreApplication::sendPostedEvents();
            // Gives the client up to 2000 ms to take the last frames. Closing first would lose
            // what is still unwritten.
            m_connection.socket.waitForBytesWritten(KIPCFrame::LongestWaitAtEnd);
            m_connection.closeSocket();
        }

    private:
        KIPCServerConnectionPrivate& m_connection;
    };

    KIPCServerConnectionPrivate(KIPCServerConnection* q,
                                const std::shared_ptr<TAsyncProtocolProcessor>& processor, quintptr pipe)
        : connection(q)
        , processor(processor)
        , pipe(pipe)
        , answers(std::make_shared<AnswerPath>())
    {
        answers->connection = q;
    }
    virtual ~KIPCServerConnectionPrivate()
    {
        // Without initialize(), the socket has never received the pipe, so it must be closed here.
        if (!isAdopted)
            platform::closePipe(int(pipe));
    }

    void closeSocket()
    {
        socket.disconnectFromServer();
        socket.term();
    }

    // May run more than once, for example for a goodbye and a later socket error. Receivers of the
    // signal must cope with that.
    void finish()
    {
        hasFinished = true;
        if (connection)
            Q_EMIT connection->connectionFinished();
    }

    // Ends the connection if a frame couldn't be written, as the client would otherwise miss a
    // message without noticing.
    void finishUnless(bool isWritten)
    {
        if (isWritten)
            return;
        KxLoggerLite::writeError(LogTag, "KIPCServerConnectionPrivate::sendMessage: Not enqueued");
        finish();
    }

    void process(const KIPCFrame& frame)
    {
        std::shared_ptr<TMemoryBuffer> input = frame.buffer;
        // A large payload already has its own buffer and is used without a copy. A small one lies
        // in the reader's memory, which is valid only until the reader is used again, so it is
        // copied for processors that respond later.
        if (!input) {
            input = emptyBuffer(lastInput);
            load(*input, frame.payload, frame.payloadSize);
        }
        // The answer function shares this buffer. While a response is pending, emptyBuffer()
        // therefore returns a different one for the next call.
        const std::shared_ptr<TMemoryBuffer> output = emptyBuffer(lastOutput);
        // Copies the ID, because the frame is gone when a late response arrives. A call with ID 7
        // gets its response with ID 7, even if call 8 is answered first.
        const auto answer = [path = answers, output, id = quint32(frame.header.m_seqId)](bool) {
            const std::shared_ptr<AnswerPath> way = path; // the processor may delete this function
            const std::lock_guard lock(way->mutex);
            // The output is empty if there is no response.
            if (way->connection && output->available_read() > 0) {
                // Runs at once on the connection's thread, otherwise it is posted there. The lock
                // keeps the destructor from proceeding in the meantime.
                QMetaObject::invokeMethod(way->connection, [connection = way->connection, output, id] {
                    connection->sendMessage(output, id);
                });
            }
        };
        try {
            processor->process(answer, input, output);
        } catch (const std::exception& exception) {
            KxLoggerLite::writeError(LogTag,
                                     "KIPCServerConnectionPrivate: " + QString::fromUtf8(exception.what()));
        }
    }

    void handle(const KIPCFrame& frame)
    {
        // Both the ID and the whole payload must match. Any other payload with ID 0 is handled by
        // its type.
        const bool isGoodbye =
            frame.header.m_seqId == 0 &&
            QByteArray::fromRawData(frame.payload, int(frame.payloadSize)) == KIPCFrame::Goodbye;
        if (isGoodbye) {
            KxLoggerLite::writeInfo(LogTag, "KIPCServerConnectionPrivate: Peer requests to close");
            finish();
        } else if (frame.header.m_type == KIPCFrameHeader::ReverseType) {
            // This constructor copies the bytes, which a receiver on another thread needs, since
            // the reader may have reused its memory by then.
            Q_EMIT connection->receivedBuffer(QByteArray(frame.payload, int(frame.payloadSize)),
                                              frame.header.m_seqId);
        } else {
            process(frame);
        }
    }

    void onConnected() override {}
    void onDisconnected() override {}
    void onStateChanged(LocalSocketState) override {}
    void onError(LocalSocketError error) override
    {
        if (!endsConnection(error))
            return;
        KxLoggerLite::writeError(LogTag, QString("KIPCServerConnectionPrivate on Error %1").arg(int(error)));
        finish();
    }
    void onRecvData(const char* data, quint32 size) override
    {
        // Drops further data, because other code may keep the connection for a while.
        if (hasFinished)
            return;
        reader.append(data, size);
        // The limit of 0x2000000 bytes is 32 MiB and applies to all bytes not yet taken out, even
        // if they belong to several frames. After finish(), the loop below doesn't start.
        if (reader.size() > KIPCFrame::LargestToServer) {
            KxLoggerLite::writeError(LogTag, "Client sent too large data");
            finish();
        }
        // One piece of data can contain several frames. Both conditions are tested again after
        // each, because handling a frame may finish or delete the connection.
        while (!hasFinished && connection) {
            KIPCFrame frame;
            switch (reader.next(frame)) {
            case KIPCFrameReader::NeedsMore:
                // Lets the socket write the rest of a large payload directly into its buffer. If
                // there is none, this passes null and 0.
                socket.receiveInto(reader.place());
                return;
            case KIPCFrameReader::WrongMagic:
                KxLoggerLite::writeError(LogTag, "Wrong m_magicFlags" + frame.header.magicText());
                // The break leaves only the switch. The loop ends because finish() has set
                // hasFinished.
                finish();
                break;
            case KIPCFrameReader::BadLength:
                KxLoggerLite::writeError(LogTag, "Bad Length");
                finish();
                break;
            case KIPCFrameReader::Complete:
                handle(frame);
            }
        }
    }

    // The connection, or null after it has been deleted on its own thread, which is then still running this
    // code.
    KIPCServerConnection* connection;
    const std::shared_ptr<TAsyncProtocolProcessor> processor;
    const quintptr pipe;
    const std::shared_ptr<AnswerPath> answers;
    KLocalSocket socket{this};
    // Whether initialize() has run, so that the destructor no longer closes the pipe itself.
    bool isAdopted = false;
    bool hasFinished = false;
    // Goes into the reserved field of each header that sendMessage() writes, including
    // notifications.
    quint32 answerCount = 0;
    // Atomic, because IDs can be requested on any thread. The first ID given out is 2.
    std::atomic<quint32> lastCallId = 1;
    KIPCFrameReader reader;
    std::shared_ptr<TMemoryBuffer> lastInput;
    std::shared_ptr<TMemoryBuffer> lastOutput;
    Thread thread{*this};
};

KIPCServerConnection::KIPCServerConnection(const std::shared_ptr<TAsyncProtocolProcessor>& processor,
                                           quintptr pipe)
    : d(std::make_unique<KIPCServerConnectionPrivate>(this, processor, pipe))
{
    moveToThread(&d->thread);
    d->thread.start();
    KxLoggerLite::writeInfo(
        LogTag, QString("KIPCServerConnection: thread is running %1").arg(int(d->thread.isRunning())));
}

KIPCServerConnection::~KIPCServerConnection()
{
    {
        // Waits for a response that is just being passed on. Later ones find null and are dropped.
        const std::lock_guard lock(d->answers->mutex);
        d->answers->connection = nullptr;
    }
    d->socket.setDetached(true);
    d->thread.quit();
    if (QThread::currentThread() != &d->thread) {
        // Processes events while waiting, because the processor may be waiting for the GUI thread.
        const auto hasEnded = [this](int milliseconds) { return d->thread.wait(ulong(milliseconds)); };
        if (!corvane::awaitThreads(hasEnded, "KIPCServerConnection")) {
            // The thread is still running and uses the private part, so that must stay. Clearing
            // the pointer keeps it from using the deleted connection.
            d->connection = nullptr;
            d.release(); // never deleted
        }
    } else {
        // The processor has released the last reference on this thread, which can't wait for itself.
        d->connection = nullptr;
        KIPCServerConnectionPrivate* const rest = d.release();
        // The application object as context moves the deletion to its thread. The signal is
        // emitted shortly before the thread ends, hence the wait() before deleting.
        QObject::connect(&rest->thread, &QThread::finished, QCoreApplication::instance(), [rest] {
            rest->thread.wait();
            delete rest;
        });
    }
    KxLoggerLite::writeInfo(LogTag, "KIPCServerConnection::~KIPCServerConnection");
}

bool KIPCServerConnection::good() const
{
    return d->socket.state() == LocalSocketState::Connected;
}

quint32 KIPCServerConnection::nextCallId()
{
    quint32 last = d->lastCallId;
    // If another thread was faster, the exchange fails and loads the current value into `last`.
    // When two threads both read 5, one returns 6 and the other retries and returns 7. After
    // 0xffffffff comes 1.
    while (!d->lastCallId.compare_exchange_weak(last, callIdAfter(last))) {
    }
    return callIdAfter(last);
}

void KIPCServerConnection::initialize()
{
    if (std::exchange(d->isAdopted, true))
        return;
    // The order matters: init() passes on the receiver of notifications, which must be known
    // before the pipe delivers data.
    d->socket.init();
    d->socket.setSocketDescriptor(d->pipe);
    d->socket.startReading();
}

void KIPCServerConnection::terminate()
{
    d->closeSocket();
}

void KIPCServerConnection::sendMessage(Buffer message, quint32 id)
{
    if (good())
        d->finishUnless(writeFrame(d->socket, KIPCFrameHeader::ForwardType, id, d->answerCount++, *message));
    else
        KxLoggerLite::writeInfo(LogTag, "sendMessage disconnected");
}

// The ID isn't needed here, because the frame's header already contains it.
void KIPCServerConnection::sendBuffer(const QByteArray& frame, quint32)
{
    if (good())
        d->finishUnless(writeFrame(d->socket, frame));
    else
        KxLoggerLite::writeInfo(LogTag, "sendMessage disconnected");
}

quintptr KIPCServerConnection::getSocketDescriptor() const
{
    return d->pipe;
}

#include "moc_KIPCServerConnection.cpp"
