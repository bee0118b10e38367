#include "platform/krt/info.h"

#include "platform/Modules.h"
#include "platform/OperatingSystem.h"
#include "platform/PathInside.h"
#include "platform/krt/dirs.h"
#include "platform/krt/product.h"

#include <QDir>
#include <QSysInfo>

#include <algorithm>
#include <mutex>

namespace krt::info {

namespace {

std::mutex versionMutex;

QString& givenVersion()
{
    static auto* version = new QString;
    return *version;
}

} // namespace

QString version()
{
    {
        std::lock_guard lock(versionMutex);
        if (!givenVersion().isEmpty())
            return givenVersion();
    }
    return product::value("Product", "Version").toString();
}

void setVersion(const QString& version)
{
    std::lock_guard lock(versionMutex);
    givenVersion() = version;
}

int versionCompare(const QString& first, const QString& second)
{
    const QStringList firstParts = first.split('.');
    const QStringList secondParts = second.split('.');
    for (int i = 0; i < std::max(firstParts.size(), secondParts.size()); ++i) {
        const quint64 a = firstParts.value(i).trimmed().toULongLong();
        const quint64 b = secondParts.value(i).trimmed().toULongLong();
        if (a != b)
            return a < b ? -1 : 1;
    }
    return 0;
}

QString buildId()
{
    constexpr int longest = 13;
    static const QString id = [] {
        const QByteArray found = platform::loadedModuleAt(quint64(&versionMutex)).buildId;
        return QString::fromLatin1(found.toHex().left(longest));
    }();
    return id;
}

bool isInstallPerUser()
{
    return platform::liesInside(dirs::app(), QDir::homePath());
}

QString osArch()
{
    return QSysInfo::currentCpuArchitecture();
}

QString osName()
{
    return platform::operatingSystem().name;
}

QString osNameTemporary()
{
    return QSysInfo::prettyProductName();
}

} // namespace krt::info
