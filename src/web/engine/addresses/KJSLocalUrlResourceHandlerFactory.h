#pragma once

#include "platform/Export.h"
#include "web/engine/host/IJSApiResourceHandler.h"

// Answers local addresses, by which pages reach files of the suite on this machine; made with kbase::create.
class CORVANE_EXPORT KJSLocalUrlResourceHandlerFactory : public IJSApiResourceHandlerFactory
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    // Always succeeds; there is no handler for addresses that mean nothing here.
    HRESULT Create(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                   IJSApiResourceHandler** handler) override;

private:
    HRESULT _CreateResourceHandler(IJSApiCefFrame* frame, IJSApiCefRequest* request, const QString& url,
                                   IJSApiResourceHandler** handler);
};

namespace corvane {

// The host whose addresses are all local; empty when the product has none.
CORVANE_EXPORT QString localUrlHost();

} // namespace corvane
