#pragma once

#include "platform/Export.h"
#include "plugins/channel/KPluginChannelData.h"

#include <QDateTime>
#include <QFileInfo>

class KPluginChannelError;

// Stores the data that programs used last, for their next start. Any program may read it at any time.
class CORVANE_EXPORT KPluginChannelSecondCache
{
public:
    static constexpr char FileName[] = "pluginlist.plg";

    explicit KPluginChannelSecondCache(const QString& folder)
        : m_path(folder + '/' + FileName)
    {}

    // Returns the time of the last write, which differs for any two writes. Invalid if there is no file.
    QDateTime lastModified() const { return QFileInfo(m_path).lastModified(); }
    // Reads the data. If there is no file, which is no error, or the file is damaged, returns false and
    // leaves `data` unchanged.
    bool read(KPluginChannelData& data, KPluginChannelError& error) const;
    bool write(const KPluginChannelData& data, qint64 version, KPluginChannelError& error) const;

private:
    const QString m_path;
};
