#include "platform/FirmwareTable.h"

#include "platform/SystemFiles.h"

#include <QFile>
#include <QtEndian>

#include <initializer_list>

namespace platform {

namespace {

QByteArray bytesOf(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

// A structure: its formatted part, which contains the numbers of its strings, and the strings after it.
class Structure
{
public:
    Structure(char type, int length)
        : m_bytes(length, '\0')
    {
        m_bytes[0] = type;
        m_bytes[1] = char(length);
        m_bytes[2] = type; // the handle, which only has to be unique
    }
    void setText(int offset, const QByteArray& text)
    {
        if (text.isEmpty())
            return;
        m_bytes[offset] = char(++m_count);
        m_texts += text + '\0';
    }
    void setByte(int offset, int value) { m_bytes[offset] = char(value); }
    QByteArray bytes() const { return m_bytes + (m_texts.isEmpty() ? QByteArray(1, '\0') : m_texts) + '\0'; }

private:
    QByteArray m_bytes;
    QByteArray m_texts;
    int m_count = 0;
};

QByteArray structuresFrom(const QString& folder)
{
    const auto text = [&](const char* name) { return systemFile(folder + name); };
    const auto filled = [&](char type, int length, std::initializer_list<std::pair<int, const char*>> texts) {
        Structure structure(type, length);
        for (const auto& [offset, name] : texts)
            structure.setText(offset, text(name));
        return structure;
    };
    if (text("sys_vendor").isEmpty() && text("board_vendor").isEmpty())
        return {};
    Structure bios = filled(0, 24, {{4, "bios_vendor"}, {5, "bios_version"}, {8, "bios_date"}});
    const QList<QByteArray> release = text("bios_release").split('.');
    bios.setByte(20, release.value(0).toInt());
    bios.setByte(21, release.value(1).toInt());
    return bios.bytes() +
           filled(1, 27,
                  {{4, "sys_vendor"},
                   {5, "product_name"},
                   {6, "product_version"},
                   {25, "product_sku"},
                   {26, "product_family"}})
               .bytes() +
           filled(2, 15,
                  {{4, "board_vendor"}, {5, "board_name"}, {6, "board_version"}, {8, "board_asset_tag"}})
               .bytes() +
           Structure(127, 4).bytes();
}

// Returns the major and minor version and the revision. There are two forms of the entry point.
QByteArray versionFrom(const QByteArray& entryPoint)
{
    if (entryPoint.startsWith("_SM3_"))
        return entryPoint.mid(7, 3);
    return entryPoint.startsWith("_SM_") ? entryPoint.mid(6, 2) + '\0' : QByteArray();
}

} // namespace

QByteArray firmwareTable(const QString& root)
{
    const QString tables = root + "/sys/firmware/dmi/tables/";
    QByteArray structures = bytesOf(tables + "DMI");
    QByteArray version = versionFrom(bytesOf(tables + "smbios_entry_point"));
    if (structures.isEmpty())
        structures = structuresFrom(root + "/sys/class/dmi/id/");
    if (structures.isEmpty())
        return {};
    if (version.size() != 3)
        version = QByteArray(3, '\0');
    const quint32 length = qToLittleEndian(quint32(structures.size()));
    return '\0' + version + QByteArray(reinterpret_cast<const char*>(&length), sizeof length) + structures;
}

} // namespace platform
