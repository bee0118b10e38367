#pragma once

#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserWidgetPrivate.h"
#include "web/engine/PageDragging.h"
#include "web/engine/SignInCookies.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"
#include "web/engine/host/IJSApiCefService.h"

#include <QIcon>
#include <QStackedLayout>
#include <QTimer>

class KCefBrowserExceptionView;

struct KxJsapiBrowserWidget::Private
{
    Private(KxJsapiBrowserWidget& widget, KxJsapiBrowserWidgetPrivate* client)
        : client(client)
        , host(new QWidget(&widget))
        , dragging(&widget)
        , signInCookies(
              "vek_sid", SignInCookies::TrustedServices,
              {[&](const QString& url, const QNetworkCookie& cookie) { widget.setCookie(url, cookie); },
               [&](const QString& url, const QString& name) { widget.deleteCookie(url, name); },
               [&](const QString& script) { widget.invokeMainFrameJS(script); }})
    {}

    WindowWinHandler& window() { return client->window(); }
    bool isErrorPageShown() const { return !errorUrl.isEmpty() && currentUrl == errorUrl; }
    // Behind the error page: the user may have followed a link to it.
    QString wantedUrl() const { return failedUrl.isEmpty() ? url : failedUrl; }
    // In the page that is there.
    void run(const QString& code)
    {
        if (IJSApiCefFrame* const frame = client->mainFrame())
            frame->ExecuteJavaScript(code, frame->GetURL(), 0);
    }

    const kbase::xo_comptr<KxJsapiBrowserWidgetPrivate> client;
    QWidget* const host; // the browser's place
    QStackedLayout* pages = nullptr;
    QPointer<QWidget> waiting;
    KCefBrowserExceptionView* exception = nullptr;

    QString url, loadingUrl, errorUrl, cachePath, cookiePath, lang;
    int retryLoad = 0;
    int loadingTimeout = 0;
    bool cachePathWithNonAppName = false;
    JsBrowserFocusPolicy focusPolicy = JsBrowserFocus_Take;

    JSApiBrowserSettings settings;
    QString pluginName;
    kbase::xo_comptr<IJSApiCefRequestContext> context;
    kbase::xo_comptr<IJSApiBrowsersGroup> group;

    QString currentUrl; // where the widget has sent the page last; empty once the user has gone elsewhere
    QString failedUrl;
    QTimer loadingTimer;
    bool isCreationStarted = false;
    bool isMadeAhead = false; // and not used yet
    bool isFirstLoadDone = false;
    bool isLoadSucceeded = false;
    bool isErrorPageComing = false;
    bool isWaitingPending = true;
    bool isXScrollBarDisabled = false;
    bool isYScrollBarDisabled = false;

    QPointer<QObject> jsObject;
    QStringList delayedScripts;
    QStringList customCode;
    QList<QIcon> favicons;
    PageDragging dragging;
    SignInCookies signInCookies;
};
