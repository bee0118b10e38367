#pragma once

#include "platform/Export.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QBuffer>

// Serves data from memory to a page. Create it with kbase::create().
class CORVANE_EXPORT KJSCommonDataResourceHandler : public IJSApiDataResourceHandler
{
public:
    // Sets the data to serve. mimeType or `suffix` can be empty.
    void init(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
              const QByteArray& data, const QString& mimeType, const QString& suffix);

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    QString GetRemoteAddress() override { return {}; }
    JSApiHeaders GetHeaders() override;
    bool IsOpen() override { return m_buffer.isOpen(); }
    qint64 GetSize() override { return m_buffer.size(); }
    QString GetMimeType() override { return m_mimeType; }
    QString GetFileSuffix() override { return m_suffix; }
    int Read(char* buffer, qint64 size, qint64* read, bool* isAtEnd) override;
    int Skip(qint64 count, qint64* skipped, qint64* position) override;

private:
    IJSApiCefRequest::ResourceType m_type = IJSApiCefRequest::MainFrame;
    QBuffer m_buffer;
    QString m_mimeType;
    QString m_suffix;
};
