/*
 * Joins one engine part, chosen by type, to the view that features use, and surrounds it with
 * cookies, a cache folder and load measurements. A constructor obtains the part, init() takes sole
 * ownership of it and connects its signals, and only then can calls be forwarded. createBrowser()
 * starts the browser, whose arrival comes back through onBrowserCreated(), where the sign-in
 * cookies and the extension are attached. Four engine signals go through handlers that add work or
 * hold them back; the others are relayed directly. If no engine can be used, an inert part takes
 * its place, so getPrivate() isn't null after init().
 */
#include "web/containers/KxWebViewContainer.h"

#include "platform/AddressForLog.h"
#include "platform/RuntimeFolder.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/KxLoggerLite.h"
#include "services/domains/UrlDomains.h"
#include "web/bridge/jscore/InitJSCoreService.h"
#include "web/bridge/jscore/KVekExtension.h"
#include "web/containers/KxCefPluginState.h"
#include "web/containers/KxCefWebViewContainer.h"
#include "web/containers/LanguageCookie.h"
#include "web/containers/WebViewLibrary.h"
#include "web/engine/KCompatibleWebView.h"
#include "web/engine/KWebViewDebugFlag.h"
#include "web/engine/KxWebViewProfile.h"
#include "web/engine/SignInCookies.h"

#include <QDateTime>
#include <QMetaMethod>

namespace {

// Replaces the engine's part if there is no engine, and does nothing.
class InertWebView final : public KxAbstractWebViewContainer
{
public:
    explicit InertWebView(KxWebViewImplementationType type)
        : m_type(type)
    {}

    // Reports the type that was asked for although nothing runs, so code that branches on it, such
    // as setCacheName(), takes its usual path. KxWebViewCore_None tells that there is no engine.
    KxWebViewImplementationType getImplementationType() override { return m_type; }
    KxWebViewCefCoreType getCefCoreType() override { return KxWebViewCore_None; }

private:
    const KxWebViewImplementationType m_type;
};

// The result isn't null, whatever the type. It may also be a child of the parent widget at this
// point, so two owners exist until init() removes the parent.
std::unique_ptr<KxAbstractWebViewContainer>
makeImplementation(QWidget* parent, KxWebViewImplementationType type, KxWebViewCefJsApiFlag jsApi)
{
    switch (type) {
    case KxWebView_CefPlugin:
        // A plug-in that is ready shares the path of KxWebView_Cef, and the view then reports
        // KxWebView_Cef as its type. One that isn't ready gives an inert view that still reports
        // KxWebView_CefPlugin.
        if (KxCefPluginState(nullptr, 0, false).state() != KxCefPluginState::Ready)
            return std::make_unique<InertWebView>(type);
        [[fallthrough]];
    case KxWebView_Cef:
        // Runs for each view that is made, not once per program, so it must tolerate repeated
        // calls.
        kcef::InitProcess(0);
        return std::make_unique<KxCefWebViewContainer>(parent, jsApi);
    case KxWebView_Compatible:
        return std::make_unique<KCompatibleWebView>(parent);
    default:
        return std::make_unique<InertWebView>(type);
    }
}

// Replaces the cookie with one that has expired, which all engines can do.
void expireCookie(KxWebViewContainer& view, const QString& url, const QString& name)
{
    // The engine refuses secure cookies for HTTP pages.
    const bool isSecure = QUrl(url).scheme() != "http";
    // A cookie is identified by its name, domain and path, so the replacement is built by
    // signInCookie() from the same URL and name. The Latin-1 bytes exist until the end of this
    // statement, so signInCookie() mustn't keep the pointer.
    QNetworkCookie cookie = signInCookie(name.toLatin1().constData(), QUrl(url), {}, isSecure);
    // Second 0 is the start of 1970, which is in the past, so the store drops the cookie instead
    // of keeping an empty one.
    cookie.setExpirationDate(QDateTime::fromSecsSinceEpoch(0));
    view.setCookie(url, cookie, {});
}

void logFailure(const QUrl& url, const QString& reason)
{
    // Both values are inserted by one arg() call. With two chained calls, an address that contains
    // %2F would have its %2 taken for the second placeholder, and the reason would end up inside
    // the address.
    KxLoggerLite::writeWarning("KxWebView",
                               QString("%1 failed: %2").arg(platform::addressForLog(url), reason));
}

// Sets a cookie that tells the page's server that the suite shows the page.
void setDevelopmentCookie(KxWebViewContainer& view, const QString& url)
{
    QNetworkCookie cookie("vek_endcloud", "1");
    cookie.setDomain(corvane::getDomainFromUrl(url));
    // Makes the cookie valid for all paths of the domain, not only for those beside the page.
    cookie.setPath("/");
    // onBeforeBrowser() sets the cookie again for each navigation it sees, so the seven days count
    // from the latest one.
    cookie.setExpirationDate(QDateTime::currentDateTime().addDays(7));
    view.setCookie(url, cookie, {});
}

} // namespace

