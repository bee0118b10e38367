#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// What the file of a kept configuration holds.
struct CORVANE_EXPORT CacheDataStruct
{
    qint64 time = 0; // of writing, in milliseconds since 1970
    QString version; // of the product that wrote it
    QByteArray md5;
    QByteArray data;
};

enum class CacheDataStatus {
    NotRead,
    Valid,
    Missing, // or written by another version of the product
    Unreadable,
    Expired,
    Damaged,
};
