#pragma once

#include <QList>
#include <QMap>
#include <QSharedPointer>
#include <QString>

class KTesselValue;
// Values, keyed by name. A null pointer means that there is no such value.
using KTesselValueMap = QMap<QString, QSharedPointer<KTesselValue>>;
using KTesselValueList = QList<QSharedPointer<KTesselValue>>;

// One value of a remote configuration. Only the member for its type is valid.
class KTesselValue
{
public:
    enum Type {
        Bool,
        Double,
        String,
        Object,
        Array,
    };

    bool boolValue = false;
    double doubleValue = 0;
    QString stringValue;
    KTesselValueMap objectValue;
    KTesselValueList arrayValue;
    int type = Bool;
    // The largest difference above a whole number at which a number is still regarded as that number.
    double epsilon = 1e-5;
};