struct KxWebViewContainer::Private
{
    // Runs while the container's own d is still unset. The callbacks keep the container's pointer
    // and lead to its engine part, so they mustn't be called before init() has stored that part.
    explicit Private(KxWebViewContainer* container)
        : profile(new KxWebViewProfile(container))
        , signInCookies(
              "vek_sid", SignInCookies::TrustedServices,
              {[container](const QString& url, const QNetworkCookie& cookie) {
                   container->setCookie(url, cookie, {});
               },
               [container](const QString& url, const QString& name) { expireCookie(*container, url, name); },
               {}})
    {}

    // Members are destroyed in reverse order, so the part outlives signInCookies, whose callbacks
    // lead to it. Keep it in front of them.
    std::unique_ptr<KxAbstractWebViewContainer> implementation;
    KxWebViewProfile* const profile;
    SignInCookies signInCookies;
    bool isDevelopmentCookieOn = true;
    QString cacheName;
    QString extensionName;
    QString extensionInformation;
    bool isContextMenuOff = true;
};

KxWebViewContainer::KxWebViewContainer(QWidget* parent, KxWebViewImplementationType type,
                                       const QString& appId, KxWebViewCefJsApiFlag jsApi, const QString&)
    : KxWebViewJsApiRunner(parent)
    , d(std::make_unique<Private>(this))
{
    // Comes before the engine part is made, so the JavaScript core is set up by the time the part
    // receives jsApi.
    if (jsApi != KxWebViewJsApi_None)
        corvane::InitJSCoreService();
    init(makeImplementation(parent, type, jsApi));
    // Must follow init(), because the ID is forwarded to the engine part, which doesn't exist
    // before.
    setAppID(appId);
}

KxWebViewContainer::KxWebViewContainer(QWidget* parent,
                                       std::unique_ptr<KxAbstractWebViewContainer> implementation,
                                       const QString& appId)
    : KxWebViewJsApiRunner(parent)
    , d(std::make_unique<Private>(this))
{
    init(std::move(implementation));
    setAppID(appId);
}

KxWebViewContainer::~KxWebViewContainer() = default;

void KxWebViewContainer::init(std::unique_ptr<KxAbstractWebViewContainer> implementation)
{
    d->implementation = std::move(implementation);
    // The parent widget would delete it a second time.
    d->implementation->setParent(nullptr);
    // The part needs this pointer to reach the view, for example to call onCustomHeader(), which
    // the friend declaration permits. It is set before the signals are connected, so no signal is
    // relayed from a part without a view.
    d->implementation->setFacade(this);
    relaySignals();
}

