#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

#include <QtGlobal>

class IJSPropertyList;

// The functions with which pages use the events of a native class: addEventListener, removeEventListener,
// dispatchEvent and getAllEventInfo.
namespace EventMembers {

// The first ID of these functions. Lower IDs are the class's own.
constexpr qint32 FirstId = 0x7000;

CORVANE_EXPORT void describe(IJSPropertyList* members);
CORVANE_EXPORT HRESULT invoke(qint32 classId, const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments,
                             KJSVariant* result);

} // namespace EventMembers
