#include "desktop/AssociationService.h"

#include "platform/KernelEvent.h"
#include "platform/LocalPipe.h"

#include <QDeadlineTimer>
#include <QtEndian>

#include <poll.h>
#include <sys/socket.h>

// The format of the service's messages, which can't be changed. Numbers are in little-endian order. A string
// is in UTF-16 with a terminating zero, after its size in bytes.

namespace {

constexpr int MessageSize = 296;
constexpr int AnswerTime = 2000;

namespace Lookup {
constexpr quint32 Code = 4;
constexpr quint32 Flags = 1;
constexpr int TextPlace = 12; // position of the field with the string's position
constexpr int Text = 16;
} // namespace Lookup

namespace Lock {
constexpr quint32 Code = 2;
constexpr int TextPlaces = 8;
constexpr int Texts = 12;
} // namespace Lock

constexpr int Status = 4;

template<typename Number>
void put(QByteArray& message, int place, Number number)
{
    qToLittleEndian(number, message.data() + place);
}

template<typename Number>
Number numberAt(const QByteArray& message, int place)
{
    return qFromLittleEndian<Number>(message.constData() + place);
}

// Writes a string. Returns the position after it, or 0 if it doesn't fit.
int putText(QByteArray& message, int place, const QString& text)
{
    const int bytes = 2 * (text.size() + 1);
    if (place + 4 + bytes > message.size())
        return 0;
    put(message, place, quint32(bytes));
    for (int i = 0; i < text.size(); ++i)
        put(message, place + 4 + 2 * i, text[i].unicode());
    return place + 4 + bytes;
}

QString textAt(const QByteArray& message, int place)
{
    if (place + 4 > message.size())
        return {};
    const quint32 bytes = numberAt<quint32>(message, place);
    if (bytes > quint32(message.size() - place - 4))
        return {};
    QString text;
    for (quint32 at = 0; at + 1 < bytes; at += 2) {
        const auto letter = numberAt<quint16>(message, place + 4 + int(at));
        if (letter == 0)
            return text;
        text += QChar(letter);
    }
    return {};
}

QByteArray ldpLpcConnect(const QByteArray& message)
{
    platform::KernelEvent never;
    const int pipe = platform::connectToPipe(platform::pipePath("LdpLpcPort"), never);
    if (pipe < 0)
        return {};
    QByteArray answer;
    const QDeadlineTimer deadline(AnswerTime);
    bool isOpen = platform::isOwnPipe(pipe) &&
                  platform::writePipe(pipe, message.constData(), message.size()) == message.size();
    if (isOpen)
        ::shutdown(pipe, SHUT_WR); // marks the end of the message
    while (isOpen && answer.size() <= MessageSize && !deadline.hasExpired()) {
        pollfd waiting{pipe, POLLIN, 0};
        if (::poll(&waiting, 1, int(deadline.remainingTime())) <= 0)
            break;
        char part[MessageSize];
        const int size = platform::readPipe(pipe, part, sizeof part);
        isOpen = size >= 0;
        answer.append(part, qMax(0, size));
    }
    platform::closePipe(pipe);
    const bool isWhole = !isOpen && answer.size() >= Status + 4 && answer.size() <= MessageSize;
    return isWhole && numberAt<quint32>(answer, Status) == 0 ? answer : QByteArray();
}

} // namespace

std::optional<QString> ldpLpcLookupEx(const QString& ext)
{
    QByteArray message(MessageSize, '\0');
    put(message, 0, Lookup::Code);
    put(message, 8, Lookup::Flags);
    put(message, Lookup::TextPlace, quint16(Lookup::Text));
    if (!putText(message, Lookup::Text, ext))
        return {};
    const QByteArray answer = ldpLpcConnect(message);
    if (answer.size() < Lookup::Text)
        return {};
    const QString progId = textAt(answer, numberAt<quint16>(answer, Lookup::TextPlace));
    return progId.isEmpty() ? std::nullopt : std::make_optional(progId);
}

bool ldpLpcLockPdfAssoc(const QString& ext, const QString& progId)
{
    QByteArray message(MessageSize, '\0');
    put(message, 0, Lock::Code);
    const int second = putText(message, Lock::Texts, ext);
    const int end = second ? putText(message, second, progId) : 0;
    if (!end)
        return false;
    put(message, Lock::TextPlaces, quint16(Lock::Texts));
    put(message, Lock::TextPlaces + 2, quint16(second));
    return !ldpLpcConnect(message.left(end)).isEmpty();
}
