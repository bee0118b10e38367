#pragma once

#include <QSharedPointer>
#include <QVariantMap>

class KTesselData;

// A module or group, and the description of machine and user that it was selected for.
class KTesselDataEx
{
public:
    virtual ~KTesselDataEx() = default;

    virtual QString version() const = 0;
    virtual qint64 userId() const = 0;
    virtual QString distribNumber() const = 0;
    virtual QSharedPointer<KTesselData> data() const = 0;
    virtual const QVariantMap& filters() const = 0;
};
