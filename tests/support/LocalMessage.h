#pragma once

#include "web/bridge/nativex/WarShmBuffer.h"

#include <QByteArray>

namespace support {

// A message for another process that isn't sent, so that the test can read what was written.
class LocalMessage : public WarShmBuffer
{
public:
    explicit LocalMessage(const QByteArray& bytes = {})
        : bytes(bytes)
    {}

    const char* readBuffer(quint32* length) override
    {
        *length = quint32(bytes.size());
        return bytes.constData();
    }
    char* writeBuffer(quint32 length) override
    {
        bytes.resize(int(length));
        return bytes.data();
    }

    QByteArray bytes;
};

} // namespace support
