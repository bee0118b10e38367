/*
 * Answers questions about the machine from the kernel's text files and from the properties that
 * deviceProperties() finds. The paths built here begin with m_root, so another folder can take the
 * place of the real system. Nothing is kept between calls. Text that isn't a number turns into 0
 * and an absent property into an empty string, and these are the values that mean "unknown".
 */
#include "platform/HostHardware.h"

#include "platform/KHardwareInfo.h"
#include "platform/SystemFiles.h"

#include <QDir>
#include <QFileInfo>
#include <QSysInfo>

#include <algorithm>

namespace platform {

namespace {

constexpr char Devices[] = "/sys/bus/pci/devices/";
// Compared as the start of the file's text, so that the subclass doesn't matter: "0x030000" and
// "0x030200" both match.
constexpr char DisplayClass[] = "0x03";

} // namespace

HostHardware::HostHardware(const QString& root)
    : m_root(root)
{}

QString HostHardware::mainBoard() const
{
    const QString folder = m_root + "/sys/class/dmi/id/";
    return QString::fromUtf8(systemFile(folder + "board_vendor") + ' ' + systemFile(folder + "board_name"))
        .trimmed();
}

int HostHardware::processorSpeed() const
{
    constexpr int kilohertz = 1000;
    // The file counts in kHz, so "4200000" becomes 4200. Text without a number gives 0, and the
    // speed from /proc/cpuinfo is then used, whatever m_root is.
    const int highest =
        systemFile(m_root + "/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq").toInt() / kilohertz;
    return highest > 0 ? highest : KHardwareInfo::instance()->cpuFrequency();
}

QVector<GraphicsAdapter> HostHardware::graphicsAdapters() const
{
    QVector<GraphicsAdapter> adapters;
    const QDir devices(m_root + Devices);
    for (const QString& slot : devices.entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Name)) {
        if (systemFile(devices.filePath(slot + "/class")).startsWith(DisplayClass))
            adapters << graphicsAdapter(slot);
    }
    return adapters;
}

GraphicsAdapter HostHardware::graphicsAdapter(const QString& slot) const
{
    const QString folder = m_root + Devices + slot;
    GraphicsAdapter adapter;
    const auto known = deviceProperties(m_root, "+pci:" + slot.toLatin1());
    adapter.name = QString::fromUtf8(known.value("ID_VENDOR_FROM_DATABASE") + ' ' +
                                     known.value("ID_MODEL_FROM_DATABASE"))
                       .trimmed();
    // The device's numbers replace a missing name: "0x1234" and "0x5678" become "1234:5678".
    if (adapter.name.isEmpty())
        adapter.name = QString::fromLatin1(systemFile(folder + "/vendor").mid(2) + ':' +
                                           systemFile(folder + "/device").mid(2));
    adapter.memory = systemFile(folder + "/mem_info_vram_total").toULongLong();

    // The link "driver" leads to a folder with the driver's name. Without a driver, the canonical
    // path is empty, and so the field stays empty.
    const QString driver = QFileInfo(QFileInfo(folder + "/driver").canonicalFilePath()).fileName();
    if (!driver.isEmpty()) {
        // Drivers that are part of the kernel have the kernel's version.
        const QString version = systemFile(m_root + "/sys/module/" + driver + "/version");
        adapter.driver = driver + ' ' + (version.isEmpty() ? QSysInfo::kernelVersion() : version);
    }
    return adapter;
}

QVector<MemoryModule> HostHardware::memoryModules() const
{
    QVector<MemoryModule> modules;
    const auto known = deviceProperties(m_root, "+dmi:id");
    // The first number without any property ends the list, so an empty slot must be skipped below
    // rather than end the loop. The "_" after the number keeps slot 1 from matching the properties
    // of slot 10.
    for (int slot = 0;; ++slot) {
        const QByteArray name = "MEMORY_DEVICE_" + QByteArray::number(slot) + '_';
        const bool isThere = std::any_of(known.keyBegin(), known.keyEnd(),
                                         [&name](const QByteArray& key) { return key.startsWith(name); });
        if (!isThere)
            return modules;
        // A slot without this property counts as filled.
        if (known.value(name + "PRESENT") == "0")
            continue;
        // If the type is unknown, the firmware contains "Unknown" or "<OUT OF SPEC>".
        const QString type = QString::fromLatin1(known.value(name + "TYPE"));
        modules << MemoryModule{type == "Unknown" || type.startsWith('<') ? QString() : type,
                                known.value(name + "SPEED_MTS").toInt()};
    }
}

bool HostHardware::hasBattery() const
{
    const QDir supplies(m_root + "/sys/class/power_supply");
    const QStringList names = supplies.entryList(QDir::Dirs | QDir::NoDotAndDotDot);
    // A missing scope counts as the machine's own battery; only "Device" excludes one.
    return std::any_of(names.begin(), names.end(), [&](const QString& name) {
        return systemFile(supplies.filePath(name + "/type")) == "Battery" &&
               systemFile(supplies.filePath(name + "/scope")) != "Device";
    });
}

MemoryState HostHardware::memory() const
{
    constexpr quint64 kibibyte = 1024;
    MemoryState state;
    for (const QByteArray& line : systemFile(m_root + "/proc/meminfo").split('\n')) {
        // The columns are padded with several blanks. simplified() reduces them to one, so that
        // the number is word 1.
        const QList<QByteArray> words = line.simplified().split(' ');
        if (words.first() == "MemTotal:")
            state.total = words.value(1).toULongLong() * kibibyte;
        else if (words.first() == "MemAvailable:")
            state.available = words.value(1).toULongLong() * kibibyte;
    }
    return state;
}

} // namespace platform
