#pragma once

#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

// The gallery's client of the cloud service, which reports the progress of downloads to lists of recent
// files.
class GalleryCloud : public KCloudSvrProxy
{
    Q_OBJECT

public:
    using KCloudSvrProxy::KCloudSvrProxy;

    // Starts the service and sets the property "isStarted". Emits zarnInited() when the service is available.
    void start();

Q_SIGNALS:
    void notifyRecentFileStateChanged(const QVector<vek::zarn::CloudItem>& items);

private Q_SLOTS:
    void onActions(const QMap<QString, QString>& actions);
};
