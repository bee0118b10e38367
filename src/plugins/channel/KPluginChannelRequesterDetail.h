#pragma once

#include "core/UsageEvents.h"
#include "plugins/channel/KPluginChannelError.h"

// What is known of a request cycle so far; reports tell it after each step.
class KPluginChannelRequesterDetail
{
    Q_GADGET

public:
    enum DownloadMode { modeInvalid = -1, modeDiffCdn = 0, modeFullCdn = 1 };
    Q_ENUM(DownloadMode)
    enum DiffAlgorithm { algorithmBsdiff = 0 };
    Q_ENUM(DiffAlgorithm)
    enum DataUpdatedAfterProbe { Invalid = -1, dataNotUpdated = 0, dataUpdated = 1 };
    Q_ENUM(DataUpdatedAfterProbe)

    bool isDiffMode() const { return downloadMode == modeDiffCdn; }
    bool isFullCdnSatisfied() const { return !fullCdnUrl.isEmpty() && !fullCdnMd5.isEmpty(); }
    corvane::UsageValues values() const;

    DiffAlgorithm diffAlgorithm = algorithmBsdiff;
    DownloadMode downloadMode = modeDiffCdn;
    DataUpdatedAfterProbe dataUpdatedAfterProbe = Invalid;
    int diffApplyResult = 2; // the patcher's code; 2: nothing was patched
    int domainRetryCount = 0;
    qint64 serial = 0; // counts the cycles of this process
    qint64 clientMaxFirstCacheVer = 0;
    qint64 projectVer = 0;
    // Milliseconds; -1 for what didn't happen.
    qint64 probeTime = -1;
    qint64 downloadTime = -1;
    qint64 diffTime = -1;
    qint64 requestTime = -1;
    QString probeCdnUrl;
    QString fullCdnUrl;
    QString fullCdnMd5;
    QString diffCdnUrl;
    QString diffCdnMd5;
    QString domainLevel;
    QString etagNetworkMd5;
    QString actualNetworkMd5;
    QString oldDataMd5;
    QString diffDataMd5;
    QString newDataMd5;
    QString fullCdnDownloadReason;
    QString requestIdsReason;
    KPluginChannelError error;
};
