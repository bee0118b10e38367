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
        , dragging(host)
        , signInCookies(
              "vek_sid", SignInCookies::TrustedServices,
              {[&](const QString& url, const QNetworkCookie& cookie) { widget.setCookie(url, cookie); },
               [&](const QString& url, const QString& name) { widget.deleteCookie(url, name); },
               [&](const QString& script) { widget.invokeMainFrameJS(script); }})
    {}

    bool isErrorPage(const QString& address) const
    {
        const QUrl error(errorUrl);
        // The error page can be a place on the page that it replaces.
        return !error.isEmpty() &&
               QUrl(address).matches(error, error.hasFragment() ? QUrl::None : QUrl::RemoveFragment);
    }
    // Returns whether the error page is shown or loading.
    bool isErrorPageShown() const
    {
        IJSApiCefFrame* const frame = client->mainFrame();
        return isErrorPageComing || (frame && isErrorPage(frame->GetURL()));
    }
    // Returns the page that the error page replaces. The user may have followed a link to it.
    QString wantedUrl() const { return lastUrl.isEmpty() ? url : lastUrl; }

    const kbase::xo_comptr<KxJsapiBrowserWidgetPrivate> client;
    QWidget* const host; // contains the browser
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
    kbase::xo_comptr<IJSApiBrowsersGroup> group;

    QString lastUrl; // the last one that was loaded, except the error page
    QTimer loadingTimer;
    bool isMadeAhead = false; // browser was created in advance and isn't used yet
    bool isLoadSucceeded = false;
    bool isErrorPageLast = false; // whether the frame was last given the error page to load
    bool isErrorPageComing = false;
    bool isWaitingPending = true;

    QPointer<QObject> jsObject;
    QStringList customCode;
    QList<QIcon> favicons;
    PageDragging dragging;
    SignInCookies signInCookies;
};
