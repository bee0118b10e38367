#include "net/sockets/KWebsocketHandshake.h"

#include <QCryptographicHash>
#include <QHostAddress>
#include <QRandomGenerator>
#include <QUrl>

#include <array>

namespace {

constexpr int LongestVersion = 8;
constexpr int LongestStatus = 3;
constexpr int LongestReason = 512;
constexpr int LongestName = 256;
constexpr int LongestValue = 8192;
constexpr int MostHeaders = 100;
const char ExtensionsHeader[] = "Sec-WebSocket-Extensions";
const char DeflateExtension[] = "permessage-deflate";

bool hasLineBreak(const QString& text)
{
    return text.contains('\r') || text.contains('\n');
}

bool isSpace(char character)
{
    return character == ' ' || (character >= '\t' && character <= '\r');
}

QByteArray randomKey()
{
    std::array<quint32, 4> numbers;
    QRandomGenerator::system()->fillRange(numbers.data(), numbers.size());
    return QByteArray(reinterpret_cast<const char*>(numbers.data()), sizeof numbers).toBase64();
}

QByteArray hostWithPort(const QUrl& url)
{
    QString host = url.host(QUrl::FullyEncoded);
    QHostAddress address;
    if (address.setAddress(host) && address.protocol() == QAbstractSocket::IPv6Protocol)
        host = '[' + host + ']';
    if (url.port() != -1)
        host += ':' + QString::number(url.port());
    return host.toUtf8();
}

// Sets line to the text up to the end of the line and moves position behind it. Returns false if the line is
// too long or its end is incomplete.
bool takeLine(const QByteArray& text, int& position, int longest, QByteArray& line)
{
    const int begin = position;
    while (position < text.size() && text[position] != '\r' && text[position] != '\n')
        ++position;
    line = text.mid(begin, position - begin);
    if (line.size() > longest)
        return false;
    if (position < text.size() && text[position] == '\r' &&
        (++position >= text.size() || text[position] != '\n'))
        return false;
    ++position;
    return true;
}

} // namespace

KWebsocketHandshake::KWebsocketHandshake(const QString& protocol)
    : m_protocol(hasLineBreak(protocol) ? QString() : protocol)
{}

QByteArray KWebsocketHandshake::buildRequest(const QUrl& url)
{
    m_response.clear();
    m_lineCount = 0;
    m_deflate = NotOffered;
    m_key = randomKey();

    QByteArray target = url.toEncoded(QUrl::RemoveScheme | QUrl::RemoveAuthority);
    if (!target.startsWith('/'))
        target.prepend('/');
    QByteArray request = "GET " + target + " HTTP/1.1\r\nHost:" + hostWithPort(url) +
                         "\r\nUpgrade:websocket\r\nConnection:Upgrade\r\nSec-WebSocket-Key:" + m_key +
                         "\r\nSec-WebSocket-Version:13\r\n";
    if (!m_protocol.isEmpty())
        request += "Sec-WebSocket-Protocol:" + m_protocol.toUtf8() + "\r\n";
    for (auto header = requestHeaders.cbegin(); header != requestHeaders.cend(); ++header) {
        // A line break would start another header or request.
        if (hasLineBreak(header.key()) || hasLineBreak(header.value()))
            continue;
        request += header.key().toUtf8() + ':' + header.value().toUtf8() + "\r\n";
        if (header.key() == ExtensionsHeader &&
            header.value().contains(DeflateExtension, Qt::CaseInsensitive))
            m_deflate = Offered;
    }
    return request + "\r\n";
}

bool KWebsocketHandshake::addLine(const QByteArray& line)
{
    if (m_lineCount >= MaximumLines)
        return false;
    ++m_lineCount;
    m_response += line;
    return true;
}

int KWebsocketHandshake::parseResponse()
{
    responseHeaders.clear();
    if (m_key.isEmpty() || m_response.isEmpty())
        return -1;
    int position = 0;
    if (!parseStatusLine(position))
        return -1;
    if (m_status != 101)
        return m_status;
    if (!parseHeaders(position))
        return -1;

    const QByteArray accept =
        QCryptographicHash::hash(m_key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11", QCryptographicHash::Sha1)
            .toBase64();
    const auto is = [this](const char* name, const char* value) {
        return responseHeaders.value(name).compare(QLatin1String(value), Qt::CaseInsensitive) == 0;
    };
    if (!is("connection", "Upgrade") || !is("upgrade", "websocket") ||
        responseHeaders.value("sec-websocket-accept").toLatin1() != accept)
        return -1;
    if (responseHeaders.contains("sec-websocket-extensions"))
        parseExtensions(responseHeaders["sec-websocket-extensions"]);
    return 101;
}

// Parses "HTTP/1.1 101 Switching Protocols". The reason is optional.
bool KWebsocketHandshake::parseStatusLine(int& position)
{
    const auto skipSpaces = [&] {
        while (position < m_response.size() && m_response[position] != '\r' && m_response[position] != '\n' &&
               isSpace(m_response[position]))
            ++position;
    };
    const auto takeWord = [&](int longest) {
        const int begin = position;
        while (position < m_response.size() && !isSpace(m_response[position]))
            ++position;
        const QByteArray word = m_response.mid(begin, position - begin);
        return word.size() <= longest ? word : QByteArray();
    };
    while (position < m_response.size() && isSpace(m_response[position]))
        ++position;
    if (takeWord(LongestVersion).isEmpty())
        return false;
    skipSpaces();
    bool isNumber = false;
    m_status = takeWord(LongestStatus).toInt(&isNumber);
    if (!isNumber)
        return false;
    skipSpaces();
    QByteArray reason;
    return takeLine(m_response, position, LongestReason, reason);
}

bool KWebsocketHandshake::parseHeaders(int& position)
{
    QByteArray line;
    for (int count = 0; count < MostHeaders && position < m_response.size(); ++count) {
        if (!takeLine(m_response, position, LongestName + 1 + LongestValue, line))
            return false;
        if (line.isEmpty())
            return true;
        // A line that begins with a space continues the previous one.
        while (position < m_response.size() &&
               (m_response[position] == ' ' || m_response[position] == '\t')) {
            QByteArray more;
            if (!takeLine(m_response, position, LongestValue, more))
                return false;
            line += more;
        }
        const int colon = line.indexOf(':');
        if (colon < 0)
            continue;
        if (colon > LongestName || line.size() - colon - 1 > LongestValue)
            return false;
        responseHeaders[QString::fromUtf8(line.left(colon)).trimmed().toLower()] =
            QString::fromUtf8(line.mid(colon + 1)).trimmed();
    }
    return true;
}

void KWebsocketHandshake::parseExtensions(const QString& value)
{
    const bool agrees = value.split(';').contains(DeflateExtension, Qt::CaseInsensitive);
    m_deflate = m_deflate == Offered && agrees ? Accepted : Refused;
}
