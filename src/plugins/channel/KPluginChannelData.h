#pragma once

#include <QMap>
#include <QMetaType>
#include <QVariant>

// The data that the channel publishes for this user: the plug-ins of each program, with their instances, and
// the configuration of each instance. Programs are identified by QCoreApplication::applicationName().
struct KPluginChannelData
{
    QMap<QString, QMap<QString, qint64>> hosts; // instance IDs, keyed by program, then by plug-in
    QMap<qint64, QVariantMap> configs;

    // Returns whether hosts or configs is empty. Neither is of use without the other.
    bool isEmpty() const { return hosts.isEmpty() || configs.isEmpty(); }
    bool operator==(const KPluginChannelData& other) const
    {
        return hosts == other.hosts && configs == other.configs;
    }
    bool operator!=(const KPluginChannelData& other) const { return !(*this == other); }
};

Q_DECLARE_METATYPE(KPluginChannelData)
