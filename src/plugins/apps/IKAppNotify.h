#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariantMap>

namespace AppMgr {

// A notification from the app manager's add-on.
struct KAppNotify
{
    QString appId;
    QString name;
    QVariantMap data;
};

// An object that gets the notifications of the app manager's add-on. See IKAppNotifyDispatcher.
class CORVANE_EXPORT IKAppNotifyFilter
{
public:
    virtual ~IKAppNotifyFilter() = default;
    virtual void onAppNotify(KAppNotify* notification) = 0;
};

// Passes notifications on to the registered filters. Doesn't take ownership of a filter: unregister it before
// you delete it.
class CORVANE_EXPORT IKAppNotifyDispatcher
{
public:
    virtual ~IKAppNotifyDispatcher() = default;
    virtual void registerAppNofityFilter(IKAppNotifyFilter* filter) = 0;
    virtual void unRegisterAppNofityFilter(IKAppNotifyFilter* filter) = 0;
    // Passes `notification` to every filter, in the order of registration.
    virtual void fireAppNotify(KAppNotify* notification) = 0;
};

} // namespace AppMgr
