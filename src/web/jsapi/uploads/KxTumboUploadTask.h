#pragma once

#include "web/jsapi/uploads/FileUpload.h"

#include <QVariantMap>

// One file on its way into the object storage.
class KxTumboUploadTask : public FileUpload
{
public:
    enum Way { ByToken, SignedByPage, ToUrl };

    KxTumboUploadTask(const QString& filePath, Way way);

    void setBucketName(const QString& name) { m_bucketName = name; }
    void setParameters(const QVariantMap& parameters) { m_parameters = parameters; }
    void setUrl(const QString& url) { m_uploadUrl = url; }
    // The file is gone when it has been sent, or couldn't be, and with it what "path.cfg" beside it says.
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
