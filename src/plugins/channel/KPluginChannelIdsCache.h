#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QMap>
#include <QVariant>

class KPluginChannelError;

// Stores the IDs of the plug-in instances that the servers have chosen for each user and machine. They are in
// the folder of the published data that they belong to.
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
        QList<qint64> ids = {}; // in descending order of priority
        QVariantMap filters = {};
        QDateTime deadline = {};
    };

    QString filePath(qint64 version) const;
    // Returns the instances that were chosen for the user and machine that `filters` describes. If none were
    // chosen, the entry has no IDs.
    Entry find(qint64 version, const QVariantMap& filters, KPluginChannelError& error) const;
    // Stores the IDs, which are valid for the given number of seconds. They remain usable for the same time
    // again if there are no newer ones.
    bool update(const QVariantMap& filters, const QList<qint64>& ids, qint64 version, qint64 seconds,
                KPluginChannelError& error) const;

private:
    // Returns the entries, keyed by the digests of their filters.
    QMap<QString, Entry> load(qint64 version, KPluginChannelError& error) const;

    const QString m_root;
};
