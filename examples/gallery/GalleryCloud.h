#pragma once

#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

// The gallery's client of the cloud service. Lists of recent files hear from it how far downloads are.
class GalleryCloud : public KCloudSvrProxy
{
    Q_OBJECT

public:
    using KCloudSvrProxy::KCloudSvrProxy;

    // Programs start without the service. Pages find the property "isStarted", and hear zarnInited.
    void start();

Q_SIGNALS:
    void notifyRecentFileStateChanged(const QVector<vek::zarn::CloudItem>& items);

private Q_SLOTS:
    void onActions(const QMap<QString, QString>& actions);
};