// Some signals carry references, such as bool& isHandled, through which a receiver answers the
// engine. That works only if the receivers run before the emission returns, so the part and this
// view must live in the same thread.
void KxWebViewContainer::relaySignals()
{
    using Engine = KxAbstractWebViewContainer;
    const Engine* from = getPrivate();
    connect(from, &Engine::browserCreated, this, &KxWebViewContainer::browserCreated);
    connect(from, &Engine::loadStart, this, &KxWebViewContainer::loadStart);
    connect(from, &Engine::loadStarted, this, &KxWebViewContainer::loadStarted);
    connect(from, &Engine::loadFinished, this, &KxWebViewContainer::loadFinished);
    connect(from, &Engine::loadFinishedWithCode, this, &KxWebViewContainer::loadFinishedWithCode);
    connect(from, &Engine::loadFinishedWithDetail, this, &KxWebViewContainer::loadFinishedWithDetail);
    connect(from, &Engine::pageStayed, this, &KxWebViewContainer::pageStayed);
    connect(from, &Engine::linkClicked, this, &KxWebViewContainer::linkClicked);
    connect(from, &Engine::chromeWidgetWinMessage, this, &KxWebViewContainer::chromeWidgetWinMessage);
    connect(from, &Engine::renderProcAbnormalTerminate, this,
            &KxWebViewContainer::renderProcAbnormalTerminate);
    connect(from, &Engine::cefPopupWindow, this, &KxWebViewContainer::cefPopupWindow);
    connect(from, &Engine::titleChanged, this, &KxWebViewContainer::titleChanged);
    connect(from, &Engine::faviconChange, this, &KxWebViewContainer::faviconChange);
    connect(from, &Engine::addressChange, this, &KxWebViewContainer::addressChange);
    connect(from, &Engine::javascriptException, this, &KxWebViewContainer::javascriptException);
    connect(from, &Engine::beforeDownload, this, &KxWebViewContainer::beforeDownload);
    connect(from, &Engine::downloadUpdated, this, &KxWebViewContainer::downloadUpdated);
    connect(from, &Engine::dragEnter, this, &KxWebViewContainer::dragEnter);
    connect(from, &Engine::findResultUpdated, this, &KxWebViewContainer::findResultUpdated);
    connect(from, &Engine::preKeyBoardEvent, this, &KxWebViewContainer::preKeyBoardEvent);
    connect(from, &Engine::keyBoardEvent, this, &KxWebViewContainer::keyBoardEvent);
    connect(from, &Engine::runContextMenu, this, &KxWebViewContainer::runContextMenu);
    connect(from, &Engine::contextMenuCommand, this, &KxWebViewContainer::contextMenuCommand);
    connect(from, &Engine::checkIsNewBrowserWindowCreated, this,
            &KxWebViewContainer::checkIsNewBrowserWindowCreated);
    connect(from, &Engine::newBrowserWindowCreated, this, &KxWebViewContainer::onNewBrowserWindowCreated);
    connect(from, &Engine::windowDestroying, this, &KxWebViewContainer::windowDestroying);
    connect(from, &Engine::loadError, this, &KxWebViewContainer::loadError);
    connect(from, &Engine::sigLoadError, this, &KxWebViewContainer::sigLoadError);
    connect(from, &Engine::consoleMessage, this, &KxWebViewContainer::consoleMessage);
    connect(from, &Engine::openURLFromTab, this, &KxWebViewContainer::openURLFromTab);
    connect(from, &Engine::resourceLoadError, this, &KxWebViewContainer::resourceLoadError);
    connect(from, &Engine::fullScreenModeChange, this, &KxWebViewContainer::fullScreenModeChange);
    connect(from, &Engine::sigWebFocusOut, this, &KxWebViewContainer::sigWebFocusOut);
    connect(from, &Engine::interceptBrowser, this, &KxWebViewContainer::interceptBrowser);
    connect(from, &Engine::resourceResponse, this, &KxWebViewContainer::resourceResponse);
    connect(from, &Engine::requestMediaAccessPermission, this,
            &KxWebViewContainer::requestMediaAccessPermission);
    connect(from, &Engine::browserException, this, &KxWebViewContainer::browserException);
    // The two overloads report different redirects, so both are connected. qOverload names the one
    // that is meant, since the plain address of resourceRedirect would be ambiguous.
    connect(from, qOverload<const QString&>(&Engine::resourceRedirect), this,
            qOverload<const QString&>(&KxWebViewContainer::resourceRedirect));
    connect(from, qOverload<const QUrl&>(&Engine::resourceRedirect), this,
            qOverload<const QUrl&>(&KxWebViewContainer::resourceRedirect));
    // These handlers emit the view's signal themselves. A direct relay beside them would deliver
    // it twice and bypass what they hold back.
    connect(from, &Engine::beforeContextMenu, this, &KxWebViewContainer::onBeforeContextMenu);
    connect(from, &Engine::beforeBrowser, this, &KxWebViewContainer::onBeforeBrowser);
    connect(from, &Engine::sigBrowserCreated, this, &KxWebViewContainer::onBrowserCreated);
    connect(from, &Engine::loadFinishedWithCode, this, [](const QUrl& url, int status) {
        constexpr int FirstError = 400;
        // HTTP errors start at 400: a 404 or 503 is logged, while 200, 304 and negative codes
        // aren't.
        if (status >= FirstError)
            logFailure(url, QString("status %1").arg(status));
    });
    connect(from, &Engine::sigLoadError, this,
            [](bool isMainFrame, qint64, const QString& url, const QString& text) {
                // Failures of embedded frames are relayed to receivers but not logged. The slot
                // leaves out the signal's last argument, the code, which Qt allows.
                if (isMainFrame)
                    logFailure(QUrl(url), text);
            });
}

KxWebViewContainer* KxWebViewContainer::clone(QWidget* parent, const QUrl& url, const QString& appId,
                                              KxWebViewLinkClickPolicy links,
                                              KxWebViewCustomHeaderPolicy headers, KxWebViewFocusPolicy focus,
                                              KxWebViewCefJsApiFlag jsApi)
{
    // Takes ownership of the raw pointer at once, so the part is deleted if creating the view
    // throws. The new view starts with its own default settings: the cache name, extension
    // information, context menu and cookie switches of this view aren't copied.
    std::unique_ptr<KxAbstractWebViewContainer> copy(
        getPrivate()->clone(parent, url, links, headers, focus, jsApi));
    return copy ? new KxWebViewContainer(parent, std::move(copy), appId) : nullptr;
}

