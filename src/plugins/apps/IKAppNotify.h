#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariantMap>

namespace AppMgr {

// What the app manager's add-on tells whoever wants to know.
struct KAppNotify
{
    QString appId;
    QString name;
    QVariantMap data;
};

class CORVANE_EXPORT IKAppNotifyFilter
{
public:
    virtual ~IKAppNotifyFilter() = default;
    virtual void onAppNotify(KAppNotify* notification) = 0;
};

// Filters stay their owners': who ends unregisters before.
class CORVANE_EXPORT IKAppNotifyDispatcher
{
public:
    virtual ~IKAppNotifyDispatcher() = default;
    virtual void registerAppNofityFilter(IKAppNotifyFilter* filter) = 0;
    virtual void unRegisterAppNofityFilter(IKAppNotifyFilter* filter) = 0;
    // To every filter, in the order of registration.
    virtual void fireAppNotify(KAppNotify* notification) = 0;
};

} // namespace AppMgr
