/*
 * Answers requests for addresses whose scheme the host has registered. add() announces the scheme
 * to the engine's profile before it keeps the handler, and find() picks the handler by the scheme
 * of the request. The handler is asked for data first, then for a Qt resource, and last for a file
 * path.
 */
#include "CustomSchemes.h"

#include "platform/kbase/KComObject.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"
#include "web/engine/addresses/KJSCommonDataResourceHandler.h"
#include "web/engine/addresses/KJSCommonFileResourceHandler.h"
#include "webengine/Profile.h"

#include <QFileInfo>

namespace {

constexpr char LogTag[] = "CustomSchemes";

// Returns the handler's data. A null array means that there is none; an empty one is valid data.
QByteArray dataOf(KxWebViewSchemeHandler& handler, const QString& url)
{
    // The handler allocates the buffer and this function frees it, so the memory must come from
    // ::operator new. The bytes are copied before that.
    char* buffer = nullptr;
    qint64 size = 0;
    handler.getDataFromPath(url, &buffer, &size);
    const QByteArray data = buffer ? QByteArray(buffer, int(size)) : QByteArray();
    ::operator delete(buffer);
    return data;
}

QString fileOf(KxWebViewSchemeHandler& handler, const QString& url)
{
    const QUrl resource = handler.toQrcPath(url);
    // Qt opens resources by a path with a leading colon, so the path /ui/a.png becomes :/ui/a.png.
    return resource.isEmpty() ? handler.getResourcePath(url) : ':' + resource.path();
}

} // namespace

void CustomSchemes::add(const KxWebViewScheme& scheme)
{
    // find() looks the scheme up exactly as the request spells it, and QUrl writes schemes in
    // lower case. A name kept in mixed case would not be found.
    const QString name = scheme.name.toLower();
    const bool isFree = scheme.handler && !krt::ksafe::suiteSchemes().contains(name);
    switch (isFree ? webengine::Profile::addScheme(name) : webengine::Profile::Scheme::Refused) {
    case webengine::Profile::Scheme::Refused:
        KxLoggerLite::writeWarning(LogTag, "a host can't handle the scheme " + name + ", which is in use");
        return;
    case webengine::Profile::Scheme::Late:
        KxLoggerLite::writeWarning(LogTag, "the engine already runs, so scripts of other sites can't read "
                                           "resources of the scheme " +
                                               name);
        // The scheme is registered all the same, so the handler is kept in spite of the warning.
        break;
    case webengine::Profile::Scheme::Full:
        break;
    }
    m_handlers[name] = scheme.handler;
}

kbase::xo_comptr<IJSApiResourceHandler> CustomSchemes::find(IJSApiCefRequest& request) const
{
    if (m_handlers.isEmpty())
        return {};
    const QString url = request.GetURL();
    const auto handler = m_handlers.value(url.section(':', 0, 0));
    if (!handler)
        return {};
    const QByteArray data = dataOf(*handler, url);
    // Tests for null and not for empty, so that a resource of zero bytes is answered as such
    // instead of being looked up as a file.
    if (!data.isNull()) {
        const auto answer = kbase::create<KJSCommonDataResourceHandler>();
        answer->init(nullptr, nullptr, &request, data, handler->getMIMEFromPath(url), {});
        return answer;
    }
    const QString path = fileOf(*handler, url);
    if (!QFileInfo(path).isFile())
        return {};
    const auto answer = kbase::create<KJSCommonFileResourceHandler>();
    answer->setFile(request, path, handler->getMIMEFromPath(url));
    return answer;
}
