#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QString>

// Events for the data collection. Posting is thread-safe and very fast if there is no receiver. The user
// decides whether events are used.
namespace corvane {

using UsageValues = QHash<QString, QString>;

// The receiver of usage events. Implemented by the data collection.
class CORVANE_TEST_EXPORT IUsageEventReceiver
{
public:
    virtual ~IUsageEventReceiver();

    // Called for each event. oneIn selects the users who report it: 1 selects all users, 100 and 1000 select
    // one user in 100 or 1000, and any other number selects none.
    virtual void receiveUsageEvent(const QString& name, const UsageValues& values, int oneIn) = 0;
};

CORVANE_EXPORT void postUsageEvent(const QString& name, const UsageValues& values = {}, int oneIn = 1);

// Sets the receiver, or null. After this call, the previous one gets no more events. Don't call it in
// receiveUsageEvent().
CORVANE_TEST_EXPORT void setUsageEventReceiver(IUsageEventReceiver* receiver);

} // namespace corvane
