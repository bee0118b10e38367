#include "platform/krt/info.h"

#include "platform/krt/product.h"

#include <QSysInfo>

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

QString buildId()
{
    static const QString id = product::value("Product", "BuildId").toString().left(13);
    return id;
}

QString osArch()
{
    return QSysInfo::currentCpuArchitecture();
}

} // namespace krt::info
