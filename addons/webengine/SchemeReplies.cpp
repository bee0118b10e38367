/*
 * Answers image requests for the program's own schemes from what the asking page's owner supplies.
 * One list of names serves registration, lookup and handler installation. registerSchemes tells
 * the engine the names listed at that moment; a name that addOwnScheme adds later gets a handler
 * on a profile only when install runs there afterwards. markPage writes the page's number into a
 * request header, and requestStarted reads it back to find the owner.
 */
#include "SchemeReplies.h"

#include "Page.h"
#include "PageOwner.h"

#include <QBuffer>
#include <QFile>
#include <QMimeDatabase>
#include <QRegularExpression>
#include <QWebEngineProfile>
#include <QWebEngineUrlRequestInfo>
#include <QWebEngineUrlRequestJob>
#include <QWebEngineUrlScheme>

namespace webengine {

namespace {

// Scripts can't set headers that begin like this.
constexpr char PageHeader[] = "Sec-Page-Id";

QStringList& ownSchemes()
{
    static QStringList schemes = {"quillimg", "skinimg"};
    return schemes;
}

} // namespace

void registerSchemes()
{
    // The const view keeps the loop from detaching the shared list.
    for (const QString& name : std::as_const(ownSchemes())) {
        QWebEngineUrlScheme scheme(name.toLatin1());
        scheme.setSyntax(QWebEngineUrlScheme::Syntax::Host);
        // Pages of any address may show these pictures, also where their policy forbids other servers.
        scheme.setFlags(QWebEngineUrlScheme::SecureScheme |
                        QWebEngineUrlScheme::ContentSecurityPolicyIgnored | QWebEngineUrlScheme::CorsEnabled);
        QWebEngineUrlScheme::registerScheme(scheme);
    }
}

bool addOwnScheme(const QString& name)
{
    // Only lower case is accepted, because QUrl::scheme() returns lower case and isOwnScheme
    // compares exactly. The \z matches at the very end, where $ would let "name\n" pass.
    static const QRegularExpression pattern("^[a-z][a-z0-9+.-]*\\z");
    if (!pattern.match(name).hasMatch() || isEngineScheme(name))
        return false;
    if (!ownSchemes().contains(name))
        ownSchemes() << name;
    return true;
}

bool isOwnScheme(const QUrl& url)
{
    return ownSchemes().contains(url.scheme());
}

bool isEngineScheme(const QString& name)
{
    static const QStringList schemes = {"http",   "https",    "file",       "data",       "qrc",
                                        "about",  "blob",     "ftp",        "ws",         "wss",
                                        "chrome", "devtools", "javascript", "filesystem", "view-source"};
    return schemes.contains(name) || name.startsWith("chrome-");
}

void markPage(QWebEngineUrlRequestInfo& request, int pageId)
{
    request.setHttpHeader(PageHeader, QByteArray::number(pageId));
}

void SchemeReplies::install(QWebEngineProfile& profile)
{
    for (const QString& scheme : std::as_const(ownSchemes())) {
        const QByteArray name = scheme.toLatin1();
        // A handler that is already there stays, so install can run again after the list has
        // grown.
        if (!profile.urlSchemeHandler(name))
            profile.installUrlSchemeHandler(name, this);
    }
}

void SchemeReplies::requestStarted(QWebEngineUrlRequestJob* job)
{
    // A header that is absent or not a number gives 0 here.
    Page* page = Page::find(job->requestHeaders().value(PageHeader).toInt());
    Resource resource;
    if (!page ||
        !page->owner().findResource(job->requestUrl(), PageOwner::ResourceType::ResourceTypeImage,
                                    job->initiator(), resource) ||
        resource.isMissing) {
        job->fail(QWebEngineUrlRequestJob::UrlNotFound);
        return;
    }
    QIODevice* device = nullptr;
    if (resource.file.isEmpty()) {
        // The job owns the device, because the engine still reads from it after this method has
        // returned.
        auto buffer = new QBuffer(job);
        buffer->setData(resource.data);
        device = buffer;
    } else {
        device = new QFile(resource.file, job);
    }
    if (!device->open(QIODevice::ReadOnly)) {
        job->fail(QWebEngineUrlRequestJob::UrlNotFound);
        return;
    }
    // Data from memory has no file name, so its content alone decides the type.
    if (resource.mimeType.isEmpty())
        resource.mimeType =
            QMimeDatabase().mimeTypeForFileNameAndData(resource.file, device).name().toLatin1();
    job->reply(resource.mimeType, device);
}

} // namespace webengine
