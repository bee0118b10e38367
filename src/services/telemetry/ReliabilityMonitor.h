#pragma once

#include <QMap>
#include <QString>

namespace corvane {

// What failed, for the suite's reliability monitor, which knows this layout.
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

// Nothing happens without the monitor, an add-on of its own.
void postSreMonitor(const SreRecord& record);

} // namespace corvane
