#pragma once

#include "plugins/apps/IKAppMgr.h"

#include <QPointer>
#include <QSharedPointer>

class QLibrary;
namespace AppMgr {
class IKAppNotifyFilter;
}

struct KAppMgrPrivate
{
    QSharedPointer<QLibrary> library;
    QPointer<AppMgr::IKAppMgr> impl;
    bool hasCreated = false;
    QList<AppMgr::IKAppNotifyFilter*> filters;
};
