#pragma once

#include <QList>
#include <QMap>
#include <QSharedPointer>
#include <QString>

class KTesselValue;
// By name. Null pointers count as absent.
using KTesselValueMap = QMap<QString, QSharedPointer<KTesselValue>>;
using KTesselValueList = QList<QSharedPointer<KTesselValue>>;

// One value of a remote configuration. Only the member that the type names means anything.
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
    // How far a number may lie above a whole one and still be read as it.
    double epsilon = 1e-5;
};
