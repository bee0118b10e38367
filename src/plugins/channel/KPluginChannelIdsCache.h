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

    QString filePath(qint64 version) const;
    // What was chosen for these facts about user and machine.
    void select(qint64 version, const QVariantMap& filters, KPluginChannelError& error);
    // Empty when nothing was. The one that counts most comes first.
    QList<qint64> ids() const;
    bool isExpired() const;
    // Keeps a choice for so many seconds. For as long again it stands in when there is no newer one.
    bool update(const QVariantMap& filters, const QList<qint64>& ids, qint64 version, qint64 seconds,
                KPluginChannelError& error);

private:
    struct Entry
    {
        qint64 version = 0;
        QList<qint64> ids = {};
        QVariantMap filters = {};
        QDateTime deadline = {};
    };

    void load(qint64 version, KPluginChannelError& error);

    const QString m_root;
    QMap<QString, Entry> m_entries; // by the digests of their filters
    QString m_currentKey;
};
