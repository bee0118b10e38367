#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

// Makes the page's object that is configured under that name, in this process or in the one that hosts native
// libraries. The user is asked before a library that has crashed is loaded again. An error is a text for the
// page.
CORVANE_EXPORT HRESULT CreateNativeXObject(const QString& name, const JSContextEnv& caller,
                                           KJSVariant& result, KJSVariant& error);
