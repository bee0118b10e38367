#pragma once

#include "platform/Export.h"

#include <QList>
#include <QPair>
#include <QString>
#include <QVariant>

#include <memory>

class KAppCommonEntry;

// A change to a group of commands. The properties identify the command that it applies to.
class CORVANE_EXPORT KAppCommandDelta
{
public:
    enum OperationMode : int { InsertMode = 2, RemoveMode = 3, ReplaceMode = 4, ExtendMode = 5 };
    using Properties = QList<QPair<QString, QVariant>>;

    virtual ~KAppCommandDelta() = default;
    KAppCommandDelta(const KAppCommandDelta&) = default;
    KAppCommandDelta& operator=(const KAppCommandDelta&) = default;

    OperationMode operationMode() const { return m_mode; }
    const Properties& properties() const { return m_properties; }
    const QString& groupPath() const { return m_groupPath; }

protected:
    KAppCommandDelta(OperationMode mode, const Properties& properties, const QString& groupPath)
        : m_mode(mode)
        , m_properties(properties)
        , m_groupPath(groupPath)
    {}

private:
    OperationMode m_mode;
    Properties m_properties;
    QString m_groupPath;
};

// A change that contains an entry.
class CORVANE_EXPORT KAppCommandEntryDelta : public KAppCommandDelta
{
public:
    const std::shared_ptr<KAppCommonEntry>& entry() const { return m_entry; }

protected:
    KAppCommandEntryDelta(OperationMode mode, const Properties& properties, const QString& groupPath,
                          std::shared_ptr<KAppCommonEntry> entry)
        : KAppCommandDelta(mode, properties, groupPath)
        , m_entry(std::move(entry))
    {}

private:
    std::shared_ptr<KAppCommonEntry> m_entry;
};

// A change that contains an entry and its position.
class CORVANE_EXPORT KAppCommandPlacedDelta : public KAppCommandEntryDelta
{
public:
    int position() const { return m_position; }
    bool isAfter() const { return m_isAfter; }

protected:
    KAppCommandPlacedDelta(OperationMode mode, const Properties& properties, const QString& groupPath,
                           int position, bool isAfter, std::shared_ptr<KAppCommonEntry> entry)
        : KAppCommandEntryDelta(mode, properties, groupPath, std::move(entry))
        , m_position(position)
        , m_isAfter(isAfter)
    {}

private:
    int m_position;
    bool m_isAfter;
};

// Inserts an entry into the group, before or after a position.
class CORVANE_EXPORT KAppCommandInsertDelta : public KAppCommandPlacedDelta
{
public:
    KAppCommandInsertDelta(const Properties& properties, const QString& groupPath, int position, bool isAfter,
                           std::shared_ptr<KAppCommonEntry> entry)
        : KAppCommandPlacedDelta(InsertMode, properties, groupPath, position, isAfter, std::move(entry))
    {}
};

// Removes the command from the group.
class CORVANE_EXPORT KAppCommandRemoveDelta : public KAppCommandDelta
{
public:
    KAppCommandRemoveDelta(const Properties& properties, const QString& groupPath)
        : KAppCommandDelta(RemoveMode, properties, groupPath)
    {}
};

// Replaces the command with an entry.
class CORVANE_EXPORT KAppCommandReplaceDelta : public KAppCommandPlacedDelta
{
public:
    KAppCommandReplaceDelta(const Properties& properties, const QString& groupPath, int position,
                            bool isAfter, std::shared_ptr<KAppCommonEntry> entry)
        : KAppCommandPlacedDelta(ReplaceMode, properties, groupPath, position, isAfter, std::move(entry))
    {}
};

// Adds an entry to the command.
class CORVANE_EXPORT KAppCommandExtendDelta : public KAppCommandEntryDelta
{
public:
    KAppCommandExtendDelta(const Properties& properties, const QString& groupPath,
                           std::shared_ptr<KAppCommonEntry> entry)
        : KAppCommandEntryDelta(ExtendMode, properties, groupPath, std::move(entry))
    {}
};
