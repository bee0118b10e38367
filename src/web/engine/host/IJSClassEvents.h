#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

// The listeners for the events of one class of native objects, in all pages of this process. Listeners are
// removed with their page.
class IJSClassEvents
{
public:
    // Adds a function of the calling page as listener. A function that was already added isn't added again.
    virtual HRESULT AddListener(const JSContextEnv& caller, const QString& event,
                                const KJSVariant& callback) = 0;
    // Removes a listener of the calling page. If `callback` is empty, removes all its listeners for the
    // event.
    virtual HRESULT RemoveListener(const JSContextEnv& caller, const QString& event,
                                   const KJSVariant& callback) = 0;
    // Calls the listeners of one page. If `scope` is empty, calls those of all pages.
    virtual HRESULT Dispatch(const JSContextEnv& scope, const QString& event, const KJSVariantList& data) = 0;
    // Sets `result` to a JSON object with the events that the calling page listens to and the number of
    // listeners for each.
    virtual HRESULT GetEvents(const JSContextEnv& caller, KJSVariant* result) = 0;

protected:
    ~IJSClassEvents() = default;
};
