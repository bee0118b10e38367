#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QString>

// A request to a server of online configurations.
struct CORVANE_EXPORT ServerParam
{
    QString url;
    int timeout = 5; // in seconds; 0 or less for no limit
    QMap<QString, QString> headers = {};
    QByteArray body = {}; // the body of a POST request

    // Adds a header, or replaces the one with the same name.
    void addRawHeader(const QString& name, const QString& value);
    // Adds the headers "Date" and "Authorization", with which the server verifies the sender and the request.
    // The signed text begins with firstField, which the server must expect.
    void attachAuthCodeToHead(const QString& accessKeyId, const QString& secretKey, const QString& firstField,
                              const QString& path, const QString& clientType, const QByteArray& body);
};

// The result of a request: the HTTP status, or 0 if there was no response.
struct CORVANE_EXPORT ServerErrorInfo
{
    int code = 0;
    QString message = {};
};
