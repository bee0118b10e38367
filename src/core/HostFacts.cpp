#include "core/HostFacts.h"

#include "platform/HostHardware.h"
#include "platform/KHardwareInfo.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"

#include <QDateTime>
#include <QDir>
#include <QLocale>
#include <QStorageInfo>
#include <QSysInfo>
#include <QTimeZone>

#include <optional>

namespace {

constexpr double Mebibyte = 1024 * 1024;
constexpr double Gibibyte = 1024 * Mebibyte;

using Facts = QMap<int, QString>;

QString gibibytes(double bytes, int decimals)
{
    return QString::number(bytes / Gibibyte, 'f', decimals) + "GB";
}

void addSystem(Facts& facts)
{
    facts[SystemName] = QSysInfo::prettyProductName();
    facts[SystemBuild] = QSysInfo::kernelVersion();
    facts[SystemVersion] = QSysInfo::productVersion();
    facts[SystemArchitecture] = krt::info::osArch();
    facts[SystemLanguage] = QString::number(krt::i18n::languageIdentifier(QLocale::system().name()));

    const QTimeZone zone = QTimeZone::systemTimeZone();
    const QDateTime now = QDateTime::currentDateTimeUtc();
    const QString offset = zone.displayName(now, QTimeZone::OffsetName);
    facts[TimeZone] = QString("(%1) %2").arg(offset, QString::fromLatin1(zone.id()));
}

void addProcessor(const platform::HostHardware& hardware, Facts& facts)
{
    constexpr double megahertz = 1000;
    const int speed = hardware.processorSpeed();
    facts[ProcessorName] = KHardwareInfo::instance()->cpuName();
    facts[ProcessorSpeed] = speed > 0 ? QString::number(speed / megahertz, 'f', 2) + "GHz" : "?GHz";
}

void addGraphics(const platform::HostHardware& hardware, Facts& facts)
{
    QStringList names;
    QStringList memories;
    QStringList drivers;
    for (const platform::GraphicsAdapter& adapter : hardware.graphicsAdapters()) {
        names << adapter.name;
        memories << (adapter.memory ? QString::number(adapter.memory / Mebibyte, 'f', 0) + "MB VRAM"
                                    : "VRAM");
        drivers << adapter.driver;
    }
    facts[GraphicsNames] = names.join(HostFactSeparator);
    facts[GraphicsMemory] = memories.join(HostFactSeparator);
    facts[GraphicsDrivers] = drivers.join(HostFactSeparator);
}

void addMemory(const platform::HostHardware& hardware, Facts& facts)
{
    const platform::MemoryState memory = hardware.memory();
    facts[MemoryTotal] = gibibytes(double(memory.total), 1);
    facts[MemoryUsed] =
        memory.available > memory.total ? "?GB" : gibibytes(double(memory.total - memory.available), 1);
}

void addMemoryModules(const platform::HostHardware& hardware, Facts& facts)
{
    QStringList types;
    QStringList speeds;
    for (const platform::MemoryModule& module : hardware.memoryModules()) {
        types << (module.type.isEmpty() ? "Unknown Memory" : module.type);
        speeds << (module.speed > 0 ? QString::number(module.speed) : QString());
    }
    facts[MemoryTypes] = types.join(HostFactSeparator);
    facts[MemorySpeeds] = speeds.join(HostFactSeparator);
}

void addDrive(const QString& drive, HostFact used, HostFact total, Facts& facts)
{
    constexpr qint64 nothing = 100; // bytes
    const QStorageInfo storage(drive);
    const qint64 size = storage.bytesTotal();
    const qint64 free = storage.bytesFree();
    if (size <= 0 || free < 0 || free > size)
        facts[used] = facts[total] = "?GB";
    else {
        facts[used] = free < nothing ? gibibytes(double(size), 0) : gibibytes(double(size - free), 1);
        facts[total] = gibibytes(double(size), 0);
    }
}

// Returns the size of a folder, or nothing if cancelled. Ignores hidden folders and links, which could form
// circles.
std::optional<qint64> sizeOf(const QString& folder, const std::atomic_bool& isCancelled)
{
    qint64 size = 0;
    QStringList waiting{folder};
    while (!waiting.isEmpty()) {
        const QDir current(waiting.takeLast());
        for (const QFileInfo& file :
             current.entryInfoList(QDir::Files | QDir::Hidden | QDir::NoSymLinks, QDir::Unsorted)) {
            if (isCancelled)
                return {};
            size += file.size();
        }
        for (const QFileInfo& below :
             current.entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot | QDir::NoSymLinks, QDir::Unsorted))
            waiting << below.filePath();
        if (isCancelled)
            return {};
    }
    return size;
}

} // namespace

QMap<int, QString> collectHostFacts(const HostFactsRequest& request, const std::atomic_bool& isCancelled)
{
    const platform::HostHardware hardware;
    Facts facts;
    const auto isWanted = [&](int anyOf) { return !isCancelled && (request.facts & anyOf); };

    if (isWanted(SystemName | SystemBuild | SystemVersion | SystemArchitecture | SystemLanguage | TimeZone))
        addSystem(facts);
    if (isWanted(ProcessorName | ProcessorSpeed))
        addProcessor(hardware, facts);
    if (isWanted(GraphicsNames | GraphicsMemory | GraphicsDrivers))
        addGraphics(hardware, facts);
    if (isWanted(MainBoard))
        facts[MainBoard] = hardware.mainBoard();
    if (isWanted(MemoryTypes | MemorySpeeds))
        addMemoryModules(hardware, facts);
    if (isWanted(MemoryUsed | MemoryTotal))
        addMemory(hardware, facts);
    if (isWanted(SystemDrive | SystemDriveUsed | SystemDriveTotal)) {
        facts[SystemDrive] = QDir::rootPath();
        addDrive(QDir::rootPath(), SystemDriveUsed, SystemDriveTotal, facts);
    }
    if (isWanted(ExtraDriveUsed | ExtraDriveTotal) && !request.extraDrive.isEmpty())
        addDrive(request.extraDrive, ExtraDriveUsed, ExtraDriveTotal, facts);
    if (isWanted(DirectorySize) && !request.directory.isEmpty()) {
        if (const auto size = sizeOf(request.directory, isCancelled))
            facts[DirectorySize] = *size > 0 ? QString::number(double(*size) / Mebibyte, 'f', 0) + "MB" : "";
    }
    return facts;
}
