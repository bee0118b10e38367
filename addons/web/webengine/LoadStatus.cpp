#include "LoadStatus.h"

#include "Cookies.h"
#include "LoadErrors.h"
#include "Page.h"
#include "Profile.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTimer>
#include <QWebEngineProfile>

namespace webengine {

namespace {

using Found = std::function<void(const LoadStatus&)>;

constexpr int PauseBetweenTries = 10; // in milliseconds
constexpr int MostTries = 500;

// Reports the status. If the server has reported no error, the program or the page has cancelled the loading.
void tell(int httpStatus, const Found& found)
{
    if (httpStatus >= 400)
        found({httpStatus, 0, {}});
    else
        found({0, LoadAborted, "ERR_ABORTED"});
}

// Requests the status from the server, with the page's cookies.
void askServer(const Page& asking, const Found& found)
{
    const QUrl url = asking.url();
    const auto ask = [=, id = asking.id()](const QList<QNetworkCookie>& cookies) {
        Page* page = Page::find(id);
        if (!page)
            return;
        QNetworkRequest request(url);
        request.setHeader(QNetworkRequest::UserAgentHeader,
                          page->profile()->engineProfile()->httpUserAgent());
        request.setHeader(QNetworkRequest::CookieHeader, QVariant::fromValue(cookies));
        request.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
        // Some servers never reply to HEAD requests.
        request.setTransferTimeout();
        auto network = new QNetworkAccessManager(page);
        QNetworkReply* reply = network->head(request);
        QObject::connect(reply, &QNetworkReply::finished, page, [=] {
            network->deleteLater();
            tell(reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt(), found);
        });
    };
    asking.profile()->cookies()->visit(url, ask);
}

// Requests the status from the page's script, which can reuse the page's connection. The page's policy can
// forbid that.
void askFromPage(Page& asking, const Found& found)
{
    asking.runJavaScript("(() => { const question = new XMLHttpRequest();"
                         "question.open('HEAD', location.href, false);"
                         "try { question.send() } catch (error) {}"
                         "return question.status })()",
                         QWebEngineScript::ApplicationWorld, [=, id = asking.id()](const QVariant& status) {
                             const Page* page = Page::find(id);
                             if (page && status.toInt() == 0 && page->url().scheme().startsWith("http"))
                                 askServer(*page, found);
                             else if (page)
                                 tell(status.toInt(), found);
                         });
}

// Reads the error from the page that the engine shows if there was no reply. The signal can arrive before
// that page, and then the script's result is lost, so this tries several times.
void askErrorPage(Page& failed, int tries, const Found& found)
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
            QTimer::singleShot(PauseBetweenTries, page, [=] { askErrorPage(*page, tries - 1, found); });
        else
            askFromPage(*page, found);
    });
}

} // namespace

void findLoadStatus(Page& failed, const Found& found)
{
    askErrorPage(failed, MostTries, found);
}

} // namespace webengine
