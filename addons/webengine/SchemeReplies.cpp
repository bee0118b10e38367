#include "SchemeReplies.h"

#include "Page.h"
#include "PageOwner.h"

#include <QBuffer>
#include <QFile>
#include <QMimeDatabase>
#include <QUrlQuery>
#include <QWebEngineProfile>
#include <QWebEngineUrlRequestJob>
#include <QWebEngineUrlScheme>

namespace webengine {

namespace {

constexpr const char* OwnSchemes[] = {"quillimg", "skinimg"};
constexpr char PageKey[] = "page-id";

} // namespace

void registerSchemes()
{
    for (const char* name : OwnSchemes) {
        QWebEngineUrlScheme scheme(name);
        scheme.setSyntax(QWebEngineUrlScheme::Syntax::Host);
        // Pages of any address may show these pictures, also where their policy forbids other servers.
        scheme.setFlags(QWebEngineUrlScheme::SecureScheme |
                        QWebEngineUrlScheme::ContentSecurityPolicyIgnored | QWebEngineUrlScheme::CorsEnabled);
        QWebEngineUrlScheme::registerScheme(scheme);
    }
}

bool isOwnScheme(const QUrl& url)
{
    const QString scheme = url.scheme();
    return std::any_of(std::begin(OwnSchemes), std::end(OwnSchemes),
                       [&](const char* own) { return scheme == QLatin1String(own); });
}

QUrl withPage(const QUrl& url, int pageId)
{
    QUrlQuery query(url);
    query.removeAllQueryItems(PageKey);
    query.addQueryItem(PageKey, QString::number(pageId));
    QUrl result = url;
    result.setQuery(query);
    return result;
}

void SchemeReplies::install(QWebEngineProfile& profile)
{
    for (const char* scheme : OwnSchemes)
        profile.installUrlSchemeHandler(scheme, this);
}

void SchemeReplies::requestStarted(QWebEngineUrlRequestJob* job)
{
    QUrl url = job->requestUrl();
    QUrlQuery query(url);
    Page* page = Page::find(query.queryItemValue(PageKey).toInt());
    query.removeAllQueryItems(PageKey);
    url.setQuery(query.isEmpty() ? QString() : query.toString());

    Resource resource;
    if (!page ||
        !page->owner().findResource(url, PageOwner::ResourceType::ResourceTypeImage, job->initiator(),
                                    resource) ||
        resource.isMissing) {
        job->fail(QWebEngineUrlRequestJob::UrlNotFound);
        return;
    }
    QIODevice* device = nullptr;
    if (resource.file.isEmpty()) {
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
    if (resource.mimeType.isEmpty())
        resource.mimeType =
            QMimeDatabase().mimeTypeForFileNameAndData(resource.file, device).name().toLatin1();
    job->reply(resource.mimeType, device);
}

} // namespace webengine
