#pragma once

#include "apps/store/KLumioResSDKBase.h"
#include "apps/store/ResourceRequests.h"

#include <QJsonObject>

// The functions of the add-on "klumioresnetwork". They copy the callbacks before they return.
extern "C" {
Q_DECL_EXPORT void StartDownload(const QString& json, const klumioresnetwork::DownloadSuccess& success,
                                 const klumioresnetwork::Progress& progress,
                                 const klumioresnetwork::Failure& failure, QString* key);
Q_DECL_EXPORT bool CancelDownload(const QString& key);
Q_DECL_EXPORT void GetDownloadInfos(const QString& key, QString& text);
Q_DECL_EXPORT void Upload(const QString& json, const QByteArray& data,
                          const klumioresnetwork::UploadSuccess& success,
                          const klumioresnetwork::Progress& progress,
                          const klumioresnetwork::Failure& failure, QString* key);
Q_DECL_EXPORT void QuerySupportInterface(QJsonObject& object);
}

// Downloads and uploads resources of the store with an add-on. Each request returns a key. Without the
// add-on, the key is empty and the request fails before the call returns.
class CORVANE_EXPORT KLumioResNetworkSDK : public KLumioResSDKBase
{
    Q_OBJECT

public:
    // Returns the only instance. Downloads the add-on if it isn't installed.
    static KLumioResNetworkSDK& getInstance();

    QString startDownload(const klumioresnetwork::DownloadArgs& arguments,
                          const klumioresnetwork::DownloadSuccess& success,
                          const klumioresnetwork::Progress& progress,
                          const klumioresnetwork::Failure& failure);
    bool cancelDownload(const QString& key);
    QString getDownloadInfos(const QString& key);
    QString upload(const klumioresnetwork::UploadArgs& arguments, const QByteArray& data,
                   const klumioresnetwork::UploadSuccess& success, const klumioresnetwork::Progress& progress,
                   const klumioresnetwork::Failure& failure);
    QJsonObject querySupportInterface();

    // The add-on's functions, named like the members.
    struct Exports
    {
        decltype(&::StartDownload) StartDownload = nullptr;
        decltype(&::CancelDownload) CancelDownload = nullptr;
        decltype(&::GetDownloadInfos) GetDownloadInfos = nullptr;
        decltype(&::Upload) Upload = nullptr;
        decltype(&::QuerySupportInterface) QuerySupportInterface = nullptr;
    };

protected:
    KLumioResNetworkSDK();
    bool loadLib(QString& errorDescription, QString& errorCode) override;

private:
    void fail(const klumioresnetwork::Failure& failure);

    Exports m_exports;
};
