#include "services/remoteconfig/DeviceAttributes.h"

#include "platform/HostHardware.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"

#include <QSysInfo>
#include <QVersionNumber>

namespace {

constexpr char Channel[] = "10"; // the channel through which the product is distributed

QString osVersionText()
{
    const auto version = QVersionNumber::fromString(QSysInfo::productVersion());
    return QString("%1.%2.%3")
        .arg(version.majorVersion())
        .arg(version.minorVersion())
        .arg(version.microVersion());
}

QString orElse(const QString& text, const char* otherwise)
{
    return text.isEmpty() ? QString(otherwise) : text;
}

} // namespace

QVariantMap deviceAttributes()
{
    static const QString osVersion = osVersionText();
    static const bool isLaptop = platform::HostHardware().hasBattery();
    return {
        {"cid", QString(Channel)},
        {"version", orElse(krt::info::version(), "x.x.x.x")},
        {"product_type", krt::kcmc::value("ProductIdentifier", "value")},
        {"distrib_number", orElse(krt::product::distribNumber(), "x.x")},
        {"osname", krt::info::osName()},
        {"osversion", osVersion},
        {"device_type", QString(isLaptop ? "laptop" : "desktop")},
    };
}
