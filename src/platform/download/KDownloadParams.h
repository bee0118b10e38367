#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QList>
#include <QPair>
#include <QString>

// Describes a transfer: its address, and the file or data that is downloaded or sent.
class CORVANE_EXPORT KDownloadParams
{
public:
    enum Operation {
        Download = 2, // like Get
        Post = 3,     // sends the upload data
        Upload = 4,   // sends the upload file with the method PUT
        Get = 5,      // downloads to the save path, or into memory if there is none
        Head = 6,     // requests only the headers
    };
    enum Priority { Normal = 2, High = 3 };

    // Sets the address, which must be http or https.
    KDownloadParams& setUrl(const QString& url);
    // Sets the path at which the file is saved. The file appears when it is complete. Missing folders are
    // created.
    KDownloadParams& setSavePath(const QString& path);
    KDownloadParams& setOperation(Operation operation);
    // Sets the priority. Transfers with a high priority are started before others that wait for the same
    // server.
    KDownloadParams& setPriority(Priority priority);
    KDownloadParams& setUploadFilePath(const QString& path);
    KDownloadParams& setUploadData(const QByteArray& data);
    // Sets a header. Replaces an earlier value for the same name.
    KDownloadParams& setHeader(const QString& name, const QString& value);
    KDownloadParams& setCookie(const QString& cookie);
    // Sets whether the server's certificate is verified. Switch this off only for servers whose owner has
    // chosen this.
    KDownloadParams& setEnableVerifyCert(bool isEnabled);
    // Sets whether an interrupted transfer is resumed, if the server supports this. Otherwise it fails.
    KDownloadParams& setEnableRetry(bool isEnabled);
    // Limits the size in bytes. 0 means no limit. A larger transfer fails and leaves no file.
    KDownloadParams& setLargestSize(qint64 bytes);
    // Accepts the purpose of the transfer, which isn't used.
    KDownloadParams& setTag(const QString&) { return *this; }
    // Does nothing: the address decides whether the connection is encrypted.
    KDownloadParams& setEnableSSL(bool) { return *this; }
    // Does nothing: the system decides the priority on the disk.
    KDownloadParams& setDiskIOPriority(int) { return *this; }

private:
    friend class NetworkTransfer;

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
