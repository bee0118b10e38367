#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>
#include <QVector>

#include <sys/types.h>

namespace platform {

// The identity of a disk as its maker has recorded it. Unknown fields are empty.
struct DiskIdentity
{
    QByteArray model;
    QByteArray firmware;
    QByteArray serial;
};

// A network adapter that is built into the machine. Its address has 6 bytes and was assigned by its maker.
struct NetworkAdapter
{
    bool isWireless = false;
    bool isXen = false; // a virtual machine's adapter; otherwise a PCI device
    QByteArray address;
};

// Reads from the system's files what distinguishes this machine from others. No function needs special rights
// or takes longer than reading a few small files.
class CORVANE_TEST_EXPORT HardwareIdentity
{
public:
    // `root` is the folder that contains the system's files.
    explicit HardwareIdentity(const QString& root = QString());

    // Returns the disks that can't be removed, sorted by name.
    QVector<DiskIdentity> disks() const;
    // Returns the disk that contains the root of the file system. Partitions, encryption and volume groups
    // are followed.
    DiskIdentity systemDisk() const;
    DiskIdentity diskOf(dev_t device) const;
    QVector<NetworkAdapter> networkAdapters() const;
    // Returns the random ID that was created when the system was installed. Never pass it on unchanged.
    QByteArray installationId() const;

private:
    DiskIdentity diskIn(const QString& folder) const;
    QByteArray permanentAddress(const QString& folder) const;

    const QString m_root;
};

} // namespace platform
