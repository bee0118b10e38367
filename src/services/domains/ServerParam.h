#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QString>

// What is asked of a server of online configurations.
struct CORVANE_EXPORT ServerParam
{
    QString url;
    int timeout = 5; // seconds; 0 or less waits without end
    QMap<QString, QString> headers = {};
    QByteArray body = {}; // of a POST

    // In place of a header of the same name.
    void addRawHeader(const QString& name, const QString& value);
    // Adds the headers "Date" and "Authorization", by which the server knows who asks and that nobody has
    // changed the request. What the signed text begins with is agreed upon with the server.
    void attachAuthCodeToHead(const QString& accessKeyId, const QString& secretKey, const QString& firstField,
                              const QString& path, const QString& clientType, const QByteArray& body);
};

// How a request ended: the HTTP status, 0 when there was none.
struct CORVANE_EXPORT ServerErrorInfo
{
    int code = 0;
    QString message = {};
};
