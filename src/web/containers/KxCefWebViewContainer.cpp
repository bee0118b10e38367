#include "web/containers/KxCefWebViewContainer.h"

#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/WebViewLibrary.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/JavaScriptText.h"
#include "web/engine/KxWebViewWidget.h"
#include "web/engine/host/IJSApiCefService.h"

#include <QElapsedTimer>
#include <QPointer>

namespace {

constexpr char LogTag[] = "KxCefWebViewContainer";
constexpr char UserAgent[] = "User-Agent";
constexpr char CloneNameStart[] = "corvane_kxwebviewcontainer_clone_";

QMap<QString, KxCefWebViewContainer*>& waitingClones()
{
    static QMap<QString, KxCefWebViewContainer*> clones;
    return clones;
}

// Returns a script that changes the name that pages read from the engine. The header only changes it for
// servers.
QString userAgentScript(const QString& userAgent)
{
    return "Object.defineProperty(navigator, 'userAgent', {configurable: true, get: () => " +
           corvane::javaScriptLiteral(userAgent) + "});";
}

} // namespace

struct KxCefWebViewContainer::Private
{
    IKxWebView* webView = nullptr;
    // The view's widget, or null if the parent has deleted it and, with it, the view.
    QPointer<KxWebViewWidget> widget;
    KxWebViewCefJsApiFlag jsApi = KxWebViewJsApi_None;
    KxWebViewCustomHeaderPolicy headerPolicy = KxWebViewCustomHeader_Off;
    QString cachePath;
    QString errorPage;
    QString userAgent;
    QString cloneName;
    QString appId;
    QString groupName;
    QMap<QString, QString> traceIds;
};

KxCefWebViewContainer::KxCefWebViewContainer(QWidget* parent, KxWebViewCefJsApiFlag jsApi)
    : KxAbstractWebViewContainer(parent)
    , d(std::make_unique<Private>())
{
    d->jsApi = jsApi;
    d->webView = kcef::CreateWebView(parent, this, {}, jsApi);
    if (!d->webView)
        return;
    d->widget = d->webView->widget();
    relaySignals();
    followProxy();
}

KxCefWebViewContainer::~KxCefWebViewContainer()
{
    view().release();
    if (!d->cloneName.isEmpty())
        waitingClones().remove(d->cloneName);
}

