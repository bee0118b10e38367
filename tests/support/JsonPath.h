#pragma once

#include <QJsonArray>
#include <QJsonObject>

namespace support {

// Returns the value at a path such as "data.list.0.name", or an undefined value if there is none.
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
