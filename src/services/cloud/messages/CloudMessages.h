#pragma once

#include "CloudCalls_types.h"
#include "DocumentCentre_types.h"

#include <QMetaType>

// What calls to the cloud service and the document centre carry, for who makes or answers them: link
// cloud-messages. A call names its argument without the namespace:
//     using namespace vek::zarn;
//     cloud->asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), this, "onAnswer");

// Slots and signals write these so.
using vek::zarn::NotifyCompanyConfigChangedArg;
using vek::zarn::WelkinConfigResult;

Q_DECLARE_METATYPE(vek::zarn::ZarnIpcResult)
Q_DECLARE_METATYPE(vek::zarn::WelkinConfigResult)
Q_DECLARE_METATYPE(vek::zarn::NotifyCompanyConfigChangedArg)
