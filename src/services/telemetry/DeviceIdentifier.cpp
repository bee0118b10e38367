#include "services/telemetry/DeviceIdentifier.h"

#include "platform/HardwareIdentity.h"

#include <QCryptographicHash>
#include <QMessageAuthenticationCode>

#include <algorithm>

namespace {

using platform::DiskIdentity;
using platform::NetworkAdapter;

// Returns the disk for the ID. The third version uses the disk with the operating system, the others the
// first one with a serial number.
DiskIdentity chosenDisk(const platform::HardwareIdentity& hardware, HdidGeneration generation)
{
    if (generation == HdidGeneration::Third)
        return hardware.systemDisk();
    for (const DiskIdentity& disk : hardware.disks()) {
        if (!disk.serial.isEmpty())
            return disk;
    }
    return {};
}

// Returns a digest, from which the system's own ID can't be determined.
QByteArray installationEntry(const platform::HardwareIdentity& hardware)
{
    const QByteArray id = hardware.installationId();
    if (id.isEmpty())
        return {};
    return QMessageAuthenticationCode::hash(id, "device identifier", QCryptographicHash::Sha256)
        .left(16)
        .toHex()
        .toUpper();
}

} // namespace

QByteArray hdidDiskRecord(const platform::HardwareIdentity& hardware, HdidGeneration generation)
{
    const DiskIdentity disk = chosenDisk(hardware, generation);
    if (disk.serial.isEmpty())
        return {};
    return disk.model.leftJustified(4, ' ', true) + disk.firmware.leftJustified(4, ' ', true) +
           disk.serial.leftJustified(20, ' ', true);
}

QList<QByteArray> hdidMacEntries(const platform::HardwareIdentity& hardware, HdidGeneration generation)
{
    QList<QByteArray> wired;
    QList<QByteArray> wireless;
    for (const NetworkAdapter& adapter : hardware.networkAdapters()) {
        if (!adapter.isXen || generation != HdidGeneration::Third)
            (adapter.isWireless ? wireless : wired) << adapter.address.toHex('-').toUpper();
    }
    QList<QByteArray> entries = wired;
    if (entries.isEmpty() && generation != HdidGeneration::First)
        entries = wireless;
    if (entries.isEmpty() && generation != HdidGeneration::First)
        entries << installationEntry(hardware);
    entries.removeAll(QByteArray());
    std::sort(entries.begin(), entries.end());
    return entries;
}

QByteArray hdidMacText(const QList<QByteArray>& entries)
{
    return entries.join('+');
}

QString hdidValue(const QByteArray& diskRecord, const QByteArray& macText)
{
    return QCryptographicHash::hash(diskRecord + '|' + macText, QCryptographicHash::Md5).toHex();
}
