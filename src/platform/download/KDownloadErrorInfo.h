#pragma once

#include <QMetaType>
#include <QString>

// The reason why a transfer failed. Callers that report an error of their own use the code -1.
struct KDownloadErrorInfo
{
    enum Code {
        NotPossible = -1, // not an http or https address, or nothing to send
        NoConnection = -2,
        CannotWrite = -3, // no space, no permission, or a folder has the file's name
        CannotRead = -4,  // the file to upload can't be read
        TimedOut = -5,
        Refused = -6, // the server returned an error status
        Broken = -7,  // the connection was interrupted and the transfer couldn't be resumed
        NotTrusted = -8,
    };

    qint32 errorCode = 0;
    qint32 httpStatusCode = 0;
    qint64 transferredBytes = 0;
    qint64 totalBytes = 0; // 0 if unknown
    QString description = {};
    QString url = {};
};

Q_DECLARE_METATYPE(KDownloadErrorInfo)
