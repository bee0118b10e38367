#pragma once

#include "platform/Export.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/PageConditions.h"

namespace corvane {

// A namespace that pages can call, with the function that creates its handler. Each handler's source file
// registers its namespace with a constant. Pages of other sites can call only the functions in the rules:
//   const corvane::PageNamespace words("words", corvane::createHandler<Words>, {{"count"}, {"open", Click}});
// The library's own functions have their rules in PageConditions.cpp.
class CORVANE_EXPORT PageNamespace
{
public:
    using Create = KxWebViewJSApiHandler* (*)(KxWebViewAsynJSObject*);

    PageNamespace(const char* name, Create create, std::vector<PageRule> rules = {});
    ~PageNamespace();
    PageNamespace(const PageNamespace&) = delete;
    PageNamespace& operator=(const PageNamespace&) = delete;

    // Creates a handler for each namespace and registers it with the object.
    static void createAll(KxWebViewAsynJSObject* object);

    // Returns the rules of the function's namespace.
    static std::vector<PageRule> rulesFor(const QString& function);

private:
    const char* const m_name;
    const Create m_create;
    const std::vector<PageRule> m_rules;
};

template<class Handler>
KxWebViewJSApiHandler* createHandler(KxWebViewAsynJSObject* object)
{
    return new Handler(object, object);
}

} // namespace corvane
