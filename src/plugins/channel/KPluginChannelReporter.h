#pragma once

#include "core/UsageEvents.h"
#include "plugins/channel/KPluginChannelSettings.h"

class KPluginChannelError;
class KPluginChannelRequesterDetail;

namespace kpluginchannel {

// Whether this device is among those that report, which so many of a thousand do. It always is or never.
CORVANE_EXPORT bool isReportHit(int perMille);
CORVANE_EXPORT bool isReportHit(int perMille, uint deviceSampleValue);

} // namespace kpluginchannel

struct KPluginChannelRequireIdsRecord
{
    bool isRequired;
    QString step;
    QString cacheResult;
    QString reason;
};

// Reports how the channel fares, from some of the devices.
class KPluginChannelReporter
{
public:
    explicit KPluginChannelReporter(const ChannelSettingsPointer& settings)
        : m_settings(settings)
    {}

    void reportRequest(const KPluginChannelRequesterDetail& detail) const;
    // False when this device doesn't report.
    bool reportProbe() const;
    void reportRequestRequireIds(const KPluginChannelRequireIdsRecord& record) const;
    void reportCacheFileIo(const KPluginChannelError& error, bool isDataEmpty) const;
    void reportCacheFileClean(const QString& cleanInfo) const;

private:
    template<typename Values>
    bool report(const char* event, int perMille, Values values) const;
    int probabilityOf(const KPluginChannelError& error) const;

    const ChannelSettingsPointer m_settings;
};