// Qt calls this whenever a receiver connects to one of the view's signals. The engine part is
// asked to watch resources only once somebody listens, and nothing here stops it when the receiver
// disconnects.
void KxWebViewContainer::connectNotify(const QMetaMethod& signal)
{
    if (signal == QMetaMethod::fromSignal(&KxWebViewContainer::resourceResponse) ||
        signal == QMetaMethod::fromSignal(&KxWebViewContainer::resourceLoadError))
        getPrivate()->watchResources();
}

// Null until init() has run. The view keeps ownership, so callers mustn't delete the part or keep
// the pointer longer than the view.
KxAbstractWebViewContainer* KxWebViewContainer::getPrivate() const
{
    return d->implementation.get();
}

QObject* KxWebViewContainer::getPrivateObject() const
{
    return getPrivate();
}

KxWebViewProfile* KxWebViewContainer::getProfile() const
{
    return d->profile;
}

// Fills in the choices that the other overloads take from the caller. It is also the one that uses
// getCachePath(), so setCacheName() has no influence on the others.
void KxWebViewContainer::createBrowser(const QString& url)
{
    corvane::InitJSCoreService();
    // The information is registered before the browser starts and linked to its ID in
    // onBrowserCreated(), because the ID isn't known yet. An empty name means that there is no
    // extension to register.
    if (!d->extensionName.isEmpty())
        KVekExtension::registerAuthInfo(d->extensionName, d->extensionInformation, nullptr);
    getPrivate()->initialWebView(url, KxWebViewLinkClick_Follow, KxWebViewCustomHeader_Off, QNetworkProxy(),
                                 getCachePath(), QString());
}

void KxWebViewContainer::createBrowser(const QString& url, KxWebViewLinkClickPolicy links,
                                       KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                                       const QString& cachePath, const QString& secondPath)
{
    // The profile is told first, so it knows of the creation before the engine part can emit
    // anything about it.
    d->profile->onCreateBrowser();
    getPrivate()->initialWebView(url, links, headers, proxy, cachePath, secondPath);
}

void KxWebViewContainer::createBrowser(const QString& url, KxWebViewLinkClickPolicy links,
                                       KxWebViewCustomHeaderPolicy headers, bool flag)
{
    d->profile->onCreateBrowser();
    getPrivate()->initialWebView(url, links, headers, flag);
}

void KxWebViewContainer::createBrowser(const QUrl& url, KxWebViewLinkClickPolicy links,
                                       KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                                       const QString& cachePath, const QString& secondPath)
{
    d->profile->onCreateBrowser();
    getPrivate()->initialWebView(url, links, headers, proxy, cachePath, secondPath);
}

void KxWebViewContainer::loadURL(const QUrl& url)
{
    d->profile->onLoadUrl();
    getPrivate()->loadURL(url);
}

void KxWebViewContainer::loadURL(const KxWebViewClickedContext& context)
{
    d->profile->onLoadUrl();
    getPrivate()->loadURL(context);
}

void KxWebViewContainer::loadEncodedURL(const QUrl& url)
{
    d->profile->onLoadUrl();
    getPrivate()->loadEncodedURL(url);
}

void KxWebViewContainer::loadURLWithoutHistory(const QString& url)
{
    getPrivate()->loadURLWithoutHistory(url);
}

void KxWebViewContainer::reload(bool ignoresCache)
{
    d->profile->onLoadUrl();
    getPrivate()->reload(ignoresCache);
}

// The compatible engine receives the name directly. For other types it is stored until
// createBrowser(url) reads it, so a later change doesn't affect a browser that was already
// started.
void KxWebViewContainer::setCacheName(const QString& name)
{
    if (getImplementationType() == KxWebView_Compatible)
        getPrivate()->setCacheName(name);
    else
        d->cacheName = name;
}

// Tries the cache name, then the browser group, then "cef". With no cache name and the group
// "mail", the folder is made from "mail"; with neither, from "cef". Views that arrive at the same
// name share a folder.
QString KxWebViewContainer::getCachePath() const
{
    QString name = d->cacheName;
    if (name.isEmpty())
        name = getPrivate()->getBrowserGroupName();
    if (name.isEmpty())
        name = "cef";
    // The name may come from a page or a file, so it must not lead out of this folder.
    return corvane::getPluginDirPath(corvane::PluginFolder_Data, true) + '/' + platform::fileNameFor(name);
}

