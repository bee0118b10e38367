#include "core/KHostSysInfoUtils.h"

#include "core/HostFacts.h"
#include "core/KHostSysInfoUtilsPrivate.h"

#include <QCoreApplication>
#include <QDir>
#include <QStorageInfo>

#include <algorithm>
#include <utility>

namespace {

// Values that change constantly.
constexpr int Amounts = MemoryUsed | SystemDriveUsed | ExtraDriveUsed;
constexpr int LastingFacts = SystemName | SystemBuild | SystemVersion | SystemArchitecture | SystemLanguage |
                             TimeZone | ProcessorName | ProcessorSpeed | MainBoard | GraphicsNames |
                             GraphicsMemory | GraphicsDrivers | MemoryTypes | MemorySpeeds | MemoryTotal |
                             SystemDrive | SystemDriveTotal | ExtraDriveTotal | DirectorySize;

int segmentCount(const QString& joined)
{
    return joined.isEmpty() ? 0 : joined.split(HostFactSeparator).size();
}

QString segment(const QString& joined, int index)
{
    return joined.split(HostFactSeparator).value(index);
}

} // namespace

KHostSysInfoUtils::KHostSysInfoUtils(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    d->detailWait.setSingleShot(true);
    connect(&d->detailWait, &QTimer::timeout, this, &KHostSysInfoUtils::onDetailInfoWaitTimeout);
    if (const QCoreApplication* application = QCoreApplication::instance())
        connect(application, &QCoreApplication::aboutToQuit, this, &KHostSysInfoUtils::onAppAboutToQuit);
    watchScreens();
}

KHostSysInfoUtils::~KHostSysInfoUtils()
{
    // Otherwise, the poster's thread may still report to this object.
    d->poster.reset();
}

void KHostSysInfoUtils::requireDetailInfo(int waitMs, bool force)
{
    constexpr int usual = 60000;
    constexpr int shortest = 1000;
    constexpr int longest = 100000;
    if (isDetailInfoRequiring())
        return;
    d->detailWait.start(qBound(shortest, waitMs < 1 ? usual : waitMs, longest));
    if (d->isQuitting)
        return;
    if (!d->poster)
        d->poster = std::make_unique<KThreadTaskPoster>();

    HostFactsRequest request{Amounts, d->extraDrive, d->directory};
    for (int fact = 1; fact <= LastingFacts; fact <<= 1) {
        if ((fact & LastingFacts) && (force || d->facts.value(fact).isEmpty()))
            request.facts |= fact;
    }
    const int number = ++d->detailRequest;
    d->detailCanceller = d->poster->postTask([=](const std::atomic_bool& isCancelled) {
        const QMap<int, QString> facts = collectHostFacts(request, isCancelled);
        QMetaObject::invokeMethod(
            this, [=] { takeDetailInfo(number, facts); }, Qt::QueuedConnection);
    });
}

bool KHostSysInfoUtils::isDetailInfoRequiring() const
{
    return d->detailWait.isActive();
}

void KHostSysInfoUtils::takeDetailInfo(int request, const QMap<int, QString>& facts)
{
    // A later request may have started after this one timed out.
    if (request != d->detailRequest)
        return;
    for (auto fact = facts.begin(); fact != facts.end(); ++fact)
        d->facts.insert(fact.key(), fact.value());
    d->detailWait.stop();
    Q_EMIT detailInfoRequired();
}

void KHostSysInfoUtils::onDetailInfoWaitTimeout()
{
    if (d->detailCanceller)
        d->detailCanceller->cancel();
}

void KHostSysInfoUtils::onAppAboutToQuit()
{
    d->isQuitting = true;
    d->poster.reset();
}

QString KHostSysInfoUtils::systemName() const
{
    return d->facts.value(SystemName);
}

QString KHostSysInfoUtils::systemBuild() const
{
    return d->facts.value(SystemBuild);
}

QString KHostSysInfoUtils::systemVersion() const
{
    return d->facts.value(SystemVersion);
}

QString KHostSysInfoUtils::systemArch() const
{
    return d->facts.value(SystemArchitecture);
}

QString KHostSysInfoUtils::systemOSlaunge() const
{
    return d->facts.value(SystemLanguage);
}

