#pragma once

#include <QByteArray>
#include <QMap>
#include <QString>

class QUrl;

// The HTTP request that opens a WebSocket, and the check of its response.
class KWebsocketHandshake
{
public:
    static constexpr int MaximumLines = 101; // a response's status line and 100 headers

    explicit KWebsocketHandshake(const QString& protocol);

    // Returns the request. Also clears the last response.
    QByteArray buildRequest(const QUrl& url);

    // Adds a line of the response, including its end. Returns false if there are too many.
    bool addLine(const QByteArray& line);
    // Returns 101 if the server has accepted, its status if it hasn't, and -1 if the response is invalid.
    int parseResponse();

    // Returns whether the server has accepted compression.
    bool isDeflateAccepted() const { return m_deflate == Accepted; }

    QMap<QString, QString> requestHeaders;
    QMap<QString, QString> responseHeaders; // keyed by lower-case name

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
