#include "platform/HardwareIdentity.h"

#include "platform/FileDescriptor.h"
#include "platform/SystemFiles.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QStorageInfo>

#include <cstring>

#include <linux/ethtool.h>
#include <linux/sockios.h>
#include <net/if.h>
#include <net/if_arp.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/sysmacros.h>

namespace platform {

namespace {

constexpr int AddressLength = 6;
constexpr int MostLayers = 16; // of volumes that are based on each other

QByteArray firstOf(const QString& folder, std::initializer_list<const char*> names)
{
    for (const char* name : names) {
        const QByteArray text = systemFile(folder + '/' + name);
        if (!text.isEmpty())
            return text;
    }
    return {};
}

bool isBehindUsb(const QString& devicePath)
{
    return devicePath.contains("/usb");
}

// Asks the driver, because the address in use may be random to protect the user.
QByteArray addressFromDriver(const QString& adapter)
{
    constexpr int room = 32;
    alignas(ethtool_perm_addr) char memory[sizeof(ethtool_perm_addr) + room] = {};
    auto* const answer = reinterpret_cast<ethtool_perm_addr*>(memory);
    answer->cmd = ETHTOOL_GPERMADDR;
    answer->size = room;
    ifreq request = {};
    std::strncpy(request.ifr_name, QFile::encodeName(adapter).constData(), IFNAMSIZ - 1);
    request.ifr_data = memory;
    const FileDescriptor socket(::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0));
    if (socket < 0 || ::ioctl(socket, SIOCETHTOOL, &request) != 0 || answer->size != AddressLength)
        return {};
    const QByteArray address(memory + sizeof *answer, AddressLength);
    return address.count('\0') == AddressLength ? QByteArray() : address;
}

} // namespace

HardwareIdentity::HardwareIdentity(const QString& root)
    : m_root(root)
{}

DiskIdentity HardwareIdentity::diskIn(const QString& folder) const
{
    DiskIdentity disk;
    disk.model = firstOf(folder, {"device/model", "device/name"});
    disk.firmware = firstOf(folder, {"device/firmware_rev", "device/rev", "device/fwrev"});
    disk.serial = firstOf(folder, {"device/serial", "serial"});
    // The serial number of some kinds of disks is known only to udev.
    const auto known = deviceProperties(m_root, 'b' + systemFile(folder + "/dev"));
    const auto complete = [&known](QByteArray& field, const char* name) {
        if (field.isEmpty())
            field = known.value(name);
    };
    complete(disk.model, "ID_MODEL");
    complete(disk.firmware, "ID_REVISION");
    complete(disk.serial, "ID_SERIAL_SHORT");
    return disk;
}

QVector<DiskIdentity> HardwareIdentity::disks() const
{
    QVector<DiskIdentity> found;
    const QDir all(m_root + "/sys/block");
    for (const QString& name : all.entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Name)) {
        const QString folder = QFileInfo(all.filePath(name)).canonicalFilePath();
        // A volume that consists of other disks has no device of its own.
        if (QFileInfo::exists(folder + "/device") && systemFile(folder + "/removable") != "1" &&
            !isBehindUsb(folder))
            found << diskIn(folder);
    }
    return found;
}

DiskIdentity HardwareIdentity::systemDisk() const
{
    struct stat state;
    // Some file systems have their own device numbers. The mounted device has the disk's number.
    if (::stat(QStorageInfo::root().device().constData(), &state) == 0 && S_ISBLK(state.st_mode))
        return diskOf(state.st_rdev);
    return ::stat("/", &state) == 0 ? diskOf(state.st_dev) : DiskIdentity();
}

DiskIdentity HardwareIdentity::diskOf(dev_t device) const
{
    const QString link = QString("%1/sys/dev/block/%2:%3").arg(m_root).arg(major(device)).arg(minor(device));
    QString folder = QFileInfo(link).canonicalFilePath();
    for (int layer = 0; layer < MostLayers && !folder.isEmpty(); ++layer) {
        const QDir below(folder + "/slaves");
        const QStringList parts = below.entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Name);
        if (QFileInfo::exists(folder + "/partition"))
            folder = QFileInfo(folder).path();
        else if (!parts.isEmpty())
            folder = QFileInfo(below.filePath(parts.first())).canonicalFilePath();
        else
            return diskIn(folder);
    }
    return {};
}

QVector<NetworkAdapter> HardwareIdentity::networkAdapters() const
{
    QVector<NetworkAdapter> found;
    const QDir all(m_root + "/sys/class/net");
    for (const QString& name : all.entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Name)) {
        const QString folder = all.filePath(name);
        const QString device = QFileInfo(folder + "/device").canonicalFilePath();
        NetworkAdapter adapter;
        adapter.isXen = QFileInfo(device + "/subsystem").canonicalFilePath().endsWith("/xen");
        adapter.isWireless = QFileInfo::exists(folder + "/phy80211");
        const bool isBuiltIn = adapter.isXen || (device.contains("/pci") && !isBehindUsb(device));
        if (!isBuiltIn || systemFile(folder + "/type").toInt() != ARPHRD_ETHER)
            continue;
        adapter.address = permanentAddress(folder);
        if (!adapter.address.isEmpty())
            found << adapter;
    }
    return found;
}

QByteArray HardwareIdentity::permanentAddress(const QString& folder) const
{
    const QByteArray address =
        m_root.isEmpty() ? addressFromDriver(QFileInfo(folder).fileName()) : QByteArray();
    const bool isPermanent = systemFile(folder + "/addr_assign_type") == "0";
    return address.isEmpty() && isPermanent ? QByteArray::fromHex(systemFile(folder + "/address")) : address;
}

QByteArray HardwareIdentity::installationId() const
{
    return systemFile(m_root + "/etc/machine-id");
}

} // namespace platform
