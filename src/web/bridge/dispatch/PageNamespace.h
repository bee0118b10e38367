#pragma once

#include "platform/Export.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"

namespace corvane {

// A namespace that pages can call, and the kind of handler that answers. Each handler's source file adds its
// own with a constant:
//   const corvane::PageNamespace account("common.account", corvane::createHandler<KxJSApiAccountHandler>);
// Every page can call it, unless all its functions are for the suite's own pages:
//   const corvane::PageNamespace files("common.files", corvane::createHandler<Files>, KxWebViewSecurity_Own);
class CORVANE_EXPORT PageNamespace
{
public:
    using Create = KxWebViewJSApiHandler* (*)(KxWebViewAsynJSObject*);

    PageNamespace(const char* name, Create create, KxWebViewSecurityLevel level = KxWebViewSecurity_Foreign);
    ~PageNamespace();
    PageNamespace(const PageNamespace&) = delete;
    PageNamespace& operator=(const PageNamespace&) = delete;

    // Gives the object a handler for each namespace.
    static void createAll(KxWebViewAsynJSObject* object);

private:
    const char* const m_name;
    const Create m_create;
    const KxWebViewSecurityLevel m_level;
};

template<class Handler>
KxWebViewJSApiHandler* createHandler(KxWebViewAsynJSObject* object)
{
    return new Handler(object, object);
}

} // namespace corvane
