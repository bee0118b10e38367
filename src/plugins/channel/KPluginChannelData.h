#pragma once

#include <QMap>
#include <QMetaType>
#include <QVariant>

// What the channel publishes for this user: which plug-ins each program has, in which instance, and the
// configuration of each instance. Programs go by the names that QCoreApplication knows them by.
struct KPluginChannelData
{
    QMap<QString, QMap<QString, qint64>> hosts; // program, plug-in, instance
    QMap<qint64, QVariantMap> configs;

    // Either half alone is of no use.
    bool isEmpty() const { return hosts.isEmpty() || configs.isEmpty(); }
    bool operator==(const KPluginChannelData& other) const
    {
        return hosts == other.hosts && configs == other.configs;
    }
    bool operator!=(const KPluginChannelData& other) const { return !(*this == other); }
};

Q_DECLARE_METATYPE(KPluginChannelData)
