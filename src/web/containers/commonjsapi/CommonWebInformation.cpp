#include "web/containers/commonjsapi/CommonWebInformation.h"

#include "platform/krt/krt.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/telemetry/KDcInfoCDetail.h"

const QVariantMap& getAppInfo()
{
    static const QVariantMap information{
        {"guid", KDcInfoCDetail::getGuid()},
        {"uuid", KDcInfoCDetail::getUuid()},
        {"hdid", KDcInfoCDetail::getHdid()},
        {"hdid3", KDcInfoCDetail::getHdid3()},
        {"dist", KDcInfoCDetail::getMC()},
        {"channelid", KDcInfoCDetail::getMC()},
        {"version", KDcInfoCDetail::getVersion()},
        {"name", krt::appName()},
        {"platform", "win"},
    };
    return information;
}

bool userLogined()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    return cloud && cloud->isLogined();
}

QString getUserId()
{
    return corvane::cloudLogin().userID;
}

namespace corvane {

QVariantMap withoutIdentifiers(QVariantMap information)
{
    for (const char* identifier : {"guid", "uuid", "hdid", "hdid3"})
        information.remove(identifier);
    return information;
}

} // namespace corvane
