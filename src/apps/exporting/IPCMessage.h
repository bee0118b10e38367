#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QUuid>

#include <optional>

class QIODevice;

// What the export service and the program that exports tell each other: JSON, as one text each.
class CORVANE_EXPORT IPCMessage
{
public:
    enum Kind { Request, Response };
    enum Action { GetPage, Export, Cancel, Quit };
    using Parameters = QMap<QString, QString>;

    IPCMessage(Kind kind, Action action, const Parameters& parameters = {}, const QUuid& uuid = {});
    // Nothing for what isn't a whole message.
    static std::optional<IPCMessage> fromText(const QString& text);

    QString text() const;
    void writeTo(QIODevice& device) const;

    Kind kind;
    Action action;
    Parameters parameters;
    QUuid uuid;
};

// Takes whole texts from a connection as they arrive.
class CORVANE_EXPORT IPCMessageReader
{
public:
    // False when nothing sensible can come any more: what arrives is no text, or too long for one.
    bool read(QIODevice& device, QStringList& texts);

private:
    QByteArray m_buffer;
};
