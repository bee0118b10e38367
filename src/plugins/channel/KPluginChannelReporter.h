#pragma once

#include "core/UsageEvents.h"
#include "plugins/channel/KPluginChannelSettings.h"

class KPluginChannelError;
class KPluginChannelRequesterDetail;

namespace kpluginchannel {

// Returns whether this device sends reports if perMille of 1000 devices do. The result is always the same for
// a device.
CORVANE_EXPORT bool isReportHit(int perMille);
// Returns whether a device with this sample value sends reports if perMille of 1000 devices do.
CORVANE_EXPORT bool isReportHit(int perMille, uint deviceSampleValue);

} // namespace kpluginchannel

struct KPluginChannelRequireIdsRecord
{
    bool isRequired;
    QString step;
    QString cacheResult;
    QString reason;
};

// Sends reports about the channel's errors and results, from a sample of the devices.
class KPluginChannelReporter
{
public:
    explicit KPluginChannelReporter(const ChannelSettingsPointer& settings)
        : m_settings(settings)
    {}

    void reportRequest(const KPluginChannelRequesterDetail& detail) const;
    // Returns false if this device doesn't send reports.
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
