#pragma once

#include "web/jsapi/uploads/FileUpload.h"

#include <QVariantMap>

// Uploads files to the suite's object storage.
class KxTumboUploader : public FileUploader
{
public:
    using FileUploader::FileUploader;

    // Starts an upload that the storage's token service signs. Returns the task ID.
    QString upload(const QString& filePath, const QString& bucketName, bool autoRemove);
    // Starts an upload that the page has signed. "upload" in `parameters` contains the address and the
    // headers. Returns the task ID.
    QString uploadSigned(const QString& filePath, const QVariantMap& parameters);
    // Starts an upload to an address that needs no signature. "eventName" and "source" in reportParameters
    // are for the usage report. Returns the task ID.
    QString uploadToUrl(const QString& filePath, const QString& url, bool autoRemove,
                        const QVariantMap& reportParameters);
};
