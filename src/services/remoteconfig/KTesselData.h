#pragma once

#include "services/remoteconfig/KTesselValue.h"

#include <QJsonValue>

// A module of a remote configuration with its values, or a group of modules and further groups. Complete when
// handed out, and only read from then on; whether it is in effect follows the clock.
class KTesselData
{
public:
    using Children = QList<QSharedPointer<KTesselData>>;

    virtual ~KTesselData() = default;

    virtual bool isValid() const = 0;
    virtual qint64 id() const = 0;
    virtual const Children& children() const = 0;
    virtual bool isGroup() const = 0;
    virtual const KTesselValueMap& values() const = 0;
    virtual bool isEffective() const = 0;
    // This one or the first below it, depth first; null if there is none.
    virtual const KTesselData* find(qint64 id) const = 0;
    virtual void addChild(const QSharedPointer<KTesselData>& child) = 0;
    // Times are seconds since 1970, both included.
    virtual void setData(qint64 id, const QString& name, qint64 effectiveTime, qint64 expireTime,
                         const KTesselValueMap& values, bool isGroup) = 0;
    virtual void setValues(const KTesselValueMap& values) = 0;
    // How many modules in and below this one were in effect when they were made.
    virtual qint64 effectiveCount() const = 0;
    virtual const QString& name() const = 0;
    virtual QString valuesToJsonString() const = 0;
    virtual QJsonValue valuesToJsonValue() const = 0;
    // An array with the values of each module directly in this group; empty text for a module.
    virtual QString childrenValuesToJsonString() const = 0;
};
