#include "services/cloud/vekdrivert.h"

#include "platform/Settings.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"

#include <algorithm>

namespace {

QStringList incompatibleDrivers()
{
    const QString own = krt::settings::queryString(
        QSettings::UserScope, "Software/halvane/VEKCloud/usercenter/vekdrive", "unCompatibleDriver");
    if (!own.isEmpty())
        return QString::fromUtf8(QByteArray::fromBase64(own.toLatin1())).split(';', Qt::SkipEmptyParts);
    return {"LDMFilter", "TsdEncrypt", "TsdEncryptMF", "hsefs", "SecPatron", "UniProtect", "DSESafeCtrlDrv"};
}

bool isInstalled(const QString& driver)
{
    platform::Settings services("HKEY_LOCAL_MACHINE/SYSTEM/CurrentControlSet/Services");
    services.beginGroup(driver);
    return !services.value("ImagePath").toString().isEmpty();
}

} // namespace

bool vekdrivert::isSystemEnvCompatibleVekDrive()
{
    if (!krt::product::getFuncSwitchState("SystemEnvCompatibleVekDriveEnabled", true,
                                          krt::product::KRTRegInfo()))
        return true;
    static const bool isCompatible = [] {
        const QStringList drivers = incompatibleDrivers();
        return std::none_of(drivers.begin(), drivers.end(), isInstalled);
    }();
    return isCompatible;
}
