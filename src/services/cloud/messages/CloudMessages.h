#pragma once

#include "CloudCalls_types.h"
#include "DocumentCentre_types.h"

#include <QMetaType>

// What calls to the cloud service and the document centre carry, for who makes or answers them: link
// cloud-messages. A struct goes to KCloudSvrProxy::asynCallEx as Q_ARG(ZarnIpcArg, argument), so these names
// are known without their namespace, too.

using vek::zarn::NotifyCompanyConfigChangedArg;
using vek::zarn::WelkinConfigResult;

Q_DECLARE_METATYPE(vek::zarn::ZarnIpcResult)
Q_DECLARE_METATYPE(vek::zarn::WelkinConfigResult)
Q_DECLARE_METATYPE(vek::zarn::NotifyCompanyConfigChangedArg)
