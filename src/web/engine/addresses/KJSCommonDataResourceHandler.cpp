#include "web/engine/addresses/KJSCommonDataResourceHandler.h"

#include "platform/kbase/KComObject.h"
#include "web/engine/addresses/ResourceHeaders.h"

void KJSCommonDataResourceHandler::init(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request,
                                        const QByteArray& data, const QString& mimeType,
                                        const QString& suffix)
{
    if (request)
        m_type = request->GetResourceType();
    m_mimeType = mimeType;
    m_suffix = suffix;
    m_buffer.close();
    m_buffer.setData(data);
    m_buffer.open(QIODevice::ReadOnly);
}

HRESULT KJSCommonDataResourceHandler::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiDataResourceHandler>(this, identifier, object);
}

JSApiHeaders KJSCommonDataResourceHandler::GetHeaders()
{
    return localResourceHeaders(m_type);
}

int KJSCommonDataResourceHandler::Read(char* buffer, qint64 size, qint64* read, bool* isAtEnd)
{
    return readResource(&m_buffer, buffer, size, read, isAtEnd);
}

int KJSCommonDataResourceHandler::Skip(qint64 count, qint64* skipped, qint64* position)
{
    return skipResource(&m_buffer, count, skipped, position);
}
