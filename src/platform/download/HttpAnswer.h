#pragma once

#include "platform/download/Response.h"

#include <QMetaType>
#include <QNetworkReply>
#include <QSslError>
#include <QString>
#include <QUrl>

namespace platform {

// What a server has answered, or why there is no answer.
struct HttpAnswer
{
    enum Error {
        NoError,
        NotPossible,  // no web address, no such method, or the program is ending
        NoConnection, // also when the server left before it said anything
        NotTrusted,   // its certificate
        TimedOut,
        Refused, // an error status, whose body is there; or it points where the request may not go
        Broken,  // the answer ended too soon
        TooLarge,
    };

    Error error = NoError;
    http::Response response = {};
    QByteArray body = {}; // empty when it was streamed
    QUrl url = {};        // who answered, after redirections
    // For logs and reports.
    QString errorText = {};
    QNetworkReply::NetworkError networkError = QNetworkReply::NoError;
    QList<QSslError> certificateErrors = {};

    bool isGood() const { return error == NoError; }
    int statusCode() const { return response.statusCode; }
    QByteArray header(const QByteArray& name) const { return response.header(name); }
};

} // namespace platform

Q_DECLARE_METATYPE(platform::HttpAnswer)
