#include "web/jsapi/SMBIOS.h"

#include "core/UsageEvents.h"
#include "platform/FirmwareTable.h"

#include <QtEndian>

namespace {

constexpr int HeaderLength = 8;
constexpr int ShortestStructure = 4;
constexpr int EndOfTable = 127;

quint32 lengthIn(const QByteArray& table)
{
    return table.size() < HeaderLength ? 0 : qFromLittleEndian<quint32>(table.constData() + 4);
}

} // namespace

const SMBIOS& SMBIOS::instance()
{
    static const SMBIOS machine = [] {
        const QByteArray table = platform::firmwareTable();
        const SMBIOS read(table);
        if (!read.isValid())
            corvane::postUsageEvent("kstartpage_webcomponent_getwmismbios",
                                    {{"buffersize", QString::number(table.size())},
                                     {"tablelength", QString::number(lengthIn(table))}});
        return read;
    }();
    return machine;
}

SMBIOS::SMBIOS(const QByteArray& table)
{
    const QByteArray structures = table.mid(HeaderLength, int(qMin(lengthIn(table), quint32(table.size()))));
    m_isValid = !structures.isEmpty() && quint32(structures.size()) == lengthIn(table);
    if (m_isValid) {
        majorVersion = uchar(table[1]);
        minorVersion = uchar(table[2]);
        revision = uchar(table[3]);
    }
    int begin = 0;
    while (m_isValid && begin + ShortestStructure <= structures.size()) {
        const int length = uchar(structures[begin + 1]);
        if (length < ShortestStructure || structures[begin] == EndOfTable)
            return;
        const int texts = begin + length;
        const int end = structures.indexOf(QByteArray(2, '\0'), texts);
        readStructure(structures.mid(begin, length), structures.mid(texts, end < 0 ? -1 : end - texts));
        if (end < 0)
            return;
        begin = end + 2;
    }
}

void SMBIOS::readStructure(const QByteArray& formatted, const QByteArray& texts)
{
    const struct
    {
        int type;
        int offset;
        QString& value;
    } fields[] = {
        {0, 4, biosVendor},         {0, 5, biosVersion},       {0, 8, biosReleaseDate},
        {1, 4, systemManufacturer}, {1, 5, systemProductName}, {1, 6, systemVersion},
        {1, 7, systemSerialNumber}, {1, 25, systemSku},        {1, 26, systemFamily},
        {2, 4, boardManufacturer},  {2, 5, boardProduct},      {2, 6, boardVersion},
        {2, 7, boardSerialNumber},  {2, 8, boardAssetTag},     {2, 10, boardLocation},
    };
    const QList<QByteArray> strings = texts.split('\0');
    for (const auto& [type, offset, value] : fields) {
        if (formatted[0] != type || offset >= formatted.size())
            continue;
        // The index begins with 1.
        const int number = uchar(formatted[offset]);
        value = number == 0 ? "" : QString::fromLocal8Bit(strings.value(number - 1, ""));
        if (value.isNull())
            value = "";
    }
    const auto release = [&](int offset) {
        return quint32(uchar(formatted[offset])) << 16 | uchar(formatted[offset + 1]);
    };
    if (formatted[0] == 0 && formatted.size() >= 22)
        biosRelease = release(20);
    if (formatted[0] == 0 && formatted.size() >= 24)
        controllerRelease = release(22);
    if (formatted[0] == 1 && formatted.size() >= 24)
        systemUuid = formatted.mid(8, 16);
}
