#pragma once

#include "platform/Export.h"

#include <QList>
#include <QString>

#include <memory>

class KAppCommandDelta;
class KAppCommonEntry;

// The base class of groups in the catalogue.
class CORVANE_EXPORT KAppGroup
{
public:
    virtual ~KAppGroup() = default;

    qint64 groupId() const { return m_groupId; }
    void setGroupId(qint64 id) { m_groupId = id; }
    QString groupName() const { return m_groupName; }
    void setGroupName(const QString& name) { m_groupName = name; }
    // Returns how many items are shown, or -1 for all.
    int maxShowCount() const { return m_maxShowCount; }
    void setMaxShowCount(int count) { m_maxShowCount = count; }

private:
    int m_maxShowCount = -1;
    qint64 m_groupId = 0;
    QString m_groupName;
};

// A group of entries.
class CORVANE_EXPORT KAppCommonEntryGroup : public KAppGroup
{
public:
    const QList<std::shared_ptr<KAppCommonEntry>>& appEntryList() const { return m_entries; }
    void appendAppEntry(std::shared_ptr<KAppCommonEntry> entry);

private:
    QList<std::shared_ptr<KAppCommonEntry>> m_entries;
};

// Changes to a group of commands that belongs to the program itself.
class CORVANE_EXPORT KAppDeltaGroup : public KAppGroup
{
public:
    const QList<std::shared_ptr<KAppCommandDelta>>& deltaList() const { return m_deltas; }
    void appendDelta(std::shared_ptr<KAppCommandDelta> delta);

private:
    QList<std::shared_ptr<KAppCommandDelta>> m_deltas;
};
