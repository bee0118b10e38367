#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>

namespace corvane {

// A failure, in the format of the suite's reliability monitor. The order of the members is fixed.
struct SreRecord
{
    QString component;
    QString function;
    QString message;
    QMap<QString, QString> values = {};
    QString reserved = {};
    QString reservedToo = {};
    qint32 numbers[4] = {0, 4, 3, 0};
};

// Sends the record. Does nothing if the monitor, which is an add-on, isn't installed.
CORVANE_PART_EXPORT void postSreMonitor(const SreRecord& record);

} // namespace corvane
