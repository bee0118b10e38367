#pragma once

#include "web/jsapi/uploads/FileUpload.h"

#include <QVariantMap>

// Puts files into the suite's object storage.
class KxTumboUploader : public FileUploader
{
public:
    using FileUploader::FileUploader;

    // Each answers the task's id. The storage's token service signs the upload,
    QString upload(const QString& filePath, const QString& bucketName, bool autoRemove);
    // or the page has done so: "upload" among its parameters has the address and the headers,
    QString uploadSigned(const QString& filePath, const QVariantMap& parameters);
    // or the address says it all. The report's "eventName" and "source" name what is told to the makers.
    QString uploadToUrl(const QString& filePath, const QString& url, bool autoRemove,
                        const QVariantMap& reportParameters);
};
