#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// The content of a cached configuration's file.
struct CORVANE_EXPORT CacheDataStruct
{
    qint64 time = 0; // when the file was written, in milliseconds since 1970
    QString version; // the version of the product that wrote the file
    QByteArray md5;
    QByteArray data;
};

enum class CacheDataStatus {
    NotRead,
    Valid,
    Missing, // no file, or one of another version of the product
    Unreadable,
    Expired,
    Damaged,
};
