#pragma once

#include "web/jsapi/uploads/FileUpload.h"

#include <QVariantMap>

// Uploads one file to the suite's object storage.
class KxTumboUploadTask : public FileUpload
{
public:
    enum Way { ByToken, SignedByPage, ToUrl };

    KxTumboUploadTask(const QString& filePath, Way way);

    void setBucketName(const QString& name) { m_bucketName = name; }
    void setParameters(const QVariantMap& parameters) { m_parameters = parameters; }
    void setUrl(const QString& url) { m_uploadUrl = url; }
    // Sets whether the file is deleted after the upload, even if that fails, together with its entry in
    // "path.cfg" in the same folder.
    void setAutoRemove(bool isRemoved) { m_isRemoved = isRemoved; }
    void applyReportParams(const QVariantMap& parameters);

    void start() override;

private:
    void requestUploadToken();
    void startTokenUpload(const QString& authorization);
    void startSignedUpload();
    void startUrlUpload(const QString& url);

    void onUploadSuccess(const QString& answer) override;
    void onUploadError(const KDownloadErrorInfo& error) override;
    void onQuestionError(const KDownloadErrorInfo& error) override;
    void report(const QString& failure);
    void checkRemoveFile();
    QString fileContentType() const;

    const Way m_way;
    QString m_bucketName;
    QString m_uploadUrl;
    QString m_resource;
    QString m_date;
    QVariantMap m_parameters;
    bool m_isRemoved = false;
    QString m_reportEvent;
    QString m_reportSource;
};
