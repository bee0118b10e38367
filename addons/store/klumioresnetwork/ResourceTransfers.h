#pragma once

#include "apps/store/ResourceRequests.h"

#include <QHash>
#include <QJsonObject>
#include <QObject>
#include <QPointer>

class KDownloadParams;
class KDownloadTask;

// The downloads and uploads that are running. Calls the callbacks on the GUI thread. GUI thread only.
class ResourceTransfers : public QObject
{
    Q_OBJECT

public:
    explicit ResourceTransfers(QObject* parent);

    QString download(const QJsonObject& request, const klumioresnetwork::DownloadSuccess& success,
                     const klumioresnetwork::Progress& progress, const klumioresnetwork::Failure& failure);
    QString upload(const QJsonObject& request, const QByteArray& data,
                   const klumioresnetwork::UploadSuccess& success, const klumioresnetwork::Progress& progress,
                   const klumioresnetwork::Failure& failure);
    // Cancels a transfer, whose callbacks aren't called any more. Returns false if there is no such transfer.
    bool cancel(const QString& key);
    QJsonObject information(const QString& key) const;

private:
    struct Transfer
    {
        QPointer<KDownloadTask> task;
        int percent = 0;
    };

    QString begin(const QJsonObject& request, const klumioresnetwork::Progress& progress,
                  const klumioresnetwork::Failure& failure);
    void run(const QString& key, const QJsonObject& request, KDownloadParams& parameters,
             const klumioresnetwork::Failure& failure, const QString& refusal);
    void fail(const QString& key, const klumioresnetwork::Failure& failure,
              const klumioresnetwork::DownloadFailInfo& information);

    QHash<QString, Transfer> m_transfers;
};
