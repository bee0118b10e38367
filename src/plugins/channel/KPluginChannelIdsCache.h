#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QMap>
#include <QVariant>

class KPluginChannelError;

// Keeps which instances of plug-ins the servers have chosen, beside the published data that they belong to:
// for each user and machine that was asked for here.
class CORVANE_EXPORT KPluginChannelIdsCache
{
public:
    explicit KPluginChannelIdsCache(const QString& root)
        : m_root(root)
    {}

    struct Entry
    {
        bool isExpired() const;

        qint64 version = 0;
        QList<qint64> ids = {}; // the one that counts most comes first
        QVariantMap filters = {};
        QDateTime deadline = {};
    };

    QString filePath(qint64 version) const;
    // Returns what was chosen for these facts about user and machine. If nothing was, the entry has no IDs.
    Entry find(qint64 version, const QVariantMap& filters, KPluginChannelError& error) const;
    // Stores a choice for so many seconds. For as long again it is used if there is no newer one.
    bool update(const QVariantMap& filters, const QList<qint64>& ids, qint64 version, qint64 seconds,
                KPluginChannelError& error) const;

private:
    // Returns the entries by the digests of their filters.
    QMap<QString, Entry> load(qint64 version, KPluginChannelError& error) const;

    const QString m_root;
};
