#pragma once

#include <QMetaType>
#include <QString>

// Why a transfer failed. Callers that fail by themselves report -1.
struct KDownloadErrorInfo
{
    enum Code {
        NotPossible = -1, // no http or https address, or nothing to send
        NoConnection = -2,
        CannotWrite = -3, // no room, no right, or a folder stands where the file goes
        CannotRead = -4,  // the file to upload
        TimedOut = -5,
        Refused = -6, // the server answered with an error status
        Broken = -7,  // the connection ended too soon and the transfer couldn't go on
        NotTrusted = -8,
    };

    qint32 errorCode = 0;
    qint32 httpStatusCode = 0;
    qint64 transferredBytes = 0;
    qint64 totalBytes = 0; // 0: the server didn't say
    QString description = {};
    QString url = {};
};

Q_DECLARE_METATYPE(KDownloadErrorInfo)
