#include "platform/krt/checksum.h"

#include <array>

namespace krt::checksum {

namespace {

// Eight tables, so that eight bytes are taken at a time.
using Tables = std::array<std::array<quint32, 256>, 8>;

constexpr Tables makeTables()
{
    constexpr quint32 polynomial = 0xedb88320;
    Tables tables{};
    for (quint32 byte = 0; byte < 256; ++byte) {
        quint32 value = byte;
        for (int bit = 0; bit < 8; ++bit)
            value = (value >> 1) ^ (value & 1 ? polynomial : 0);
        tables[0][byte] = value;
    }
    for (size_t table = 1; table < tables.size(); ++table) {
        for (size_t byte = 0; byte < 256; ++byte)
            tables[table][byte] = (tables[table - 1][byte] >> 8) ^ tables[0][tables[table - 1][byte] & 0xff];
    }
    return tables;
}

constexpr Tables CrcTables = makeTables();

} // namespace

quint32 checksum32_safe(const void* bytes, qint64 size)
{
    const auto* data = static_cast<const uchar*>(bytes);
    quint32 value = 0xffffffff;
    for (; size >= 8; size -= 8, data += 8) {
        const quint32 low = value ^ (data[0] | data[1] << 8 | data[2] << 16 | quint32(data[3]) << 24);
        value = CrcTables[7][low & 0xff] ^ CrcTables[6][(low >> 8) & 0xff] ^
                CrcTables[5][(low >> 16) & 0xff] ^ CrcTables[4][low >> 24] ^ CrcTables[3][data[4]] ^
                CrcTables[2][data[5]] ^ CrcTables[1][data[6]] ^ CrcTables[0][data[7]];
    }
    for (; size > 0; --size, ++data)
        value = (value >> 8) ^ CrcTables[0][(value ^ *data) & 0xff];
    return ~value;
}

} // namespace krt::checksum
