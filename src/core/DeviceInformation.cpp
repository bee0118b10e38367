#include "core/DeviceInformation.h"

#include "core/KCCCommonSettings.h"
#include "platform/KHardwareInfo.h"
#include "platform/desktop/TabletMode.h"
#include "platform/krt/KProcessLock.h"
#include "platform/krt/settings.h"

#include <QTouchDevice>
#include <QUuid>

#include <cmath>
#include <memory>

namespace corvane {

namespace {

QString readOrMakeDeviceId()
{
    // Locked, because programs that start at the same time must use the same ID.
    const std::unique_ptr<IKProcessLockInstance> lock(_XCreateKProcessLockInstance("deviceid"));
    lock->lock();
    krt::KHKSoftwareSettings settings(0, "roamingdevice");
    QString id = settings.value("deviceid").toString();
    if (id.isEmpty()) {
        id = "UUID-" + QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
        settings.setValue("deviceid", id);
    }
    return id;
}

} // namespace

QString deviceID()
{
    static const QString id = readOrMakeDeviceId();
    return id;
}

KOSVersion getOSVersion()
{
    return Os10;
}

bool isLowPerformanceMachine()
{
    constexpr unsigned gibibytes = 3;
    constexpr int enough = 4;
    static const bool isWeak = std::ceil(KHardwareInfo::instance()->totalMemory(gibibytes)) < enough ||
                               KHardwareInfo::instance()->cpuLogicalCores() < enough;
    return isWeak;
}

bool isTouchSupportEnabled()
{
    static const bool isEnabled =
        KCCCommonSettings().value("touchSupportEnabled", !QTouchDevice::devices().isEmpty()).toBool();
    return isEnabled;
}

bool isHighPrecisonTouchpadEnabled()
{
    return getOSVersion() >= Os10 && !isTouchSupportEnabled();
}

bool isTabletDeviceMode()
{
    return platform::isInTabletMode();
}

bool isTabletFreeMultiWinMode()
{
    return isTabletDeviceMode();
}

bool isSupportDeleteCookie()
{
    static const bool isSupported = krt::KCommonSettings().value("enableDeleteCookie", true).toBool();
    return isSupported;
}

} // namespace corvane
