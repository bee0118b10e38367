#include "ipc/SerializeThriftArg.h"

#include <thrift/TBase.h>
#include <thrift/protocol/TBinaryProtocol.h>
#include <thrift/transport/TBufferTransports.h>

std::string serializeThriftArg(const apache::thrift::TBase* message)
{
    if (!message)
        return {};
    const auto buffer = std::make_shared<apache::thrift::transport::TMemoryBuffer>();
    apache::thrift::protocol::TBinaryProtocol protocol(buffer);
    message->write(&protocol);
    return buffer->getBufferAsString();
}
