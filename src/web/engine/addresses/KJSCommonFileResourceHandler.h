#pragma once

#include "platform/Export.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IJSApiResourceHandler.h"

// Serves a file to a page, usually one from a folder that stands for a URL. A missing file is noticed only
// when the engine reads it.
class CORVANE_EXPORT KJSCommonFileResourceHandler : public IJSApiFileResourceHandler
{
public:
    // Finds the file for the request in the folder `root`, which stands for urlPrefix. Returns false if the
    // URL doesn't begin with the prefix or leads out of the folder.
    bool Init(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
              const QString& urlPrefix, const QString& root);
    // Serves this file, whatever the request's URL is.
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