void KxWebViewContainer::setVekExtensionInfo(const QString& name, const QString& information)
{
    // Makes the same distinction as setCacheName(): the stored values serve createBrowser(url) and
    // onBrowserCreated(), which the compatible engine's own copy doesn't reach.
    if (getImplementationType() == KxWebView_Compatible) {
        getPrivate()->setVekExtensionInfo(name, information);
        return;
    }
    d->extensionName = name;
    d->extensionInformation = information;
}

void KxWebViewContainer::setJavaScriptObject(QObject* object)
{
    setJavaScriptObject(QString(), object);
}

void KxWebViewContainer::setWebViewParent(QWidget* parent)
{
    setParent(parent);
    getPrivate()->setWebViewParent(parent);
    // The call before may have given the part a parent widget again. Clearing it keeps this view
    // the sole owner, as in init(); otherwise the part could be deleted twice.
    getPrivate()->setParent(nullptr);
}

void KxWebViewContainer::setOnCustomHeaderHandler(
    std::function<void(const QUrl&, QMap<QString, QString>&)> handler)
{
    getPrivate()->setOnCustomHeaderHandler(std::move(handler));
}

// Leaves the headers as they are, so a subclass that has nothing to add needn't override it.
void KxWebViewContainer::onCustomHeader(const QUrl&, QMap<QString, QString>&) {}

void KxWebViewContainer::enableUseCookie(bool on)
{
    d->signInCookies.setOn(on);
    getPrivate()->setAutoAttachAuthCookies(on);
    // Without a browser, onBrowserCreated() attaches the cookies later. If one exists already,
    // that moment has passed, so they must be attached here.
    if (on && isBrowserCreated())
        d->signInCookies.attach();
}

void KxWebViewContainer::setAllowVekDevCookie(bool allow)
{
    d->isDevelopmentCookieOn = allow;
}

void KxWebViewContainer::enableContextMenu()
{
    d->isContextMenuOff = false;
}

// The action time goes to two places: the trace information and the profile. Kinds other than
// these two are ignored.
void KxWebViewContainer::setBrowserTraceInfo(KxWebViewStartTrace kind, qint64 time)
{
    if (kind == KxWebViewTrace_Action) {
        setBrowserTraceInfo("c_action_ts", time);
        d->profile->setActionStamp(time);
    } else if (kind == KxWebViewTrace_PluginDownload) {
        setBrowserTraceInfo("c_pd", time);
    }
}

bool KxWebViewContainer::isEnableWebDebug()
{
    return KWebViewDebugFlag::IsEnableWebDebug();
}

bool KxWebViewContainer::isPepflashPlayerInstalled(bool)
{
    return false;
}

void KxWebViewContainer::onBeforeBrowser(bool& isIntercepted, const QString& url)
{
    // Both cookies are set before the signal is emitted, so a receiver finds that done. This also
    // happens for a navigation that a receiver then stops through isIntercepted.
    if (d->isDevelopmentCookieOn)
        setDevelopmentCookie(*this, url);
    corvane::KMultiLangHelper::setLangCookies(this, url);
    Q_EMIT beforeBrowser(isIntercepted, url);
}

void KxWebViewContainer::onBeforeContextMenu(const KxWebViewContextParams& parameters,
                                             KxWebViewContextModel& model)
{
    // An empty model leaves no entries to show. Receivers of beforeContextMenu() hear nothing in
    // this case, so a host that adds entries must call enableContextMenu() first.
    if (d->isContextMenuOff)
        model.clear();
    else
        Q_EMIT beforeContextMenu(parameters, model);
}

void KxWebViewContainer::onBrowserCreated(int browserId)
{
    // Cookies and extension come before the signal, so receivers that load a page at once do so
    // after both were requested.
    d->signInCookies.attach();
    KVekExtension::associateAuthInfoId(browserId, d->extensionName, d->extensionInformation);
    Q_EMIT sigBrowserCreated(browserId);
}

// Deletes the window if no receiver takes ownership of it.
void KxWebViewContainer::onNewBrowserWindowCreated(int browserId, KxWebViewContainer* window)
{
    if (!isSignalConnected(QMetaMethod::fromSignal(&KxWebViewContainer::newBrowserWindowCreated))) {
        // Deleted immediately, not later, so whoever emitted the engine's signal mustn't use the
        // window afterwards.
        delete window;
        return;
    }
    // Removes the parent before the window is handed over; otherwise that parent could delete it
    // while the receiver owns it. If several receivers are connected, just one of them may take
    // it.
    window->setWebViewParent(nullptr);
    Q_EMIT newBrowserWindowCreated(browserId, window);
}

#include "moc_KxWebViewContainer.cpp"
