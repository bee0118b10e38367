#pragma once

#include "platform/download/Response.h"

#include <QMetaType>
#include <QStringList>
#include <QUrl>

namespace platform {

// A server's response, or the reason why there is none.
struct HttpAnswer
{
    enum Error {
        NoError,
        NotPossible,  // not a web address, an invalid method, or the program is ending
        NoConnection, // also if the server closed the connection without a response
        NotTrusted,   // the server's certificate isn't trusted
        TimedOut,
        Refused, // an error status, whose body is available, or a redirection that may not be followed
        Broken,  // the response was incomplete
        TooLarge,
    };

    Error error = NoError;
    http::Response response = {};
    QByteArray body = {}; // empty if the body was streamed
    QUrl url = {};        // the address that has responded, after redirections
    // The error for logs and reports.
    QString errorText = {};
    int networkError = 0; // a QNetworkReply::NetworkError
    QString networkErrorName = {};
    QStringList certificateErrors = {}; // such as "6: The certificate has expired"

    bool isGood() const { return error == NoError; }
    int statusCode() const { return response.statusCode; }
    QByteArray header(const QByteArray& name) const { return response.header(name); }
};

} // namespace platform

Q_DECLARE_METATYPE(platform::HttpAnswer)
