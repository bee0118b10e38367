#pragma once

#include "platform/Export.h"

#include <QStringList>

// A module or group as it is kept in the configuration centre.
class KHexfoldModuleNode
{
public:
    // False when there is none. The value isn't read yet.
    bool readAttributes(qint64 projectId, const QString& id);
    // Whether it counts now, for this machine and user. Groups always do; their modules are asked each.
    bool isWanted() const;
    // False, and reported, when it isn't what was written.
    bool readValue();
    // All three.
    bool load(qint64 projectId, const QString& id);

    QString name;
    qint64 effectiveTime = 0; // seconds since 1970, both included
    qint64 expireTime = 0;
    bool isGroup = false;
    bool isFiltered = false; // aimed at some only
    QStringList subModules;
    QStringList subModuleGroups;
    QString value;
    QString id;
    qint64 projectId = 0;

private:
    QString m_attributes;
};

namespace corvane {

// By which a module's texts are known to be whole: 16 hexadecimal digits.
CORVANE_EXPORT QString moduleDigest(const QString& id, const QString& attributes, const QString& value);

} // namespace corvane

// The values of the first module of a group that counts, as JSON text; empty when there is none.
QString mostApplicableGroupValue(qint64 projectId, qint64 groupId);
