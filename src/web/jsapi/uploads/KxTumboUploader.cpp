#include "web/jsapi/uploads/KxTumboUploader.h"

#include "web/jsapi/uploads/KxTumboUploadTask.h"

QString KxTumboUploader::upload(const QString& filePath, const QString& bucketName, bool autoRemove)
{
    auto* const task = new KxTumboUploadTask(filePath, KxTumboUploadTask::ByToken);
    task->setBucketName(bucketName);
    task->setAutoRemove(autoRemove);
    return begin(task);
}

QString KxTumboUploader::uploadSigned(const QString& filePath, const QVariantMap& parameters)
{
    auto* const task = new KxTumboUploadTask(filePath, KxTumboUploadTask::SignedByPage);
    task->setParameters(parameters);
    return begin(task);
}

QString KxTumboUploader::uploadToUrl(const QString& filePath, const QString& url, bool autoRemove,
                                     const QVariantMap& reportParameters)
{
    auto* const task = new KxTumboUploadTask(filePath, KxTumboUploadTask::ToUrl);
    task->setUrl(url);
    task->setAutoRemove(autoRemove);
    task->applyReportParams(reportParameters);
    return begin(task);
}
