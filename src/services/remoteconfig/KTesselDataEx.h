#pragma once

#include <QSharedPointer>
#include <QVariantMap>

class KTesselData;

// A module or group together with what the machine and its user were described by when it was chosen for
// them.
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