QString KHostSysInfoUtils::timeZoneCaption() const
{
    return d->facts.value(TimeZone);
}

QString KHostSysInfoUtils::cpuName() const
{
    return d->facts.value(ProcessorName);
}

QString KHostSysInfoUtils::cpuMaxClock() const
{
    return d->facts.value(ProcessorSpeed);
}

QString KHostSysInfoUtils::baseBoardName() const
{
    return d->facts.value(MainBoard);
}

QString KHostSysInfoUtils::memoryUsedSize() const
{
    return d->facts.value(MemoryUsed);
}

QString KHostSysInfoUtils::memoryTotalSize() const
{
    return d->facts.value(MemoryTotal);
}

int KHostSysInfoUtils::gpuCount() const
{
    return segmentCount(d->facts.value(GraphicsNames));
}

QString KHostSysInfoUtils::gpuName(int index) const
{
    return segment(d->facts.value(GraphicsNames), index);
}

QString KHostSysInfoUtils::gpuMemSize(int index) const
{
    return segment(d->facts.value(GraphicsMemory), index);
}

QString KHostSysInfoUtils::gpuDriver(int index) const
{
    return segment(d->facts.value(GraphicsDrivers), index);
}

int KHostSysInfoUtils::memoryCount() const
{
    return segmentCount(d->facts.value(MemoryTypes));
}

QString KHostSysInfoUtils::memoryType(int index) const
{
    return segment(d->facts.value(MemoryTypes), index);
}

QString KHostSysInfoUtils::memorySpeed(int index) const
{
    return segment(d->facts.value(MemorySpeeds), index);
}

QString KHostSysInfoUtils::memoryIntegratedTypeString() const
{
    QStringList kinds;
    for (int i = 0; i < memoryCount(); ++i) {
        const QString speed = memorySpeed(i);
        kinds << (speed.isEmpty() ? memoryType(i) : memoryType(i) + '-' + speed);
    }
    kinds.removeDuplicates();
    return kinds.join('/');
}

QString KHostSysInfoUtils::sysDriveName() const
{
    return d->facts.value(SystemDrive);
}

QString KHostSysInfoUtils::sysDriveUsedSize() const
{
    return d->facts.value(SystemDriveUsed);
}

QString KHostSysInfoUtils::sysDriveTotalSize() const
{
    return d->facts.value(SystemDriveTotal);
}

void KHostSysInfoUtils::setExtraDriveName(const QString& name)
{
    const QString drive = name.isEmpty() ? name : QDir::cleanPath(name);
    if (std::exchange(d->extraDrive, drive) == drive)
        return;
    d->facts.remove(ExtraDriveUsed);
    d->facts.remove(ExtraDriveTotal);
}

QString KHostSysInfoUtils::extraDriveName() const
{
    return d->extraDrive;
}

QString KHostSysInfoUtils::extraDriveUsedSize() const
{
    return d->facts.value(ExtraDriveUsed);
}

QString KHostSysInfoUtils::extraDriveTotalSize() const
{
    return d->facts.value(ExtraDriveTotal);
}

void KHostSysInfoUtils::setSizeCalcPath(const QString& path)
{
    if (std::exchange(d->directory, path) != path)
        d->facts.remove(DirectorySize);
}

QString KHostSysInfoUtils::extraSizeCalcPath() const
{
    return d->directory;
}

QString KHostSysInfoUtils::extraDirectoryTotalSize() const
{
    return d->facts.value(DirectorySize);
}

QString KHostSysInfoUtils::driveNameFromPath(const QString& path) const
{
    return QDir::isAbsolutePath(path) ? QStorageInfo(path).rootPath() : QString();
}

QString KHostSysInfoUtils::sizeUnitNameRemoved(const QString& size) const
{
    const QStringList units = {"GB", "MB", "KB", "TB"};
    const bool hasUnit = std::any_of(units.begin(), units.end(), [&size](const QString& unit) {
        return size.endsWith(unit, Qt::CaseInsensitive);
    });
    return hasUnit ? size.chopped(2) : size;
}

#include "moc_KHostSysInfoUtils.cpp"
