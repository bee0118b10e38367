#pragma once

#include "platform/Export.h"
#include "platform/kbase/xo_comptr.h"

#include <QString>

#include <list>
#include <tuple>

class IJSApiCefRequestContext;
class KxCefSchemeHandlerFactory;

// Makes the contexts that web views browse in: each name has its own cookies and cache, and each context
// knows the addresses of the theme's pictures ("quillimg") and the skin's icons ("skinimg").
class CORVANE_EXPORT KxWebPluginReqContextMgr
{
public:
    using SchemeHandlers = std::list<std::tuple<QString, kbase::xo_comptr<KxCefSchemeHandlerFactory>>>;

    static KxWebPluginReqContextMgr* getInstance();

    KxWebPluginReqContextMgr();
    ~KxWebPluginReqContextMgr();

    // The caller owns the context. Without a browser engine there is none, and the pointer stays as it was.
    // The flag isn't used.
    void CreateReqContext(const QString& name, IJSApiCefRequestContext** context, bool flag);
    void RegisterContextScheme(IJSApiCefRequestContext* context);
    SchemeHandlers GetSchemeHandlers() const;

private:
    void RegisterScheme(const QString& scheme, KxCefSchemeHandlerFactory* factory);

    SchemeHandlers m_schemes;
};
