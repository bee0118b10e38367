#pragma once

#include <QByteArray>
#include <QMap>
#include <QString>

class QUrl;

// The HTTP request that opens a WebSocket, and the check of its answer.
class KWebsocketHandshake
{
public:
    static constexpr int MaximumLines = 101; // of an answer: its status line and a hundred headers

    explicit KWebsocketHandshake(const QString& protocol);

    // Also forgets the last answer.
    QByteArray buildRequest(const QUrl& url);

    // Takes one line of the answer with its end; false when there are too many.
    bool addLine(const QByteArray& line);
    // 101 when the server agrees, the status when it says something else, -1 when its answer is wrong.
    int parseResponse();

    // Whether the server compresses messages as it was asked to.
    bool isDeflateAccepted() const { return m_deflate == Accepted; }

    QMap<QString, QString> requestHeaders;
    // By lower-case name.
    QMap<QString, QString> responseHeaders;

private:
    enum Deflate { NotOffered, Offered, Accepted, Refused };

    bool parseStatusLine(int& position);
    bool parseHeaders(int& position);
    void parseExtensions(const QString& value);

    const QString m_protocol;
    QByteArray m_key;
    QByteArray m_response;
    int m_lineCount = 0;
    int m_status = 0;
    Deflate m_deflate = NotOffered;
};
