#include "support/LocalMessage.h"
#include "web/bridge/nativex/ValueEncoding.h"

#include <cstdlib>

namespace {

using Message = support::LocalMessage;

void require(bool condition)
{
    if (!condition)
        std::abort();
}

QByteArray readAndWrite(const QByteArray& bytes)
{
    Message received(bytes), sent;
    KJSVariantList values;
    require(readReply(received, values));
    require(writeRequest(values, sent));
    return sent.bytes;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uchar* data, std::size_t size)
{
    Message message(QByteArray(reinterpret_cast<const char*>(data), int(size)));
    KJSVariantList values;
    if (!readReply(message, values))
        return 0;
    // The first round loses pointers, which only the sender can use. After that, a message must stay
    // unchanged.
    const QByteArray settled = readAndWrite(readAndWrite(message.bytes));
    require(readAndWrite(settled) == settled);
    return 0;
}
