#pragma once

#include "platform/Export.h"
#include "plugins/channel/KPluginChannelData.h"

#include <QDateTime>
#include <QFileInfo>

class KPluginChannelError;

// Keeps what programs last had, ready for their next start. Any program may read it at any time.
class CORVANE_EXPORT KPluginChannelSecondCache
{
public:
    static constexpr char FileName[] = "pluginlist.plg";

    explicit KPluginChannelSecondCache(const QString& folder)
        : m_path(folder + '/' + FileName)
    {}

    // Another one with each write, a moment apart. Invalid without a file.
    QDateTime lastModified() const { return QFileInfo(m_path).lastModified(); }
    // False, with the data as it was, when there is none. That is no error; a damaged file is.
    bool read(KPluginChannelData& data, KPluginChannelError& error) const;
    bool write(const KPluginChannelData& data, qint64 version, KPluginChannelError& error) const;

private:
    const QString m_path;
};
