#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiCefClient.h"

// What owners of browsers have in common. By itself it lets a browser do as it likes, as for windows of
// developer tools.
class CORVANE_EXPORT KJSCefClientDefault : public IJSApiCefClient
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefClient>(this, identifier, object);
    }
};
