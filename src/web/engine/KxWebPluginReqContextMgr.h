#pragma once

#include "platform/Export.h"
#include "platform/kbase/xo_comptr.h"

#include <QString>

#include <list>
#include <tuple>

class IJSApiCefRequestContext;
class KxCefSchemeHandlerFactory;

// Creates the request contexts of web views. Each name has its own cookies and cache. Every context serves
// the theme's images ("quillimg") and the skin's icons ("skinimg").
class CORVANE_EXPORT KxWebPluginReqContextMgr
{
public:
    using SchemeHandlers = std::list<std::tuple<QString, kbase::xo_comptr<KxCefSchemeHandlerFactory>>>;

    static KxWebPluginReqContextMgr* getInstance();

    KxWebPluginReqContextMgr();
    ~KxWebPluginReqContextMgr();

    // Sets `context` to a new one, which the caller must release. If there is no browser engine, `context` is
    // left unchanged. The flag isn't used.
    void CreateReqContext(const QString& name, IJSApiCefRequestContext** context, bool flag);
    // Adds the schemes "quillimg" and "skinimg" to the context.
    void RegisterContextScheme(IJSApiCefRequestContext* context);
    SchemeHandlers GetSchemeHandlers() const;

private:
    void RegisterScheme(const QString& scheme, KxCefSchemeHandlerFactory* factory);

    SchemeHandlers m_schemes;
};
