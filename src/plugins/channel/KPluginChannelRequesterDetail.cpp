#include "plugins/channel/KPluginChannelRequesterDetail.h"

#include "platform/AddressForLog.h"

corvane::UsageValues KPluginChannelRequesterDetail::values() const
{
    using kpluginchannel::nameOf;
    const auto number = [](qint64 value) { return QString::number(value); };
    return {
        {"client_maxfirstcache_ver", number(clientMaxFirstCacheVer)},
        {"project_ver", number(projectVer)},
        {"serial", number(serial)},
        {"step", nameOf(error.step())},
        {"error", nameOf(error.error())},
        {"detail_error", number(error.detailError())},
        {"detail_error_text", error.detailErrorText()},
        {"download_mode", nameOf(downloadMode)},
        {"dataupdated_afterprobe", number(dataUpdatedAfterProbe)},
        {"probecdn_url", platform::addressForLog(probeCdnUrl)},
        {"fullcdn_url", platform::addressForLog(fullCdnUrl)},
        {"fullcdn_md5", fullCdnMd5},
        {"diffcdn_url", platform::addressForLog(diffCdnUrl)},
        {"diffcdn_md5", diffCdnMd5},
        {"domain_level", domainLevel},
        {"domain_retrycount", number(domainRetryCount)},
        {"etagnetwork_md5", etagNetworkMd5},
        {"actualnetwork_md5", actualNetworkMd5},
        {"olddata_md5", oldDataMd5},
        {"diffdata_md5", diffDataMd5},
        {"newdata_md5", newDataMd5},
        {"diff_apply_result", number(diffApplyResult)},
        {"diff_algorithm", nameOf(diffAlgorithm)},
        {"fullcdn_download_reason", fullCdnDownloadReason},
        {"requestids_reason", requestIdsReason},
        {"probe_time", number(probeTime)},
        {"request_time", number(requestTime)},
        {"download_time", number(downloadTime)},
        {"diff_time", number(diffTime)},
    };
}

#include "moc_KPluginChannelRequesterDetail.cpp"
