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

    // Called for each event. oneIn is the share of users who report it: 1 for all, 100 or 1000 for one in as
    // many, and any other number for none.
    virtual void receiveUsageEvent(const QString& name, const UsageValues& values, int oneIn) = 0;
};

CORVANE_EXPORT void postUsageEvent(const QString& name, const UsageValues& values = {}, int oneIn = 1);

// Sets the receiver, or null. After this call, the previous one gets no more events. Don't call it in
// receiveUsageEvent().
CORVANE_TEST_EXPORT void setUsageEventReceiver(IUsageEventReceiver* receiver);

} // namespace corvane