void KxCefWebViewContainer::relaySignals()
{
    using Widget = KxWebViewWidget;
    using Container = KxCefWebViewContainer;
    const Widget* from = d->widget;
    connect(from, &Widget::browserCreated, this, &Container::browserCreated);
    connect(from, &Widget::sigBrowserCreated, this, &Container::sigBrowserCreated);
    connect(from, &Widget::browserException, this, &Container::browserException);
    connect(from, &Widget::closeExceptionWebPage, this, &Container::exceptionViewClose);
    connect(from, &Widget::windowDestroying, this, &Container::windowDestroying);
    connect(from, &Widget::beforeBrowser, this, &Container::beforeBrowser);
    connect(from, &Widget::beforeResourceLoad, this, &Container::onBeforeResourceLoad);
    connect(from, qOverload<const QString&>(&Widget::resourceRedirect), this,
            qOverload<const QString&>(&Container::resourceRedirect));
    connect(from, qOverload<const QUrl&>(&Widget::resourceRedirect), this,
            qOverload<const QUrl&>(&Container::resourceRedirect));
    connect(from, &Widget::resourceResponse, this, &Container::resourceResponse);
    connect(from, &Widget::resourceLoadError, this, &Container::resourceLoadError);
    connect(from, &Widget::loadStart, this, &Container::loadStart);
    connect(from, &Widget::loadFinished, this, &Container::loadFinished);
    connect(from, &Widget::loadFinishedWithCode, this, &Container::loadFinishedWithCode);
    connect(from, &Widget::loadFinishedWithDetail, this, &Container::loadFinishedWithDetail);
    connect(from, &Widget::loadError, this, &Container::onLoadError);
    connect(from, &Widget::pageStayed, this, &Container::pageStayed);
    connect(from, &Widget::renderProcAbnormalTerminate, this, &Container::renderProcAbnormalTerminate);
    connect(from, &Widget::linkClicked, this, [this](const QString& url, qint64 frameId) {
        Q_EMIT linkClicked({url, frameId, 0});
    });
    connect(from, &Widget::popupWindow, this, [this](const QString& url, qint64 frameId, int disposition) {
        Q_EMIT cefPopupWindow({url, frameId, disposition});
    });
    connect(from, &Widget::interceptBrowser, this, &Container::interceptBrowser);
    connect(from, &Widget::openURLFromTab, this, &Container::openURLFromTab);
    connect(from, &Widget::checkIsNewBrowserWindowCreated, this, &Container::checkIsNewBrowserWindowCreated);
    connect(from, &Widget::newBrowserWindowCreated, this, &Container::newBrowserWindowCreated);
    connect(from, &Widget::titleChanged, this, &Container::titleChanged);
    connect(from, &Widget::faviconChange, this, &Container::faviconChange);
    connect(from, &Widget::addressChange, this, &Container::addressChange);
    connect(from, &Widget::consoleMessage, this, &Container::consoleMessage);
    connect(from, &Widget::javascriptException, this, &Container::javascriptException);
    connect(from, &Widget::fullScreenModeChange, this, &Container::fullScreenModeChange);
    connect(from, &Widget::findResultUpdated, this, &Container::findResultUpdated);
    connect(from, &Widget::requestMediaAccessPermission, this, &Container::requestMediaAccessPermission);
    connect(from, &Widget::beforeDownload, this, &Container::beforeDownload);
    connect(from, &Widget::downloadUpdated, this, &Container::downloadUpdated);
    connect(from, &Widget::chromeWidgetWinMessage, this, &Container::chromeWidgetWinMessage);
    connect(from, &Widget::preKeyBoardEvent, this, &Container::preKeyBoardEvent);
    connect(from, &Widget::keyBoardEvent, this, &Container::keyBoardEvent);
    connect(from, &Widget::dragEnter, this, &Container::dragEnter);
    connect(from, &Widget::beforeContextMenu, this, &Container::beforeContextMenu);
    connect(from, &Widget::runContextMenu, this, &Container::runContextMenu);
    connect(from, &Widget::contextMenuCommand, this, &Container::contextMenuCommand);
}

bool KxCefWebViewContainer::isCloneName(const QString& frameName)
{
    return frameName.startsWith(CloneNameStart);
}

KxCefWebViewContainer* KxCefWebViewContainer::findClonedContainer(const QString& name)
{
    return waitingClones().value(name);
}

void KxCefWebViewContainer::applyPolicies(KxWebViewLinkClickPolicy links, KxWebViewCustomHeaderPolicy headers)
{
    d->headerPolicy = headers;
    if (links == KxWebViewLinkClick_Intercept)
        view().interceptLinkClickedOnMainFrame(true);
}

void KxCefWebViewContainer::initialWebView(const QUrl& url, KxWebViewLinkClickPolicy links,
                                           KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                                           const QString& cachePath, const QString& secondPath)
{
    initialWebView(QString::fromLatin1(url.toEncoded()), links, headers, proxy, cachePath, secondPath);
}

void KxCefWebViewContainer::initialWebView(const QString& url, KxWebViewLinkClickPolicy links,
                                           KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                                           const QString& cachePath, const QString&)
{
    setProxy(proxy);
    applyPolicies(links, headers);
    d->cachePath = cachePath;
    view().createBrowser(url, cachePath);
}

void KxCefWebViewContainer::initialWebView(const QString& url, KxWebViewLinkClickPolicy links,
                                           KxWebViewCustomHeaderPolicy headers, bool)
{
    const QString folder = krt::dirs::addons("data");
    platform::makeUserFolder(folder);
    initialWebView(url, links, headers, QNetworkProxy(), folder + "/cef/cache", QString());
}

