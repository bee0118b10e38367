#include "LoadStatus.h"

#include "Cookies.h"
#include "LoadErrors.h"
#include "Page.h"
#include "PageOwner.h"
#include "Profile.h"

#include "platform/download/HeaderLimit.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTimer>
#include <QWebEngineProfile>

namespace webengine {

namespace {

using Found = std::function<void(const LoadStatus&)>;

constexpr int PauseBetweenTries = 10; // in milliseconds
constexpr int MostTries = 500;

constexpr int FirstError = 400;
// A form can't be sent again to learn the status. Without its data, a server can reply with any error, but a
// gateway whose server is unavailable replies as it did to the form.
constexpr int FirstErrorOfForm = 502;
// The time in milliseconds for that reply. The page's own reply has arrived already.
constexpr int LongestReplyToForm = 3000;

// Reports the status. If it is below `firstError`, the program or the page has cancelled the loading.
void tell(int httpStatus, int firstError, const Found& found)
{
    if (httpStatus >= firstError)
        found({httpStatus, 0, {}});
    else
        found({0, LoadAborted, "ERR_ABORTED"});
}

// Requests the status from the server, with the page's cookies.
void askServer(const Page& asking, int firstError, const Found& found)
{
    const QUrl url = asking.url();
    const auto ask = [=, id = asking.id()](const QList<QNetworkCookie>& cookies) {
        Page* page = Page::find(id);
        if (!page)
            return;
        QNetworkRequest request(url);
        QMap<QString, QString> headers;
        // Not as a page, because the owner would report that another one begins to load.
        page->owner().prepareRequest(url, PageOwner::ResourceType::ResourceTypeXhr, headers);
        for (auto header = headers.begin(); header != headers.end(); ++header)
            request.setRawHeader(header.key().toUtf8(), header.value().toUtf8());
        request.setHeader(QNetworkRequest::UserAgentHeader,
                          page->profile()->engineProfile()->httpUserAgent());
        if (!cookies.isEmpty()) // Qt would log a warning
            request.setHeader(QNetworkRequest::CookieHeader, QVariant::fromValue(cookies));
        request.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
        // Some servers never reply to HEAD requests.
        request.setTransferTimeout(firstError == FirstErrorOfForm
                                       ? LongestReplyToForm
                                       : int(QNetworkRequest::DefaultTransferTimeoutConstant));
        auto network = new QNetworkAccessManager(page);
        QNetworkReply* reply = network->head(request);
        platform::limitHeaders(*reply);
        if (page->owner().ignoresCertificateErrors())
            reply->ignoreSslErrors();
        const auto finish = [=] {
            network->deleteLater();
            const int status = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
            tell(status, firstError, found);
        };
        // The program can delete the page then, but a reply that is being cancelled must exist until the end.
        QObject::connect(reply, &QNetworkReply::finished, page, finish, Qt::QueuedConnection);
    };
    asking.profile()->cookies()->visit(url, ask);
}

// Reads the error from the page that the engine shows if there was no reply. The signal can arrive before
// that page, and then the script's result is lost, so this tries several times. If the page for the target is
// shown, only its server knows the status; if another page has stayed, the loading was cancelled.
void askErrorPage(Page& failed, const QUrl& target, int firstError, int tries, const Found& found)
{
    constexpr char Question[] =
        "location.protocol != 'chrome-error:' ? 'another page'"
        " : typeof loadTimeData == 'object' ? loadTimeData.getString('errorCode') : ''";
    // The callback is also called while the page is being deleted; then find() returns null.
    failed.runJavaScript(Question, QWebEngineScript::MainWorld, [=, id = failed.id()](const QVariant& code) {
        const QString reason = code.toString();
        const QString httpStart = "HTTP ERROR ";
        Page* page = Page::find(id);
        if (!page)
            return;
        if (reason.startsWith("ERR_"))
            found({0, loadErrorCode(reason), reason});
        else if (reason.startsWith(httpStart))
            found({reason.mid(httpStart.size()).toInt(), 0, {}});
        else if (reason.isEmpty() && tries > 0)
            QTimer::singleShot(PauseBetweenTries, page,
                               [=] { askErrorPage(*page, target, firstError, tries - 1, found); });
        else if (page->address().matches(target, QUrl::RemoveFragment) &&
                 page->url().scheme().startsWith("http"))
            askServer(*page, firstError, found);
        else
            tell(0, firstError, found);
    });
}

} // namespace

void findLoadStatus(Page& failed, const QUrl& target, bool isForm, const Found& found)
{
    askErrorPage(failed, target, isForm ? FirstErrorOfForm : FirstError, MostTries, found);
}

} // namespace webengine
