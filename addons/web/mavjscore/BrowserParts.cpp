/*
 * Passes a client's calls on to the Browser and the page it has at that moment. The host and the
 * frame keep no page pointer of their own but ask the Browser on each call, because there may be
 * no page; queries then return 0 or an empty string. Only the frame holds state: the temporary
 * files behind long texts. What a load leads to is reported elsewhere, through the signals that
 * Browser::watchPage() connects.
 */
#include "BrowserParts.h"

#include "Browser.h"
#include "web/engine/JavaScriptText.h"
#include "webengine/Page.h"
#include "webengine/ResourceServer.h"

#include <QApplication>
#include <QWebEngineHttpRequest>

template<typename Interface>
quint32 BrowserPart<Interface>::AddRef()
{
    return m_browser.AddRef();
}

template<typename Interface>
quint32 BrowserPart<Interface>::Release()
{
    return m_browser.Release();
}

// The members above are defined in this source file, so the template must be instantiated here for
// each interface that other files use, or linking fails.
template class BrowserPart<IJSApiCefBrowserHost>;
template class BrowserPart<IJSApiCefFrame>;

QWidget* BrowserHost::GetWidget()
{
    return m_browser.view();
}

// Without force, this only starts the closing: the page may refuse, and Browser::Close() runs once
// the page emits windowCloseRequested. A browser without a page is closed at once.
void BrowserHost::CloseBrowser(bool isForced)
{
    // The page can ask the user whether to leave it.
    if (webengine::Page* page = isForced ? nullptr : m_browser.page())
        page->triggerAction(QWebEnginePage::RequestClose);
    else
        m_browser.Close();
}

void BrowserHost::SetFocus(bool hasFocus)
{
    if (hasFocus)
        m_browser.takeFocus();
    else if (m_browser.view())
        m_browser.view()->clearFocus();
}

void BrowserHost::NotifyMoveOrResizeStarted()
{
    QWidget* list = QApplication::activePopupWidget();
    // The search starts at the popup's parent because a popup is itself a window, and
    // isAncestorOf() doesn't look beyond a window.
    if (list && m_browser.view() && m_browser.view()->isAncestorOf(list->parentWidget()))
        list->close();
}

double BrowserHost::GetZoomLevel()
{
    return m_browser.page() ? m_browser.page()->zoomLevel() : 0;
}

void BrowserHost::SetZoomLevel(double level)
{
    if (m_browser.page())
        m_browser.page()->setZoomLevel(level);
}

void BrowserHost::ShowDevTools()
{
    m_browser.showDevTools();
}

void BrowserHost::CloseDevTools()
{
    delete m_browser.devTools();
}

bool BrowserHost::HasDevTools()
{
    return m_browser.devTools();
}

bool BrowserHost::SetBackgroundColor(quint32 argb)
{
    return m_browser.setBackgroundColor(argb);
}

void BrowserHost::WatchResources()
{
    m_browser.watchResources();
}

void BrowserHost::SetAudioMuted(bool isMuted)
{
    if (m_browser.page())
        m_browser.page()->setAudioMuted(isMuted);
}

void BrowserHost::Suspend()
{
    webengine::Page* const page = m_browser.page();
    if (!page || page->isVisible())
        return;
    // The handler of lifecycleStateChanged in Browser::watchPage() turns the sound on again when
    // the page becomes active.
    page->setAudioMuted(true);
    page->setLifecycleState(QWebEnginePage::LifecycleState::Frozen);
}

void BrowserHost::StartDownload(const QString& url)
{
    if (m_browser.page())
        m_browser.page()->download(QUrl(url));
}

IJSApiCefRequestContext* BrowserHost::GetRequestContext()
{
    return m_browser.GetRequestContext();
}

QString Frame::GetURL()
{
    return m_browser.page() ? m_browser.page()->address().toString(QUrl::FullyEncoded) : QString();
}

QString Frame::GetScriptURL()
{
    return m_browser.page() ? m_browser.page()->url().toString(QUrl::FullyEncoded) : QString();
}

bool Frame::ReplaceURL(const QString& url)
{
    webengine::Page* const page = m_browser.page();
    // Loading the same address again adds no entry to the history either.
    const QString script =
        page && page->address() != QUrl(url) ? corvane::replacePageScript(page->address(), url) : QString();
    if (script.isEmpty())
        return false;
    // Must come before the script: the handler of urlChanged takes this expectation and then emits
    // loaded() itself with the last HTTP status.
    page->expect(QUrl(url));
    page->runJavaScript(script);
    return true;
}

void Frame::LoadURL(const QString& url)
{
    m_browser.load(url);
}

void Frame::LoadRequest(const QUrl& url, const QMap<QString, QString>& headers, const QByteArray& body)
{
    webengine::Page* page = m_browser.pageToSend();
    if (!page)
        return;
    QWebEngineHttpRequest request(url,
                                  body.isEmpty() ? QWebEngineHttpRequest::Get : QWebEngineHttpRequest::Post);
    for (auto header = headers.begin(); header != headers.end(); ++header)
        request.setHeader(header.key().toUtf8(), header.value().toUtf8());
    request.setPostData(body);
    page->load(request);
}

void Frame::LoadString(const QString& html, const QString& url)
{
    webengine::Page* const page = m_browser.pageToSend();
    if (!page)
        return;
    // The engine loads the text as the address of a page, whose length is limited.
    constexpr int LongestText = 2'000'000;
    const QByteArray text = html.toUtf8();
    // Percent-encoding makes three bytes of one for characters such as spaces, so 700,000 spaces
    // count as 2,100,000 and take the way through a file.
    if (text.toPercentEncoding().size() <= LongestText) {
        page->setHtml(html, QUrl(url));
        return;
    }
    // In a file, because the user can go back to the page.
    auto file = std::make_unique<QTemporaryFile>();
    webengine::Resource resource;
    resource.mimeType = "text/html; charset=utf-8";
    // Flushing writes out the buffer, so that a full disk shows here and the text can be read by
    // the file's name.
    if (file->open() && file->write(text) == text.size() && file->flush())
        resource.file = file->fileName();
    else
        resource.data = text; // the disk is full
    // Destroying a QTemporaryFile deletes its file, so the entry must outlive the page's use of
    // it.
    m_texts.push_back(std::move(file));
    // The engine's history has no more pages.
    constexpr std::size_t MostTexts = 50;
    if (m_texts.size() > MostTexts)
        m_texts.erase(m_texts.begin());
    const QUrl given(url);
    const bool hasPlace = !given.host().isEmpty() || given.path().startsWith('/'); // unlike "about:blank"
    page->loadForProgram(
        webengine::ResourceServer::instance().offer(hasPlace ? given : QUrl("about:/"), resource));
}

void Frame::ExecuteJavaScript(const QString& script, const QString&, int)
{
    // The script's address and first line are ignored, and no result is returned.
    if (m_browser.page())
        m_browser.page()->runJavaScript(script);
}
