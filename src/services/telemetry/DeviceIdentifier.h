#pragma once

#include <QByteArray>
#include <QList>
#include <QString>

namespace platform {
class HardwareIdentity;
}

// The versions of the device ID, which is a digest of facts about the machine's disk and network adapters.
// Servers still identify machines by the earlier versions too.
enum class HdidGeneration { First, Second, Third };

// Returns 4 characters of the disk's model, 4 of its firmware and 20 of its serial number, or an empty array
// if the disk has no serial number.
QByteArray hdidDiskRecord(const platform::HardwareIdentity& hardware, HdidGeneration generation);

// Returns the addresses that are part of the ID, such as "0A-1B-...", in ascending order. The first version
// uses wired adapters only. For the other versions, the list is never empty if the system has an ID of its
// own.
QList<QByteArray> hdidMacEntries(const platform::HardwareIdentity& hardware, HdidGeneration generation);
QByteArray hdidMacText(const QList<QByteArray>& entries);

// Returns 32 lower-case hexadecimal digits.
QString hdidValue(const QByteArray& diskRecord, const QByteArray& macText);
