#pragma once

#include "plugins/channel/KPluginChannelData.h"

class QDateTime;
struct KPluginChannelPublicData;

// Hears what the channel's request cycle has reached, and what other programs do. Called on the thread of
// whoever tells it.
class KPluginChannelRunnerHandler
{
public:
    virtual ~KPluginChannelRunnerHandler() = default;

    // From other programs: a cycle has ended; there is new data; the next request is due then.
    virtual void onProcessRequestFinished(bool succeeded) = 0;
    virtual void onDataChanged() = 0;
    virtual void onNextRequestTimeChanged(const QDateTime& next) = 0;

    // From this program's own cycle: the published data is known. Whoever hears of it goes on with the cycle
    // or ends it.
    virtual void onPublicDataFinished(const KPluginChannelPublicData& data) = 0;
    // The cycle has ended; without data when it failed. The interval is in seconds, 0: as usual.
    virtual void onFinished(bool succeeded, const QList<qint64>& ids, const KPluginChannelData& data,
                            qint64 interval) = 0;
};
