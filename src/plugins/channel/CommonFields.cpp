#include "plugins/channel/CommonFields.h"

#include "core/CloudUser.h"
#include "platform/krt/info.h"
#include "platform/krt/settings.h"
#include "services/remoteconfig/DeviceAttributes.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/KHdidMgr.h"
#include "services/telemetry/PrivacyProtocol.h"

#include <mutex>

namespace kpluginchannel {

namespace {

QVariantMap buildCommonFields(const QString& machine, const QString& user)
{
    QVariantMap fields = deviceAttributes();
    fields["hdid"] = machine;
    fields["osname"] = krt::info::osNameTemporary();
    fields["user_id"] = user;
    return fields;
}

} // namespace

QVariantMap commonFields(int milliseconds)
{
    static std::mutex mutex;
    static QVariantMap known;
    {
        const std::lock_guard lock(mutex);
        if (!known.isEmpty())
            return known;
    }
    if (!isPrivacyProtocolAccepted())
        return buildCommonFields(QString::fromWCharArray(KDcInfoCDetail::getPrivacyHdid()), "0");
    const QString machine = hardwareId(milliseconds);
    const QVariantMap fields = buildCommonFields(machine, QString::number(corvane::cloudUserNumber()));
    const std::lock_guard lock(mutex);
    if (known.isEmpty() && !machine.isEmpty())
        known = fields;
    return known.isEmpty() ? fields : known;
}

QString hardwareId(int milliseconds)
{
    return KHdidMgr::shared(HdidGeneration::Third).query(milliseconds);
}

QString sdkVersion()
{
    return "1.2.0";
}

QString clientVersion()
{
    return deviceAttributes()["version"].toString();
}

QString configuredVersion()
{
    return krt::KCommonSettings().value("Version").toString();
}

} // namespace kpluginchannel
