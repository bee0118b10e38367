#pragma once

#include <thrift/async/TAsyncProtocolProcessor.h>
#include <thrift/transport/TBufferTransports.h>

#include <QByteArray>
#include <QDataStream>
#include <QtEndian>

#include <functional>
#include <memory>

// The format of the frames that are sent through a pipe, written independently of the library.

constexpr quint32 ServersCall = 0xf0000000;

inline QByteArray frame(quint32 type, quint32 id, const QByteArray& payload, quint32 reserved = 0)
{
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    stream.setByteOrder(QDataStream::LittleEndian);
    stream.writeRawData("kipc", 4);
    stream << quint32(20 + payload.size()) << type << id << reserved;
    return bytes + payload;
}

// Returns a frame whose header contains another length than that of the payload.
inline QByteArray frameClaiming(quint32 length, const QByteArray& payload)
{
    QByteArray bytes = frame(0, 1, payload);
    qToLittleEndian(length, bytes.data() + 4);
    return bytes;
}

using Buffer = apache::thrift::transport::TMemoryBuffer;

inline void fill(Buffer& buffer, const QByteArray& text)
{
    buffer.write(reinterpret_cast<const uchar*>(text.constData()), quint32(text.size()));
}

// Calls work with the text of each message, and with a function that sends a response.
class TextProcessor : public apache::thrift::async::TAsyncProtocolProcessor
{
public:
    using Answer = std::function<void(const QByteArray&)>;
    using Work = std::function<void(const QByteArray&, const Answer&)>;

    explicit TextProcessor(Work work)
        : TAsyncProtocolProcessor(nullptr, nullptr)
        , m_work(std::move(work))
    {}

    void process(std::function<void(bool)> done,
                 std::shared_ptr<apache::thrift::transport::TBufferBase> input,
                 std::shared_ptr<apache::thrift::transport::TBufferBase> output) override
    {
        const std::string text = std::static_pointer_cast<Buffer>(input)->getBufferAsString();
        m_work(QByteArray::fromStdString(text), [done, output](const QByteArray& answer) {
            fill(static_cast<Buffer&>(*output), answer);
            done(true);
        });
    }

private:
    const Work m_work;
};
