#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QString>

// Tells the data collection what happened. Everybody may post, from any thread; what is done with it, and
// whether anything is, the user decides. While nobody receives events, posting costs next to nothing.
namespace corvane {

using UsageValues = QHash<QString, QString>;

// The data collection implements it.
class CORVANE_TEST_EXPORT IUsageEventReceiver
{
public:
    virtual ~IUsageEventReceiver();

    // One in oneIn users is asked for this event: 100 or 1000. 1 means everybody, any other number nobody.
    virtual void receiveUsageEvent(const QString& name, const UsageValues& values, int oneIn) = 0;
};

CORVANE_EXPORT void postUsageEvent(const QString& name, const UsageValues& values = {}, int oneIn = 1);

// The receiver, or null. When this returns, no post reaches the earlier one any more. Not to be called from
// within receiveUsageEvent.
CORVANE_TEST_EXPORT void setUsageEventReceiver(IUsageEventReceiver* receiver);

} // namespace corvane