KxAbstractWebViewContainer* KxCefWebViewContainer::clone(QWidget* parent, const QUrl& url,
                                                         KxWebViewLinkClickPolicy links,
                                                         KxWebViewCustomHeaderPolicy headers,
                                                         KxWebViewFocusPolicy focus,
                                                         KxWebViewCefJsApiFlag jsApi)
{
    auto copy = new KxCefWebViewContainer(parent, jsApi);
    const QString address = QString::fromLatin1(url.toEncoded());
    // The copy is opened by this page, and gets the objects that this page can call.
    const bool isAlive = isBrowserCreated() && getRenderProcessAbnormalTerminationStatus() < 0;
    if (!isAlive || !corvane::mayOpenEachOther(getMainFrameLoadedUrl(), url) || jsApi != d->jsApi) {
        if (!isAlive)
            KxLoggerLite::writeWarning(
                LogTag, "Src container render process terminated. Create new instance by clone.");
        copy->initialWebView(address, links, headers, QNetworkProxy(), d->cachePath, QString());
        return copy;
    }
    // The name must be new: an existing frame with this name would load the page instead, also one that is
    // being closed.
    QElapsedTimer now;
    now.start();
    const QString frameName = CloneNameStart + QString::number(now.msecsSinceReference()) + '_' +
                              QString::number(quintptr(copy)) + '_' + QString::number(focus);
    KxLoggerLite::writeInfo(LogTag, "clone container with frame name: " + frameName);
    copy->d->cloneName = frameName;
    copy->d->cachePath = d->cachePath;
    waitingClones()[frameName] = copy;
    copy->applyPolicies(links, headers);
    copy->setFocusPolicy(focus);
    copy->view().awaitBrowser();
    executeJavaScript("window.open(" + corvane::javaScriptLiteral(address) + ", " +
                      corvane::javaScriptLiteral(frameName) + ")");
    return copy;
}

QWidget* KxCefWebViewContainer::getWebView()
{
    return d->widget;
}

IKxWebView* KxCefWebViewContainer::getWebInterface() const
{
    return d->widget ? d->webView : nullptr;
}

void KxCefWebViewContainer::setWebViewParent(QWidget* parent)
{
    setParent(parent);
    if (d->widget)
        d->widget->setParent(parent);
}

void KxCefWebViewContainer::setWebWidgetSize(const QSize& size)
{
    if (d->widget && size.isValid())
        d->widget->resize(size);
}

void KxCefWebViewContainer::resizeBrowser(const QSize& size)
{
    setWebWidgetSize(size);
}

void KxCefWebViewContainer::setErrorPage(const QString& url)
{
    d->errorPage = url;
}

void KxCefWebViewContainer::setJavaScriptObject(const QString&, QObject* object)
{
    view().setJavaScriptObject(object);
}

void KxCefWebViewContainer::setCookieAfterDelete(const QString& url, const QNetworkCookie& cookie)
{
    deleteCookie(url, cookie.name(), {});
    setCookie(url, cookie, {});
}

void KxCefWebViewContainer::setProxy(const QNetworkProxy& proxy)
{
    if (proxy.type() != QNetworkProxy::DefaultProxy)
        KxLoggerLite::writeWarning(LogTag, "A web view can't have a proxy of its own");
}

void KxCefWebViewContainer::setUserAgent(const QString& userAgent)
{
    d->userAgent = userAgent;
    if (userAgent.isEmpty())
        view().removeJsInjectInfo(UserAgent);
}

QString KxCefWebViewContainer::getUserAgent()
{
    IJSApiCefService* service = GetJSApiCefService();
    return service ? service->GetUserAgent() : QString();
}

void KxCefWebViewContainer::setAppID(const QString& appId)
{
    d->appId = appId;
}

QString KxCefWebViewContainer::getAppID()
{
    return d->appId;
}

