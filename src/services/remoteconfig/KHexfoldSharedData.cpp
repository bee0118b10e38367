#include "services/remoteconfig/KHexfoldSharedData.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QtEndian>

namespace {

constexpr char IdsKey[] = "updateIds";
constexpr int LengthOffset = 4;

QByteArray toBytes(quint32 number)
{
    QByteArray bytes(sizeof number, 0);
    qToLittleEndian(number, bytes.data());
    return bytes;
}

quint32 numberAt(const char* data, int offset)
{
    return qFromLittleEndian<quint32>(data + offset);
}

// Other programs of the suite expect this binary format, which is deprecated in Qt.
QT_WARNING_PUSH
QT_WARNING_DISABLE_DEPRECATED
QByteArray toBinary(const QJsonDocument& document)
{
    return document.toBinaryData();
}

QJsonDocument fromBinary(const QByteArray& bytes)
{
    return QJsonDocument::fromBinaryData(bytes, QJsonDocument::Validate);
}
QT_WARNING_POP

} // namespace

KHexfoldSharedData::KHexfoldSharedData(const QString& suffix)
    : m_memory(std::make_unique<KHexfoldSharedMemory>(suffix))
{}

KHexfoldSharedData::~KHexfoldSharedData() = default;

bool KHexfoldSharedData::isLocked()
{
    return m_memory->isLocked();
}

bool KHexfoldSharedData::lock(int timeoutMs)
{
    return m_memory->lock(timeoutMs);
}

void KHexfoldSharedData::unlock()
{
    m_memory->unlock();
}

int KHexfoldSharedData::mode()
{
    const std::lock_guard lock(m_mutex);
    const char* const data = m_memory->attachedConstData();
    return data ? int(numberAt(data, 0)) : 0;
}

void KHexfoldSharedData::setMode(int mode)
{
    const std::lock_guard lock(m_mutex);
    m_memory->writeAll(toBytes(quint32(mode)), 0);
}

void KHexfoldSharedData::setUpdateIds(int mode, const QStringList& ids)
{
    const std::lock_guard lock(m_mutex);
    const auto clear = [&](int newMode) {
        m_memory->writeAll(
            toBytes(quint32(newMode)) + QByteArray(LengthOffset + KHexfoldSharedMemory::MostBytes, 0), 0);
    };
    if (mode != NamedModules) {
        clear(mode);
    } else if (!ids.isEmpty()) {
        const QByteArray bytes =
            toBinary(QJsonDocument(QJsonObject{{IdsKey, QJsonArray::fromStringList(ids)}}));
        if (bytes.size() > KHexfoldSharedMemory::MostBytes)
            clear(Everything);
        else
            m_memory->writeAll(toBytes(quint32(bytes.size())) + bytes, LengthOffset);
    }
}

QStringList KHexfoldSharedData::updateIds()
{
    QByteArray bytes;
    {
        const std::lock_guard lock(m_mutex);
        const char* const data = m_memory->attachedConstData();
        const quint32 length = data ? numberAt(data, LengthOffset) : 0;
        // Copied before it is checked, because another process may be writing.
        if (length >= 1 && length <= quint32(KHexfoldSharedMemory::MostBytes))
            bytes = QByteArray(data + KHexfoldSharedMemory::HeadSize, int(length));
    }
    QStringList ids;
    if (!bytes.isEmpty() && bytes.at(0) != 0) {
        for (const QJsonValue& id : fromBinary(bytes).object()[IdsKey].toArray())
            ids << id.toVariant().toString();
    }
    return ids;
}
