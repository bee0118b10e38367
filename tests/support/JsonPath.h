#pragma once

#include <QJsonArray>
#include <QJsonObject>

namespace support {

// What lies at "data.list.0.name"; undefined where there is no such place.
inline QJsonValue at(QJsonValue value, const QString& path)
{
    for (const QString& step : path.split('.')) {
        bool isIndex = false;
        const int index = step.toInt(&isIndex);
        value = isIndex ? value.toArray().at(index) : value.toObject().value(step);
    }
    return value;
}

} // namespace support
