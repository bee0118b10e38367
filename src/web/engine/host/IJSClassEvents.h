#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

// Who listens to the native objects of one class, in all pages of this process. Listeners go with their page.
class IJSClassEvents
{
public:
    // The callback is a function of the calling page. The same one is added once.
    virtual HRESULT AddListener(const JSContextEnv& caller, const QString& event,
                                const KJSVariant& callback) = 0;
    // An empty callback means all of the calling page's for that event.
    virtual HRESULT RemoveListener(const JSContextEnv& caller, const QString& event,
                                   const KJSVariant& callback) = 0;
    // For the listeners of one page, with an empty scope for those of all pages.
    virtual HRESULT Dispatch(const JSContextEnv& scope, const QString& event, const KJSVariantList& data) = 0;
    // A JSON object of the events that the calling page listens to, each with the number of listeners.
    virtual HRESULT GetEvents(const JSContextEnv& caller, KJSVariant* result) = 0;

protected:
    ~IJSClassEvents() = default;
};
