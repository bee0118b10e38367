#pragma once

#include <QByteArray>
#include <QList>
#include <QString>

namespace platform {
class HardwareIdentity;
}

// A device identifier names one machine: the digest of a text about its disk and its network adapters. There
// are three generations of it, since those who compare identifiers know the machine by the earlier ones too.
enum class HdidGeneration { First, Second, Third };

// 4 characters of the disk's model, 4 of its firmware, 20 of its serial number; empty for a disk without one.
QByteArray hdidDiskRecord(const platform::HardwareIdentity& hardware, HdidGeneration generation);

// The addresses that count, "0A-1B-..." each, in ascending order. The first generation knows wired adapters
// only; the others are never without an entry as long as the system has an identity of its own.
QList<QByteArray> hdidMacEntries(const platform::HardwareIdentity& hardware, HdidGeneration generation);
QByteArray hdidMacText(const QList<QByteArray>& entries);

// 32 lower-case hexadecimal digits.
QString hdidValue(const QByteArray& diskRecord, const QByteArray& macText);
