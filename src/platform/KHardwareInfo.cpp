/*
 * Reads /proc/meminfo and /proc/cpuinfo into two static records, each filled by the first call
 * that needs it. C++ runs such an initialization once, even if several threads arrive together.
 * The public methods only convert or return these fields, so later changes of the system don't
 * show.
 */
#include "platform/KHardwareInfo.h"

#include "platform/krt/PerfSpan.h"

#include <QFile>
#include <QHash>

#include <cmath>
#include <thread>

namespace {

// Reads a system file whose lines have the form "name: value". If a name is repeated, the first value
// applies.
QHash<QByteArray, QByteArray> readFacts(const char* path)
{
    QHash<QByteArray, QByteArray> facts;
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return facts;
    for (const QByteArray& line : file.readAll().split('\n')) {
        const int colon = line.indexOf(':');
        const QByteArray name = line.left(colon).trimmed();
        // /proc/cpuinfo repeats its names for each logical core, so the first core's values are
        // kept. Lines without a name are dropped.
        if (colon > 0 && !facts.contains(name))
            facts.insert(name, line.mid(colon + 1).trimmed());
    }
    return facts;
}

struct Memory
{
    double total;
    double available;
};

const Memory& memory()
{
    static const Memory read = [] {
        const krt::PerfMethodSpan span("KHardwareInfo::ensureMemoryInfo");
        const auto facts = readFacts("/proc/meminfo");
        const auto bytes = [&facts](const char* name) {
            const QByteArray kibibytes = facts.value(name);
            // Cuts the unit off: "2048 kB" gives 2048 * 1024 = 2097152 bytes. A missing name gives
            // 0.
            return kibibytes.left(kibibytes.indexOf(' ')).toDouble() * 1024;
        };
        return Memory{bytes("MemTotal"), bytes("MemAvailable")};
    }();
    return read;
}

struct Processor
{
    QString name;
    int frequency;
};

const Processor& processor()
{
    static const Processor read = [] {
        const krt::PerfMethodSpan span("KHardwareInfo::ensureProcessorInfo");
        const auto facts = readFacts("/proc/cpuinfo");
        // The file has fractions, so "3599.8" becomes 3600.
        return Processor{QString::fromUtf8(facts.value("model name")),
                         qRound(facts.value("cpu MHz").toDouble())};
    }();
    return read;
}

} // namespace

KHardwareInfo* KHardwareInfo::instance()
{
    static KHardwareInfo info;
    return &info;
}

double KHardwareInfo::totalMemory(unsigned unit) const
{
    // Unit 2 divides by 1024 * 1024.
    return memory().total / std::pow(1024.0, unit);
}

double KHardwareInfo::availableMemory(unsigned unit) const
{
    return memory().available / std::pow(1024.0, unit);
}

QString KHardwareInfo::cpuName() const
{
    return processor().name;
}

int KHardwareInfo::cpuFrequency() const
{
    return processor().frequency;
}

unsigned KHardwareInfo::cpuLogicalCores() const
{
    return std::thread::hardware_concurrency();
}
