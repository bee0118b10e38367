#pragma once

#include "web/engine/KxAbstractWebViewContainer.h"

#include <memory>

class IJSApiCefRequest;

// The engine's part of a web view that uses the web-view library. Adds headers to requests, replaces a page
// that fails with the error page, and passes copies of a page to new containers. If the library isn't
// available, it does nothing.
class CORVANE_EXPORT KxCefWebViewContainer : public KxAbstractWebViewContainer
{
    Q_OBJECT

public:
    KxCefWebViewContainer(QWidget* parent, KxWebViewCefJsApiFlag jsApi);
    ~KxCefWebViewContainer() override;

    // Returns whether a frame with this name is a copy of a page.
    static bool isCloneName(const QString& frameName);
    // Returns the copy that waits for the frame with this name, or null if there is none.
    static KxCefWebViewContainer* findClonedContainer(const QString& name);

    KxWebViewImplementationType getImplementationType() override { return KxWebView_Cef; }
    KxWebViewCefCoreType getCefCoreType() override { return KxWebViewCore_Cef; }
    void OnCustomHeader(const QUrl& url, QMap<QString, QString>& headers) override;

    void initialWebView(const QUrl& url, KxWebViewLinkClickPolicy links, KxWebViewCustomHeaderPolicy headers,
                        const QNetworkProxy& proxy, const QString& cachePath,
                        const QString& secondPath) override;
    void initialWebView(const QString& url, KxWebViewLinkClickPolicy links,
                        KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                        const QString& cachePath, const QString& secondPath) override;
    void initialWebView(const QString& url, KxWebViewLinkClickPolicy links,
                        KxWebViewCustomHeaderPolicy headers, bool flag) override;
    KxAbstractWebViewContainer* clone(QWidget* parent, const QUrl& url, KxWebViewLinkClickPolicy links,
                                      KxWebViewCustomHeaderPolicy headers, KxWebViewFocusPolicy focus,
                                      KxWebViewCefJsApiFlag jsApi) override;

    QWidget* getWebView() override;
    IKxWebView* getWebInterface() const override;
    void setWebViewParent(QWidget* parent) override;
    void setWebWidgetSize(const QSize& size) override;
    void resizeBrowser(const QSize& size) override;

    void setErrorPage(const QString& url) override;
    void setJavaScriptObject(const QString& name, QObject* object) override;
    void setCookieAfterDelete(const QString& url, const QNetworkCookie& cookie) override;
    void setProxy(const QNetworkProxy& proxy) override;
    void setUserAgent(const QString& userAgent) override;
    QString getUserAgent() override;

    void setAppID(const QString& appId) override;
    QString getAppID() override;
    void setBrowserGroupName(const QString& name) override;
    QString getBrowserGroupName() override;
    bool setBrowserTraceId(const QMap<QString, QString>& ids) override;
    QVariantMap getBrowserTraceId() override;

private:
    void applyPolicies(KxWebViewLinkClickPolicy links, KxWebViewCustomHeaderPolicy headers);
    void relaySignals();
    void followProxy();
    void updateProxySetting();
    void onBeforeResourceLoad(IJSApiCefRequest* request);
    void onLoadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);

    struct Private;
    const std::unique_ptr<Private> d;
};
