#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// What the firmware says of machine and board. A text that it doesn't tell at all is null; one that it leaves
// open is empty.
class CORVANE_EXPORT SMBIOS
{
public:
    // This machine's, read at the first question.
    static const SMBIOS& instance();

    // The table as platform::firmwareTable() answers it.
    explicit SMBIOS(const QByteArray& table);

    // Whether the table was there as a whole; else nothing was read.
    bool isValid() const { return m_isValid; }

    int majorVersion = 0;
    int minorVersion = 0;
    int revision = 0;
    QString biosVendor;
    QString biosVersion;
    QString biosReleaseDate;
    // Major times 65536, and minor.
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
