#pragma once

#include "platform/Export.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IJSApiResourceHandler.h"

// A file, mostly one below a folder that stands for an address; whether it exists is seen when it is read.
class CORVANE_EXPORT KJSCommonFileResourceHandler : public IJSApiFileResourceHandler
{
public:
    // False when the address isn't below the prefix, or its file not in the folder.
    bool Init(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
              const QString& urlPrefix, const QString& root);
    // Answers the request with this file, whatever its address.
    void setFile(IJSApiCefRequest& request, const QString& path, const QString& mimeType = {});

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    QString GetFilePath() override { return m_path; }
    QString GetMimeType() override { return m_mimeType; }
    QString GetRemoteAddress() override { return {}; }
    JSApiHeaders GetHeaders() override;

private:
    IJSApiCefRequest::ResourceType m_type = IJSApiCefRequest::MainFrame;
    QString m_path;
    QString m_mimeType;
};
