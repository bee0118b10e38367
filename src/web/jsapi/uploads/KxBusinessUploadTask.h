#pragma once

#include "web/jsapi/uploads/FileUpload.h"

#include <QVariantMap>

// Uploads one file to the suite's business storage, which first returns the address for the upload. That
// request is signed with the page's keys, or with those of the settings or the product.
class KxBusinessUploadTask : public FileUpload
{
public:
    KxBusinessUploadTask(const QString& filePath, const QVariantMap& parameters);

    void start() override;

private:
    void makeKey();
    void requestUploadUrl(const QString& key);
    void setSignedHeaders(KDownloadParams& request, const QString& path, const QByteArray& body) const;
    // Returns the page's credential with that name, even if it is empty. If the page has passed none, returns
    // `usual`.
    QString credential(const QString& name, const QString& usual) const;
    void startUpload(const QString& url);

    void onUploadSuccess(const QString& answer) override;

    const QVariantMap m_parameters;
    QString m_downloadUrl;
};
