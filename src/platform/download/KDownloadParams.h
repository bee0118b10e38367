#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QList>
#include <QPair>
#include <QString>

// Describes a transfer: what is fetched or sent, and where it goes.
class CORVANE_EXPORT KDownloadParams
{
public:
    enum Operation {
        Download = 2, // the same as Get
        Post = 3,     // sends the upload data
        Upload = 4,   // puts the upload file to the address
        Get = 5,      // to the save path, or into memory without one
        Head = 6,     // only what the server says before the body
    };
    enum Priority { Normal = 2, High = 3 };

    // Only http and https; the address alone decides which.
    KDownloadParams& setUrl(const QString& url);
    // The file appears there when it is whole. Missing folders are made.
    KDownloadParams& setSavePath(const QString& path);
    KDownloadParams& setOperation(Operation operation);
    // High overtakes what waits for the same server.
    KDownloadParams& setPriority(Priority priority);
    KDownloadParams& setUploadFilePath(const QString& path);
    KDownloadParams& setUploadData(const QByteArray& data);
    // A second value for the same name replaces the first.
    KDownloadParams& setHeader(const QString& name, const QString& value);
    KDownloadParams& setCookie(const QString& cookie);
    // Off, the server may be anyone. Only for servers whose owner has chosen so.
    KDownloadParams& setEnableVerifyCert(bool isEnabled);
    // Off, a transfer that breaks has failed. Otherwise it goes on where it stopped, if the server can do
    // that.
    KDownloadParams& setEnableRetry(bool isEnabled);
    // In bytes; 0 is none. A transfer that brings more has failed, and nothing of it stays.
    KDownloadParams& setLargestSize(qint64 bytes);
    // What callers tell about a transfer and nothing here needs: what it is for, that its address is an https
    // one, and how urgently the disk should work, which the system decides by itself.
    KDownloadParams& setTag(const QString&) { return *this; }
    KDownloadParams& setEnableSSL(bool) { return *this; }
    KDownloadParams& setDiskIOPriority(int) { return *this; }

private:
    friend class Transfer;

    QString m_url;
    QString m_savePath;
    QString m_uploadFilePath;
    QByteArray m_uploadData;
    QList<QPair<QByteArray, QByteArray>> m_headers;
    Operation m_operation = Get;
    Priority m_priority = Normal;
    qint64 m_largestSize = 0;
    bool m_isCertificateVerified = true;
    bool m_isRetryEnabled = true;
};
