#include "web/containers/jsapibrowser/KxJsapiBrowserWidgetPrivate.h"

#include "platform/krt/settings.h"
#include "services/account/AccountClient.h"
#include "services/account/IAuthProvider.h"
#include "services/account/KAccountSdkProxy.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"
#include "web/engine/DeveloperTools.h"
#include "web/engine/JSCoreHost.h"

#include <QDateTime>
#include <QIcon>

#include <algorithm>

namespace {

constexpr char EngineErrorPage[] = "chrome-error://chromewebdata/";
constexpr IJSApiCefClient::KeyEvent DeveloperToolsKey = {0, 4, 123}; // Ctrl+F12

bool isSameKey(const IJSApiCefClient::KeyEvent& a, const IJSApiCefClient::KeyEvent& b)
{
    return a.type == b.type && a.modifiers == b.modifiers && a.keyCode == b.keyCode;
}

bool isForDevelopers()
{
    krt::KPluginsSettings settings;
    settings.beginGroup("officespace");
    return settings.value("WebDebugger", false).toBool();
}

void setOnce(qint64& time)
{
    if (time == 0)
        time = QDateTime::currentMSecsSinceEpoch();
}

} // namespace

bool KxJsapiBrowserWidgetPrivate::Wishes::isProtocolListed(const QString& url) const
{
    return std::any_of(protocols.begin(), protocols.end(),
                       [&](const QString& protocol) { return url.startsWith(protocol); });
}

KxJsapiBrowserWidgetPrivate::KxJsapiBrowserWidgetPrivate()
{
    setOnce(m_profile.constructed);
}

void KxJsapiBrowserWidgetPrivate::attachWidget(KxJsapiBrowserWidget* widget, QWidget* place)
{
    m_widget = widget;
    setPlace(place, [widget](const PageMouse::Event& event) { widget->onBrowserMouseEvent(event); });
    if (widget && m_browserId >= 0)
        tellMissed();
}

void KxJsapiBrowserWidgetPrivate::tellMissed()
{
    const Missed missed = std::exchange(m_missed, {});
    const int id = m_browserId;
    notify(m_widget, [=](KxJsapiBrowserWidget& widget) { widget.onBrowserCreated(id); });
    notify(m_widget, [=](KxJsapiBrowserWidget& widget) { widget.onBrowserRedirect(missed.url); });
    if (missed.isClosed)
        notify(m_widget, [=](KxJsapiBrowserWidget& widget) { widget.onBrowserClose(id); });
    else if (missed.isTerminated)
        notify(m_widget, [=](KxJsapiBrowserWidget& widget) { widget.endPage(missed.terminationStatus); });
    else if (missed.hasFailed)
        notify(m_widget, [=](KxJsapiBrowserWidget& widget) {
            widget.onLoadError(id, -1, missed.errorCode, missed.errorText, missed.failedUrl);
            widget.endLoading();
        });
    else if (missed.isLoaded)
        notify(m_widget, [=](KxJsapiBrowserWidget& widget) {
            widget.onLoadFinish(id);
            widget.endLoading();
        });
}

IJSBrowserInfo* KxJsapiBrowserWidgetPrivate::browserInfo() const
{
    return browser() ? corvane::browserInfo(m_browserId) : nullptr;
}

void KxJsapiBrowserWidgetPrivate::OnAfterCreated(IJSApiCefBrowser* newBrowser)
{
    KJSCefClientDefault::OnAfterCreated(newBrowser);
    if (browser() != newBrowser)
        return;
    m_browserId = newBrowser->GetIdentifier();
    setOnce(m_profile.created);
    const int id = m_browserId;
    if (m_widget) {
        notify(m_widget, [=](KxJsapiBrowserWidget& widget) { widget.onBrowserCreated(id); });
        startWaitingLoad();
        return;
    }
    // Without a widget the browser would stay open and invisible.
    const kbase::xo_comptr<KxJsapiBrowserWidgetPrivate> self(this);
    QMetaObject::invokeMethod(
        qApp,
        [self] {
            if (self->m_opener)
                self->m_opener->onBrowserPopup(*self);
            if (!self->m_widget)
                self->closeBrowser();
        },
        Qt::QueuedConnection);
}

void KxJsapiBrowserWidgetPrivate::OnBeforeClose(IJSApiCefBrowser* closing)
{
    if (browser() != closing)
        return;
    KJSCefClientDefault::OnBeforeClose(closing);
    m_missed.isClosed = !m_widget;
    notify(m_widget, [id = m_browserId](KxJsapiBrowserWidget& widget) { widget.onBrowserClose(id); });
}

void KxJsapiBrowserWidgetPrivate::OnRenderViewReady(IJSApiCefBrowser*)
{
    setOnce(m_profile.renderViewReady);
}

bool KxJsapiBrowserWidgetPrivate::OnBeforePopup(IJSApiCefBrowser*, const Popup& popup,
                                                IJSApiCefClient** client)
{
    const bool isAllowed = m_wishes.allowPopup && m_widget && m_widget->takesPopups();
    if (isAllowed) {
        auto opened = kbase::create<KxJsapiBrowserWidgetPrivate>();
        opened->m_opener = m_widget;
        *client = opened.detach();
    }
    notify(m_widget, [=](KxJsapiBrowserWidget& widget) {
        if (isAllowed)
            widget.onPopupWindow(popup.url, popup.frameName);
        else
            widget.onWindowPopupDisabled(popup.url, popup.frameName);
    });
    return true;
}

