#include "services/remoteconfig/DeviceAttributes.h"

#include "platform/HostHardware.h"
#include "platform/krt/info.h"
#include "platform/krt/product.h"

#include <QSysInfo>
#include <QVersionNumber>

static QString osVersionText()
{
    const auto version = QVersionNumber::fromString(QSysInfo::productVersion());
    return QString("%1.%2.%3")
        .arg(version.majorVersion())
        .arg(version.minorVersion())
        .arg(version.microVersion());
}

QString deviceCid()
{
    return QStringLiteral("10");
}

QString distribNumberText()
{
    const QString number = krt::product::distribNumber();
    return number.isEmpty() ? QStringLiteral("x.x") : number;
}

QString osNameText()
{
    return krt::info::osName();
}

QString osVersion()
{
    static const QString version = osVersionText();
    return version;
}

QString deviceType()
{
    static const QString type = platform::HostHardware().hasBattery() ? "laptop" : "desktop";
    return type;
}
