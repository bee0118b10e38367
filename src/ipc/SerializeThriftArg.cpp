#include "ipc/SerializeThriftArg.h"

#include <thrift/TBase.h>
#include <thrift/protocol/TBinaryProtocol.h>
#include <thrift/transport/TBufferTransports.h>

using apache::thrift::protocol::TBinaryProtocol;
using apache::thrift::transport::TMemoryBuffer;

std::string serializeThriftArg(const apache::thrift::TBase* message)
{
    if (!message)
        return {};
    const auto buffer = std::make_shared<TMemoryBuffer>();
    TBinaryProtocol protocol(buffer);
    message->write(&protocol);
    return buffer->getBufferAsString();
}

bool readThriftArg(const std::string& bytes, apache::thrift::TBase& message)
{
    // The buffer is only read.
    auto* const start = reinterpret_cast<std::uint8_t*>(const_cast<char*>(bytes.data()));
    TBinaryProtocol protocol(std::make_shared<TMemoryBuffer>(start, std::uint32_t(bytes.size())));
    try {
        message.read(&protocol);
        return true;
    } catch (const apache::thrift::TException&) {
        return false;
    }
}
