#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QUuid>

#include <optional>

class QIODevice;

// A message between the export service and a program that exports, sent as a JSON string.
class CORVANE_EXPORT IPCMessage
{
public:
    enum Kind { Request, Response };
    enum Action { GetPage, Export, Cancel, Quit };
    using Parameters = QMap<QString, QString>;

    IPCMessage(Kind kind, Action action, const Parameters& parameters = {}, const QUuid& uuid = {});
    // Reads a message from a string. Returns nothing if `text` isn't a complete message.
    static std::optional<IPCMessage> fromText(const QString& text);

    QString text() const;
    void writeTo(QIODevice& device) const;

    Kind kind;
    Action action;
    Parameters parameters;
    QUuid uuid;
};

// Reads complete strings from a connection as they arrive.
class CORVANE_EXPORT IPCMessageReader
{
public:
    // Appends the strings that have arrived. Returns false if the connection is no longer usable, because the
    // data isn't text or a string is too long.
    bool read(QIODevice& device, QStringList& texts);

private:
    QByteArray m_buffer;
};
