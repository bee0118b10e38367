#pragma once

#include "support/Files.h"

#include <QStorageInfo>
#include <QTemporaryDir>

#include <sys/stat.h>
#include <sys/sysmacros.h>

namespace support {

// Simulates another computer's hardware: a folder with the files that the system provides about it.
class OtherMachine
{
public:
    // Returns the folder, for classes that read information about the hardware.
    QString root() const { return m_root.path(); }

    void write(const QString& path, const QByteArray& text) const { writeFile(m_root.filePath(path), text); }

    void link(const QString& target, const QString& path) const
    {
        QDir().mkpath(QFileInfo(m_root.filePath(path)).path());
        QFile::remove(m_root.filePath(path));
        if (!QFile::link(m_root.filePath(target), m_root.filePath(path)))
            qFatal("cannot link %s", qPrintable(path));
    }

    // Sets the serial number of the disk whose first partition contains the system.
    void setSystemDisk(const QByteArray& serial) const
    {
        const QString disk = "sys/devices/pci0000:00/0000:00:1d.0/nvme/nvme0/nvme0n1";
        write(disk + "/device/model", "Quokka SSD 980\n");
        write(disk + "/device/firmware_rev", "3B2QGXA7\n");
        write(disk + "/device/serial", serial);
        write(disk + "/nvme0n1p1/partition", "1\n");
        link(disk, "sys/block/nvme0n1");
        struct stat state;
        const bool isDevice =
            ::stat(QStorageInfo::root().device().constData(), &state) == 0 && S_ISBLK(state.st_mode);
        const dev_t root = isDevice || ::stat("/", &state) != 0 ? state.st_rdev : state.st_dev;
        link(disk + "/nvme0n1p1", QString("sys/dev/block/%1:%2").arg(major(root)).arg(minor(root)));
    }

    void setAdapter(const QString& name, const QByteArray& address,
                    const QString& bus = "pci0000:00/0000:00:1f.6", bool isWireless = false) const
    {
        const QString adapter = "sys/devices/" + bus + "/net/" + name;
        write(adapter + "/type", "1\n");
        write(adapter + "/addr_assign_type", "0\n");
        write(adapter + "/address", address + '\n');
        link("sys/devices/" + bus, adapter + "/device");
        if (isWireless)
            write(adapter + "/phy80211/name", "phy0\n");
        link(adapter, "sys/class/net/" + name);
    }

    void removeAdapter(const QString& name) const { QFile::remove(m_root.filePath("sys/class/net/" + name)); }

private:
    QTemporaryDir m_root;
};

} // namespace support
