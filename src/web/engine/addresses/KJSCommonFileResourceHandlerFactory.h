#pragma once

#include "platform/Export.h"
#include "web/engine/host/IJSApiResourceHandler.h"

// Answers addresses that begin with a prefix with the files of a folder; made with kbase::create.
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
