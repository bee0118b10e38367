#pragma once

#include "web/jsapi/uploads/FileUpload.h"

#include <QVariantMap>

// Puts files into a bucket of the suite's business storage.
class KxBusinessUploader : public FileUploader
{
public:
    using FileUploader::FileUploader;

    // With the page's parameters: "bucketname" and "business" at least. Answers the task's id.
    QString upload(const QString& filePath, const QVariantMap& parameters);
};
