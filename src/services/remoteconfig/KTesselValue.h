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
    // A number is regarded as whole if it differs from its integer part by less than this.
    double epsilon = 1e-5;
};
