#pragma once

#include "core/UsageEvents.h"
#include "plugins/channel/KPluginChannelError.h"

// The details of a request cycle for reports, which are sent after each step.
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
    int diffApplyResult = 2; // the patcher's code, or 2 if nothing was patched
    int domainRetryCount = 0;
    qint64 serial = 0; // counts the cycles of this process
    qint64 clientMaxFirstCacheVer = 0;
    qint64 projectVer = 0;
    qint64 probeTime = -1;    // in milliseconds, or -1 if there was no probe
    qint64 downloadTime = -1; // in milliseconds, or -1 if nothing was downloaded
    qint64 diffTime = -1;     // in milliseconds, or -1 if nothing was patched
    qint64 requestTime = -1;  // in milliseconds, or -1 if no instances were requested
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
