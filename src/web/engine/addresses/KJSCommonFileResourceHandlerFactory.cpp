#include "web/engine/addresses/KJSCommonFileResourceHandlerFactory.h"

#include "platform/kbase/KComObject.h"
#include "web/engine/addresses/KJSCommonFileResourceHandler.h"

void KJSCommonFileResourceHandlerFactory::setUrlPrefixAndRoot(const QString& prefix, const QString& root)
{
    m_prefix = prefix;
    m_root = root;
}

HRESULT KJSCommonFileResourceHandlerFactory::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiResourceHandlerFactory>(this, identifier, object);
}

HRESULT KJSCommonFileResourceHandlerFactory::Create(IJSApiCefBrowser* browser, IJSApiCefFrame* frame,
                                                    IJSApiCefRequest* request,
                                                    IJSApiResourceHandler** handler)
{
    if (m_prefix.isEmpty() || m_root.isEmpty())
        return E_FAIL;
    auto file = kbase::create<KJSCommonFileResourceHandler>();
    if (!file->Init(browser, frame, request, m_prefix, m_root))
        return E_FAIL;
    *handler = file.detach();
    return S_OK;
}
