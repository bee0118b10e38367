#pragma once

#include "platform/Export.h"
#include "web/engine/host/IJSApiResourceHandler.h"

class QUrl;

// Serves local URLs, through which pages read files of the suite on this machine. Create it with
// kbase::create().
class CORVANE_EXPORT KJSLocalUrlResourceHandlerFactory : public IJSApiResourceHandlerFactory
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    // Always returns S_OK. If the URL has no known category, leaves `handler` unchanged.
    HRESULT Create(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                   IJSApiResourceHandler** handler) override;

private:
    HRESULT _CreateResourceHandler(IJSApiCefFrame* frame, IJSApiCefRequest* request, const QString& url,
                                   IJSApiResourceHandler** handler);
};

namespace corvane {

// Returns the host whose URLs are all local, or an empty string if the product has none.
CORVANE_EXPORT QString localUrlHost();
// Returns whether the URL is local because of its host and port.
CORVANE_PART_EXPORT bool isOnLocalUrlHost(const QUrl& url);

} // namespace corvane
