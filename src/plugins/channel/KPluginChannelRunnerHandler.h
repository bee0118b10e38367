#pragma once

#include "plugins/channel/KPluginChannelData.h"

class QDateTime;
struct KPluginChannelPublicData;

// Is notified of the progress of the channel's request cycle and of changes by other programs. The functions
// are called on the notifying object's thread.
class KPluginChannelRunnerHandler
{
public:
    virtual ~KPluginChannelRunnerHandler() = default;

    // Called when a request cycle of another program has ended.
    virtual void onProcessRequestFinished(bool succeeded) = 0;
    // Called when another program has stored new data.
    virtual void onDataChanged() = 0;
    // Called when another program has changed the time of the next request.
    virtual void onNextRequestTimeChanged(const QDateTime& next) = 0;

    // Called when this program's cycle has determined the published data. Continue or end the cycle in this
    // function.
    virtual void onPublicDataFinished(const KPluginChannelPublicData& data) = 0;
    // Called when this program's cycle has ended. If it failed, `data` is empty. `interval` is the time until
    // the next cycle in seconds, or 0 for the default.
    virtual void onFinished(bool succeeded, const QList<qint64>& ids, const KPluginChannelData& data,
                            qint64 interval) = 0;
};
