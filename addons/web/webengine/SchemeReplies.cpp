#include "SchemeReplies.h"

#include "Page.h"
#include "PageOwner.h"
#include "ResourceConnection.h"
#include "ResourceServer.h"

#include <QElapsedTimer>
#include <QIODevice>
#include <QRegularExpression>
#include <QWebEngineProfile>
#include <QWebEngineUrlRequestInfo>
#include <QWebEngineUrlRequestJob>
#include <QWebEngineUrlScheme>

namespace webengine {

namespace {

// The headers that mark a request. Scripts can't set headers with this prefix.
constexpr char PageHeader[] = "Sec-Page-Id";
constexpr char TypeHeader[] = "Sec-Resource-Type";

constexpr char Utf8Mark[] = "\xEF\xBB\xBF";

// The number of marked requests that haven't been answered. Each needs open files and memory, and the engine
// ends the program if there are no more.
constexpr int MostUnanswered = 1000;
int unansweredCount = 0;
constexpr int Pause = 5000; // in milliseconds

QStringList& ownSchemes()
{
    static QStringList schemes = {"quillimg", "skinimg", PartScheme};
    return schemes;
}

// Returns whether the engine handles the scheme itself.
bool isEngineScheme(const QString& name)
{
    static const QStringList schemes = {"http",   "https",    "file",       "data",       "qrc",
                                        "about",  "blob",     "ftp",        "ws",         "wss",
                                        "chrome", "devtools", "javascript", "filesystem", "view-source"};
    return schemes.contains(name) || name.startsWith("chrome-");
}

// Returns the document that sends the request. For a frame, that is only its origin.
QUrl askerOf(const QWebEngineUrlRequestJob& job, const Page& page)
{
    const QUrl origin = job.initiator();
    if (origin.isEmpty())
        return QUrl("null");
    return isSameOrigin(page.url(), origin) ? page.address() : ResourceServer::instance().askedFor(origin);
}

} // namespace

void registerSchemes()
{
    for (const QString& name : std::as_const(ownSchemes())) {
        QWebEngineUrlScheme scheme(name.toLatin1());
        if (name == PartScheme)
            scheme.setDefaultPort(80);
        scheme.setSyntax(name == PartScheme ? QWebEngineUrlScheme::Syntax::HostAndPort
                                            : QWebEngineUrlScheme::Syntax::Host);
        // Pages of all sites may show these images, even if their policy forbids other servers.
        scheme.setFlags(QWebEngineUrlScheme::SecureScheme |
                        QWebEngineUrlScheme::ContentSecurityPolicyIgnored | QWebEngineUrlScheme::CorsEnabled);
        QWebEngineUrlScheme::registerScheme(scheme);
    }
}

bool addOwnScheme(const QString& name)
{
    static const QRegularExpression pattern("^[a-z][a-z0-9+.-]*\\z");
    if (!pattern.match(name).hasMatch() || isEngineScheme(name) || name == PartScheme)
        return false;
    if (!ownSchemes().contains(name))
        ownSchemes() << name;
    return true;
}

bool isOwnScheme(const QUrl& url)
{
    return ownSchemes().contains(url.scheme());
}

bool belongsToOtherProgram(const QUrl& url)
{
    return !url.scheme().isEmpty() && !isEngineScheme(url.scheme()) && !isOwnScheme(url);
}

void markPage(QWebEngineUrlRequestInfo& request, int pageId, bool isForStranger)
{
    // Some requests are cancelled before they are answered.
    static QElapsedTimer sinceLast;
    if (!sinceLast.isValid() || sinceLast.hasExpired(Pause))
        unansweredCount = 0;
    if (isForStranger && unansweredCount >= MostUnanswered) {
        request.block(true);
        return;
    }
    sinceLast.start();
    ++unansweredCount;
    request.setHttpHeader(PageHeader, QByteArray::number(pageId));
    request.setHttpHeader(TypeHeader, QByteArray::number(request.resourceType()));
}

void SchemeReplies::install(QWebEngineProfile& profile)
{
    for (const QString& scheme : std::as_const(ownSchemes())) {
        const QByteArray name = scheme.toLatin1();
        if (!profile.urlSchemeHandler(name))
            profile.installUrlSchemeHandler(name, this);
    }
}

void SchemeReplies::requestStarted(QWebEngineUrlRequestJob* job)
{
    unansweredCount = qMax(0, unansweredCount - 1);
    const QUrl url = job->requestUrl();
    const QMap<QByteArray, QByteArray> headers = job->requestHeaders();
    Page* page = Page::find(headers.value(PageHeader).toInt());
    const auto type = PageOwner::ResourceType(headers.value(TypeHeader).toInt());
    Resource resource;
    const auto find = [&] {
        return ResourceServer::instance().find(url, resource) ||
               page->owner().findResource(url, job->requestMethod(), type, askerOf(*job, *page), resource);
    };
    std::unique_ptr<QIODevice> content = page && find() ? contentOf(resource) : nullptr;
    if (!content) {
        job->fail(QWebEngineUrlRequestJob::UrlNotFound);
        return;
    }
    const QByteArray mimeType = mimeTypeOf(resource, url);
    // The engine ignores the encoding in the MIME type and would use the page's.
    const bool isCode = type == PageOwner::ResourceType::ResourceTypeScript ||
                        type == PageOwner::ResourceType::ResourceTypeStylesheet;
    if (isCode && mimeType.endsWith("utf-8") && !content->peek(3).startsWith(Utf8Mark)) {
        resource.data = Utf8Mark + content->readAll();
        resource.file.clear();
        content = contentOf(resource);
    }
    content->setParent(job);
    job->reply(mimeType, content.release());
}

} // namespace webengine