void KxCefWebViewContainer::setBrowserGroupName(const QString& name)
{
    d->groupName = name;
    view().setBrowserGroupName(name);
}

QString KxCefWebViewContainer::getBrowserGroupName()
{
    return d->groupName;
}

bool KxCefWebViewContainer::setBrowserTraceId(const QMap<QString, QString>& ids)
{
    d->traceIds = ids;
    return true;
}

QVariantMap KxCefWebViewContainer::getBrowserTraceId()
{
    QVariantMap ids;
    for (auto id = d->traceIds.begin(); id != d->traceIds.end(); ++id)
        ids[id.key()] = id.value();
    return ids;
}

void KxCefWebViewContainer::OnCustomHeader(const QUrl& url, QMap<QString, QString>& headers)
{
    if (d->headerPolicy == KxWebViewCustomHeader_On)
        KxAbstractWebViewContainer::OnCustomHeader(url, headers);
}

void KxCefWebViewContainer::onBeforeResourceLoad(IJSApiCefRequest* request)
{
    const bool isHostAsked = d->headerPolicy == KxWebViewCustomHeader_On;
    if (!isHostAsked && d->userAgent.isEmpty())
        return;
    QMap<QString, QString> headers = request->GetHeaderMap();
    OnCustomHeader(QUrl(request->GetURL()), headers);
    if (!d->userAgent.isEmpty())
        headers[UserAgent] = d->userAgent;
    request->SetHeaderMap(headers);
    if (request->GetResourceType() != IJSApiCefRequest::MainFrame)
        return;
    // The script must be set before the page's own scripts run.
    const QString userAgent = headers.value(UserAgent);
    if (userAgent.isEmpty())
        view().removeJsInjectInfo(UserAgent);
    else
        view().addJsInjectInfo(UserAgent, userAgentScript(userAgent), {}, false, {}, {});
    if (isHostAsked)
        Q_EMIT loadStarted();
}

void KxCefWebViewContainer::onLoadError(bool isMainFrame, qint64 frameId, const QString& url,
                                        const QString& text, int code)
{
    if (isMainFrame) {
        bool isHandled = true;
        const QPointer<KxCefWebViewContainer> guard(this);
        Q_EMIT loadError(url, text, code, isHandled);
        if (!guard)
            return;
        if (isHandled && !d->errorPage.isEmpty() && QUrl(url) != QUrl(d->errorPage))
            view().loadUrl(d->errorPage);
    }
    Q_EMIT sigLoadError(isMainFrame, frameId, url, text, code);
}

void KxCefWebViewContainer::followProxy()
{
    if (kacctoutsdk::KAccountSdkProxy* account = corvane::accountSdk())
        connect(account, &kacctoutsdk::KAccountSdkProxy::proxySettingChanged, this,
                &KxCefWebViewContainer::updateProxySetting);
    connect(this, &KxCefWebViewContainer::browserCreated, this, &KxCefWebViewContainer::updateProxySetting);
}

// Uses the account's proxy for the whole program, because the engine has only one proxy.
void KxCefWebViewContainer::updateProxySetting()
{
    const kacctoutsdk::KAccountSdkProxy* account = corvane::accountSdk();
    if (!account || !account->isEnable("enableGlobalNetworkProxy"))
        return;
    const QVariantMap settings = account->getAccountProperty("networkProxy", {}).toMap();
    if (settings.isEmpty())
        return;
    const int type = settings["proxyType"].toInt();
    if (type == 0)
        QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
    else if (type == 1)
        QNetworkProxy::setApplicationProxy({QNetworkProxy::HttpProxy, settings["proxyHostName"].toString(),
                                            quint16(settings["proxyPort"].toUInt()),
                                            settings["proxyUser"].toString(),
                                            settings["proxyPassWord"].toString()});
    else
        QNetworkProxyFactory::setUseSystemConfiguration(true);
}

#include "moc_KxCefWebViewContainer.cpp"
