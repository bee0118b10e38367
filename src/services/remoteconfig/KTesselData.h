#pragma once

#include "services/remoteconfig/KTesselValue.h"

#include <QJsonValue>

// A module of a remote configuration with its values, or a group of modules and other groups. Must not be
// changed after it has been returned to callers. Whether it is in effect depends on the time.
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
    // Returns this object or the first one below it with the ID, depth first, or null if there is none.
    virtual const KTesselData* find(qint64 id) const = 0;
    virtual void addChild(const QSharedPointer<KTesselData>& child) = 0;
    // Sets everything except the children. Times are in seconds since 1970. The module is in effect from
    // effectiveTime to expireTime, inclusive.
    virtual void setData(qint64 id, const QString& name, qint64 effectiveTime, qint64 expireTime,
                         const KTesselValueMap& values, bool isGroup) = 0;
    virtual void setValues(const KTesselValueMap& values) = 0;
    // Returns how many modules in and below this one were in effect when they were created.
    virtual qint64 effectiveCount() const = 0;
    virtual const QString& name() const = 0;
    virtual QString valuesToJsonString() const = 0;
    virtual QJsonValue valuesToJsonValue() const = 0;
    // Returns an array with the values of each module directly in this group, or an empty string for a
    // module.
    virtual QString childrenValuesToJsonString() const = 0;
};
