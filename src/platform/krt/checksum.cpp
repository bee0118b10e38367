#include "platform/krt/checksum.h"

#include <zlib.h>

namespace krt::checksum {

quint32 checksum32_safe(const void* bytes, qint64 size)
{
    return quint32(::crc32_z(0, static_cast<const Bytef*>(bytes), z_size_t(size)));
}

} // namespace krt::checksum