void KxJsapiBrowserWidgetPrivate::OnLoadingStateChange(IJSApiCefBrowser* browser, bool isLoading,
                                                       bool canGoBack, bool canGoForward)
{
    KJSCefClientDefault::OnLoadingStateChange(browser, isLoading, canGoBack, canGoForward);
    setOnce(m_profile.loading);
    if (isLoading)
        return;
    if (m_profile.loaded == 0) {
        setOnce(m_profile.loaded);
        if (IJSBrowserInfo* const info = browserInfo())
            info->SetProfileInfo(m_profile);
    }
    notify(m_widget, [](KxJsapiBrowserWidget& widget) { widget.endLoading(); });
}

void KxJsapiBrowserWidgetPrivate::OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int)
{
    if (!frame->IsMain() || frame->GetURL() == EngineErrorPage)
        return;
    addDeveloperTools(*frame);
    m_missed.isLoaded = !m_widget;
    notify(m_widget, [id = m_browserId](KxJsapiBrowserWidget& widget) { widget.onLoadFinish(id); });
}

void KxJsapiBrowserWidgetPrivate::OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame* frame, int code,
                                              const QString& text, const QString& url)
{
    if (!frame->IsMain() || !isFailure(code))
        return;
    if (!m_widget) {
        m_missed.hasFailed = true;
        m_missed.errorCode = code;
        m_missed.errorText = text;
        m_missed.failedUrl = url;
        return;
    }
    notify(m_widget, [=, id = m_browserId, frameId = frame->GetIdentifier()](KxJsapiBrowserWidget& widget) {
        widget.onLoadError(id, frameId, code, text, url);
    });
}

void KxJsapiBrowserWidgetPrivate::OnRenderProcessTerminated(IJSApiCefBrowser*, int status)
{
    m_missed.isTerminated = !m_widget;
    m_missed.terminationStatus = status;
    notify(m_widget, [=](KxJsapiBrowserWidget& widget) { widget.endPage(status); });
}

bool KxJsapiBrowserWidgetPrivate::OnBeforeBrowse(IJSApiCefBrowser* browser, IJSApiCefFrame* frame,
                                                 IJSApiCefRequest* request, bool isUserGesture,
                                                 bool isRedirect)
{
    const QString url = request->GetURL();
    const bool isRefused =
        m_wishes.isProtocolListed(url) ||
        KJSCefClientDefault::OnBeforeBrowse(browser, frame, request, isUserGesture, isRedirect);
    if (isRefused || isRedirect || !frame->IsMain())
        return isRefused;
    if (m_widget && m_widget->followRetry(url))
        return true;
    m_missed.url = m_widget ? QString() : url;
    notify(m_widget, [url](KxJsapiBrowserWidget& widget) { widget.onBrowserRedirect(url); });
    return false;
}

void KxJsapiBrowserWidgetPrivate::OnBeforeResourceLoad(IJSApiCefBrowser*, IJSApiCefFrame*,
                                                       IJSApiCefRequest* request)
{
    const kacctoutsdk::KAccountSdkProxy* const account = corvane::accountSdk();
    if (kacctoutsdk::IAuthProvider* const provider = account ? account->getAuthProvider() : nullptr)
        provider->authorizeBrowserRequest(m_widget, request);
    if (!m_wishes.addHeaders)
        return;
    QMap<QString, QString> added;
    m_wishes.addHeaders(QUrl(request->GetURL()), added);
    QMap<QString, QString> headers = request->GetHeaderMap();
    for (auto header = added.begin(); header != added.end(); ++header) {
        if (!headers.contains(header.key()))
            headers[header.key()] = header.value();
    }
    request->SetHeaderMap(headers);
}

void KxJsapiBrowserWidgetPrivate::OnTitleChange(IJSApiCefBrowser*, const QString& title)
{
    notify(m_widget, [=](KxJsapiBrowserWidget& widget) { widget.onTitleChanged(title); });
}

void KxJsapiBrowserWidgetPrivate::OnFaviconChange(IJSApiCefBrowser*, const QIcon& icon)
{
    notify(m_widget, [=](KxJsapiBrowserWidget& widget) { widget.setFavicon(icon); });
}

bool KxJsapiBrowserWidgetPrivate::OnPreKeyEvent(IJSApiCefBrowser* browser, const KeyEvent& event)
{
    const bool isRegistered = std::any_of(m_wishes.keys.begin(), m_wishes.keys.end(),
                                          [&](const KeyEvent& key) { return isSameKey(key, event); });
    if (isRegistered)
        notify(m_widget, [=](KxJsapiBrowserWidget& widget) { Q_EMIT widget.browserKeyEvent(event); });
    if (isSameKey(event, DeveloperToolsKey) && isForDevelopers())
        browser->GetHost()->ShowDevTools();
    return false;
}

bool KxJsapiBrowserWidgetPrivate::OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace& place)
{
    return m_widget && m_widget->onBeforeContextMenu(place);
}

void KxJsapiBrowserWidgetPrivate::onPageReady()
{
    if (m_widget)
        m_widget->runCustomCode();
}

void KxJsapiBrowserWidgetPrivate::onFilesDragged(const QStringList& files)
{
    notify(m_widget, [=](KxJsapiBrowserWidget& widget) { Q_EMIT widget.dragEnter(files); });
}
