#include "web/engine/addresses/KJSCommonFileResourceHandler.h"

#include "platform/PathInside.h"
#include "platform/kbase/KComObject.h"
#include "runtime/KxLoggerLite.h"
#include "web/engine/addresses/ResourceHeaders.h"

#include <QUrl>

namespace {

// Sets rest to the part of the URL after the prefix, without a leading "/". Returns false if the URL isn't
// below the prefix.
bool restBehind(const QString& url, const QString& prefix, QString& rest)
{
    if (!url.startsWith(prefix))
        return false;
    rest = url.mid(prefix.size());
    // "http://docs.example" is also a prefix of another site's "http://docs.example.net".
    if (!rest.isEmpty() && !prefix.endsWith('/') && !rest.startsWith('/'))
        return false;
    while (rest.startsWith('/'))
        rest.remove(0, 1);
    return true;
}

} // namespace

bool KJSCommonFileResourceHandler::Init(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request,
                                        const QString& urlPrefix, const QString& root)
{
    if (!request)
        return false;
    m_type = request->GetResourceType();
    const QString url = QUrl(request->GetURL()).toString(QUrl::RemoveQuery | QUrl::RemoveFragment);
    QString name;
    if (!restBehind(url, urlPrefix, name))
        return false;
    // toString() leaves some characters encoded.
    const QString path = platform::pathInside(root, QUrl::fromPercentEncoding(name.toUtf8()));
    if (path.isEmpty())
        return false;
    m_path = path;
    logResource(KxLoggerLite::Info(), L"CommonFileResourceHandler", "KJSCommonFileResourceHandler::Init",
                "Get common file resource path.",
                {{"type", QString::number(m_type)}, {"url", url}, {"path", m_path}});
    return true;
}

void KJSCommonFileResourceHandler::setFile(IJSApiCefRequest& request, const QString& path,
                                           const QString& mimeType)
{
    m_type = request.GetResourceType();
    m_path = path;
    m_mimeType = mimeType;
}

HRESULT KJSCommonFileResourceHandler::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiFileResourceHandler>(this, identifier, object);
}

JSApiHeaders KJSCommonFileResourceHandler::GetHeaders()
{
    return localResourceHeaders(m_type);
}
