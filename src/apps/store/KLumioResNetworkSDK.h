#pragma once

#include "apps/store/KLumioResSDKBase.h"
#include "apps/store/ResourceRequests.h"

#include <QJsonObject>

// Fetches and uploads resources of the store through its network add-on. Each request has a key; without the
// add-on it has none, and has failed when the call returns.
class CORVANE_EXPORT KLumioResNetworkSDK : public KLumioResSDKBase
{
    Q_OBJECT

public:
    // Fetches the add-on when it isn't there.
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

    // What the add-on exports, by the names of the members. It copies the functions before it returns.
    struct Exports
    {
        void (*StartDownload)(const QString& json, const klumioresnetwork::DownloadSuccess& success,
                              const klumioresnetwork::Progress& progress,
                              const klumioresnetwork::Failure& failure, QString* key) = nullptr;
        bool (*CancelDownload)(const QString& key) = nullptr;
        void (*GetDownloadInfos)(const QString& key, QString& text) = nullptr;
        void (*Upload)(const QString& json, const QByteArray& data,
                       const klumioresnetwork::UploadSuccess& success,
                       const klumioresnetwork::Progress& progress, const klumioresnetwork::Failure& failure,
                       QString* key) = nullptr;
        void (*QuerySupportInterface)(QJsonObject& object) = nullptr;
    };

protected:
    KLumioResNetworkSDK();
    bool loadLib(QString& errorDescription, QString& errorCode) override;

private:
    void fail(const klumioresnetwork::Failure& failure);

    Exports m_exports;
};
