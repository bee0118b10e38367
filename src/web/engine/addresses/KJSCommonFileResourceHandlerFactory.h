#pragma once

#include "platform/Export.h"
#include "web/engine/host/IJSApiResourceHandler.h"

// Serves the files of a folder for URLs that begin with a prefix. Create it with kbase::create().
class CORVANE_EXPORT KJSCommonFileResourceHandlerFactory : public IJSApiResourceHandlerFactory
{
public:
    void setUrlPrefixAndRoot(const QString& prefix, const QString& root);

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    HRESULT Create(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                   IJSApiResourceHandler** handler) override;

private:
    QString m_prefix;
    QString m_root;
};
