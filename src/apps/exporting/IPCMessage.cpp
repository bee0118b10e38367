#include "apps/exporting/IPCMessage.h"

#include <QDataStream>
#include <QIODevice>
#include <QJsonDocument>
#include <QJsonObject>
#include <QtEndian>

namespace {

constexpr quint32 LargestText = 1 << 20; // in bytes
constexpr quint32 NullText = 0xFFFFFFFF;
const QStringList Kinds = {"request", "response"};
const QStringList Actions = {"getpage", "export", "cancel", "quit"};

} // namespace

IPCMessage::IPCMessage(Kind kind, Action action, const Parameters& parameters, const QUuid& uuid)
    : kind(kind)
    , action(action)
    , parameters(parameters)
    , uuid(uuid)
{}

std::optional<IPCMessage> IPCMessage::fromText(const QString& text)
{
    const QJsonObject json = QJsonDocument::fromJson(text.toUtf8()).object();
    const int kind = Kinds.indexOf(json["schema"].toString());
    const int action = Actions.indexOf(json["action"].toString());
    if (kind < 0 || action < 0 || !json.contains("uuid") || !json["params"].isObject())
        return {};
    Parameters parameters;
    const QJsonObject values = json["params"].toObject();
    for (auto value = values.begin(); value != values.end(); ++value)
        parameters[value.key()] = value->toString();
    return IPCMessage(Kind(kind), Action(action), parameters, QUuid(json["uuid"].toString()));
}

QString IPCMessage::text() const
{
    QJsonObject values;
    for (auto value = parameters.begin(); value != parameters.end(); ++value)
        values[value.key()] = *value;
    const QJsonObject json{
        {"uuid", uuid.toString()}, {"schema", Kinds[kind]}, {"action", Actions[action]}, {"params", values}};
    return QString::fromUtf8(QJsonDocument(json).toJson(QJsonDocument::Compact));
}

void IPCMessage::writeTo(QIODevice& device) const
{
    QDataStream stream(&device);
    stream.setVersion(QDataStream::Qt_4_0);
    stream << text();
}

bool IPCMessageReader::read(QIODevice& device, QStringList& texts)
{
    m_buffer += device.readAll();
    constexpr int HeadSize = sizeof(quint32);
    while (m_buffer.size() >= HeadSize) {
        const auto size = qFromBigEndian<quint32>(m_buffer.constData());
        const quint32 bytes = size == NullText ? 0 : size;
        if (bytes > LargestText || bytes % sizeof(char16_t) != 0)
            return false;
        const int end = HeadSize + int(bytes);
        if (m_buffer.size() < end)
            break;
        QString text;
        QDataStream stream(m_buffer);
        stream >> text;
        if (!text.isEmpty())
            texts << text;
        m_buffer.remove(0, end);
    }
    return true;
}
