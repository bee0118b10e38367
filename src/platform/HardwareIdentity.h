#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>
#include <QVector>

#include <sys/types.h>

namespace platform {

// What the maker of a disk wrote into it. Fields that the system doesn't tell are empty.
struct DiskIdentity
{
    QByteArray model;
    QByteArray firmware;
    QByteArray serial;
};

// An adapter that is built into the machine, with the address that it was made with: 6 bytes.
struct NetworkAdapter
{
    bool isWireless = false;
    bool isXen = false; // the network of a virtual machine, else a device on the PCI bus
    QByteArray address;
};

// What tells this machine from others, as the system's files have it; no question needs special rights or
// takes longer than reading a few small files.
class CORVANE_TEST_EXPORT HardwareIdentity
{
public:
    // The folder stands for the root of the system's files.
    explicit HardwareIdentity(const QString& root = QString());

    // Disks that stay in the machine, by name.
    QVector<DiskIdentity> disks() const;
    // The disk on which the root of the file system lies, through partitions, encryption and volume groups.
    DiskIdentity systemDisk() const;
    DiskIdentity diskOf(dev_t device) const;
    QVector<NetworkAdapter> networkAdapters() const;
    // What was made up when the system was installed; never to be handed out as it is.
    QByteArray installationId() const;

private:
    DiskIdentity diskIn(const QString& folder) const;
    QByteArray permanentAddress(const QString& folder) const;

    const QString m_root;
};

} // namespace platform
