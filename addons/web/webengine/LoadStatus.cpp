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

constexpr int PauseBetweenTries = 10; // milliseconds
constexpr int MostTries = 500;

// A server that is content had nothing to do with it: whoever wanted the page changed their mind.
void tell(int httpStatus, const Found& found)
{
    if (httpStatus >= 400)
        found({httpStatus, 0, {}});
    else
        found({0, LoadAborted, "ERR_ABORTED"});
}

// As the page would ask, with its cookies.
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
        // Some never answer this kind of question, and whoever waits for the page has to hear something.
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

// The page's own connection is there already. Its policy may forbid the question.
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

// Without any answer the engine shows a page of its own, which knows the reason. The news may come before
// that page, and questions that overtake it are lost.
void askErrorPage(Page& failed, int tries, const Found& found)
{
    constexpr char Question[] =
        "location.protocol != 'chrome-error:' ? 'another page'"
        " : typeof loadTimeData == 'object' ? loadTimeData.getString('errorCode') : ''";
    // A page that goes answers its scripts in the middle of its end, when only find() knows that it is gone.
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
