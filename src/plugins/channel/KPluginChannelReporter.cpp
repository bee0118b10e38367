#include "plugins/channel/KPluginChannelReporter.h"

#include "plugins/channel/CommonFields.h"
#include "plugins/channel/KPluginChannelRequesterDetail.h"

#include <QCoreApplication>

#include <atomic>

namespace kpluginchannel {

namespace {

// Returns the device's number in the sample, or 0 until the device's ID is known.
uint deviceSampleValue()
{
    static std::atomic<int> known{-1};
    if (known < 0) {
        const QString device = hardwareId();
        if (device.isEmpty())
            return 0;
        known = int(device.right(4).toUInt(nullptr, 16));
    }
    return uint(known);
}

} // namespace

bool isReportHit(int perMille)
{
    return isReportHit(perMille, deviceSampleValue());
}

bool isReportHit(int perMille, uint deviceSampleValue)
{
    if (perMille >= 1000 || perMille < 1)
        return perMille >= 1000;
    const uint oneIn = uint(1000.0F / float(perMille) + 0.5F);
    return deviceSampleValue % oneIn == oneIn - 1;
}

} // namespace kpluginchannel

// Sends a report. values is called only if this device sends it.
template<typename Values>
bool KPluginChannelReporter::report(const char* event, int perMille, Values values) const
{
    if (!kpluginchannel::isReportHit(perMille))
        return false;
    corvane::UsageValues all = values();
    all["kdc_pb"] = QString::number(perMille);
    all["app_host"] = QCoreApplication::applicationName();
    all["client_ver"] = kpluginchannel::sdkVersion();
    all["report_ver"] = "1.2.0";
    corvane::postUsageEvent(event, all);
    return true;
}

int KPluginChannelReporter::probabilityOf(const KPluginChannelError& error) const
{
    return error.hasError() ? m_settings->errorReportOfKdc() : m_settings->successReportOfKdc();
}

void KPluginChannelReporter::reportRequest(const KPluginChannelRequesterDetail& detail) const
{
    report("kpluginchannel_request", probabilityOf(detail.error), [&] {
        corvane::UsageValues values = detail.values();
        values["server_ver"] = m_settings->serverVersion();
        values["skv_ver"] = m_settings->skv();
        return values;
    });
}

bool KPluginChannelReporter::reportProbe() const
{
    return report("kpluginchannel_probe", m_settings->dailyProbeKdcProbability(),
                  [] { return corvane::UsageValues(); });
}

void KPluginChannelReporter::reportRequestRequireIds(const KPluginChannelRequireIdsRecord& record) const
{
    report("kpluginchannel_request_requireids", m_settings->requestRequiredIdsProbability(), [&] {
        return corvane::UsageValues{{"request_required", QString::number(record.isRequired)},
                                    {"curr_request_step", record.step},
                                    {"read_cache_result", record.cacheResult},
                                    {"requestids_reason", record.reason}};
    });
}

void KPluginChannelReporter::reportCacheFileIo(const KPluginChannelError& error, bool isDataEmpty) const
{
    report("kpluginchannel_cachefile_io", probabilityOf(error), [&] {
        return corvane::UsageValues{{"step", kpluginchannel::nameOf(error.step())},
                                    {"error", kpluginchannel::nameOf(error.error())},
                                    {"detail_error", QString::number(error.detailError())},
                                    {"detail_error_text", error.detailErrorText()},
                                    {"empty_data", QString::number(isDataEmpty)}};
    });
}

void KPluginChannelReporter::reportCacheFileClean(const QString& cleanInfo) const
{
    report("kpluginchannel_cachefile_clean", m_settings->successReportOfKdc(), [&] {
        return corvane::UsageValues{{"clean_info", cleanInfo}};
    });
}
