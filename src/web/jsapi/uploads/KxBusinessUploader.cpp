#include "web/jsapi/uploads/KxBusinessUploader.h"

#include "web/jsapi/uploads/KxBusinessUploadTask.h"

QString KxBusinessUploader::upload(const QString& filePath, const QVariantMap& parameters)
{
    return begin(new KxBusinessUploadTask(filePath, parameters));
}
