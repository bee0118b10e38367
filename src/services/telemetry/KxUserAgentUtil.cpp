#include "services/telemetry/KxUserAgentUtil.h"

#include "platform/OperatingSystem.h"
#include "platform/krt/info.h"
#include "platform/krt/settings.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/PrivacyProtocol.h"

#include <QSysInfo>

namespace {

constexpr char WebSite[] = "http://www.halvane.example";
// The ID of all machines whose own one may not be sent.
constexpr char NoIdentifier[] = "00000000000000000000000000000000";

// Returns text in Base64, including the padding.
QString base64(const QString& text)
{
    return QString::fromLatin1(text.toUtf8().toBase64(QByteArray::Base64UrlEncoding));
}

QString machineName()
{
    static const QString name = KxUserAgentUtil::getHDID2() + ':' + base64(QSysInfo::machineHostName());
    return name;
}

} // namespace

QString KxUserAgentUtil::getHDID2()
{
    static const QString identifier = [] {
        const QString known = KDcInfoCDetail::getHdid2();
        return known.isEmpty() ? NoIdentifier : known;
    }();
    return identifier;
}

QString KxUserAgentUtil::getVersion()
{
    static const QString version = [] {
        const QString stored = krt::KCommonSettings().value("Version").toString();
        return stored.isEmpty() ? krt::info::version() : stored;
    }();
    return version;
}

QString KxUserAgentUtil::getUserAgent()
{
    const platform::OperatingSystem& system = platform::operatingSystem();
    const QString machine = isPrivacyProtocolAccepted()
                                ? machineName()
                                : QString::fromWCharArray(KDcInfoCDetail::getPrivacyHdid()) + ':';
    return QString("VEKUA/1.0 (pc-office:%1; %2:%3 %4; %5)")
        .arg(getVersion(), system.name, system.version, system.architecture, machine);
}

QString KxUserAgentUtil::getBase64UserAgent()
{
    return base64(getUserAgent());
}

QString KxUserAgentUtil::getUserAgentTargetUrl()
{
    return WebSite;
}
