#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// The firmware's data on the machine and its board. A string that the firmware doesn't have is null; one
// that it leaves blank is empty.
class CORVANE_EXPORT SMBIOS
{
public:
    // Returns this machine's data, which is read on the first call.
    static const SMBIOS& instance();

    // Reads a table that platform::firmwareTable() has returned.
    explicit SMBIOS(const QByteArray& table);

    // Returns whether the table was complete. Otherwise, nothing was read.
    bool isValid() const { return m_isValid; }

    int majorVersion = 0;
    int minorVersion = 0;
    int revision = 0;
    QString biosVendor;
    QString biosVersion;
    QString biosReleaseDate;
    // The major version times 65536, plus the minor version.
    quint32 biosRelease = 0;
    quint32 controllerRelease = 0;
    QString systemManufacturer;
    QString systemProductName;
    QString systemVersion;
    QString systemSerialNumber;
    QByteArray systemUuid = QByteArray(16, '\0');
    QString systemSku;
    QString systemFamily;
    QString boardManufacturer;
    QString boardProduct;
    QString boardVersion;
    QString boardSerialNumber;
    QString boardAssetTag;
    QString boardLocation;

private:
    void readStructure(const QByteArray& formatted, const QByteArray& texts);

    bool m_isValid = false;
};
