#pragma once

#include "platform/Export.h"

#include <QStringList>

// A module or group as stored in the configuration centre.
class KHexfoldModuleNode
{
public:
    // Reads everything except the value. Returns false if there is no such module or group.
    bool readAttributes(qint64 projectId, const QString& id);
    // Returns whether the module applies to this machine and user now. Always true for groups, whose modules
    // are checked separately.
    bool isWanted() const;
    // Reads the value. If it has been modified, reports that and returns false.
    bool readValue();
    // Reads the attributes, checks whether they apply, and reads the value. Returns false if one of the steps
    // fails.
    bool load(qint64 projectId, const QString& id);

    QString name;
    qint64 effectiveTime = 0; // in seconds since 1970; in effect from this time to expireTime, inclusive
    qint64 expireTime = 0;
    bool isGroup = false;
    bool isFiltered = false; // whether the module is only for certain machines or users
    QStringList subModules;
    QStringList subModuleGroups;
    QString value;
    QString id;
    qint64 projectId = 0;

private:
    QString m_attributes;
};

namespace corvane {

// Returns the digest that proves that a module's data is unmodified: 16 hexadecimal digits.
CORVANE_EXPORT QString moduleDigest(const QString& id, const QString& attributes, const QString& value);

} // namespace corvane

// Returns the values of the group's first module that applies, as JSON, or an empty string if there is none.
QString mostApplicableGroupValue(qint64 projectId, qint64 groupId);
