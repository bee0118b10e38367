#pragma once

#include "web/jsapi/uploads/FileUpload.h"

#include <QVariantMap>

// One file on its way into the business storage, which is asked for the address first. The request is signed
// with the page's keys, else with those of the settings or the product.
class KxBusinessUploadTask : public FileUpload
{
public:
    KxBusinessUploadTask(const QString& filePath, const QVariantMap& parameters);

    void start() override;

private:
    void makeKey();
    void requestUploadUrl(const QString& key);
    void setSignedHeaders(KDownloadParams& request, const QString& path, const QByteArray& body) const;
    // The page's, if it gives one, even an empty one.
    QString credential(const QString& name, const QString& usual) const;
    void startUpload(const QString& url);

    void onUploadSuccess(const QString& answer) override;

    const QVariantMap m_parameters;
    QString m_downloadUrl;
};
