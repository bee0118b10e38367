#include "web/jsapi/KxBusinessUploader.h"

#include "web/jsapi/KxBusinessUploadTask.h"

QString KxBusinessUploader::upload(const QString& filePath, const QVariantMap& parameters)
{
    return begin(new KxBusinessUploadTask(filePath, parameters));
}
