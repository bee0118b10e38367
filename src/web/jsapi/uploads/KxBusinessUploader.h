#pragma once

#include "web/jsapi/uploads/FileUpload.h"

#include <QVariantMap>

// Uploads files to a bucket of the suite's business storage.
class KxBusinessUploader : public FileUploader
{
public:
    using FileUploader::FileUploader;

    // Starts an upload and returns its task ID. `parameters` are the page's and must contain "bucketname" and
    // "business".
    QString upload(const QString& filePath, const QVariantMap& parameters);
};
