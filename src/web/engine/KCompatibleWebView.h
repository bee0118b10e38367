#pragma once

#include "web/engine/KxAbstractWebViewContainer.h"

#include <QPointer>

class KCefView;

// The engine's part of a KxWebViewContainer that shows its page in a KCefView. The view belongs to the parent
// widget.
class CORVANE_EXPORT KCompatibleWebView : public KxAbstractWebViewContainer
{
    Q_OBJECT

public:
    explicit KCompatibleWebView(QWidget* parent);

    KxWebViewImplementationType getImplementationType() override { return KxWebView_Compatible; }
    KxWebViewCefCoreType getCefCoreType() override { return KxWebViewCore_Cef; }

    using KxAbstractWebViewContainer::initialWebView;
    void initialWebView(const QString& url, KxWebViewLinkClickPolicy, KxWebViewCustomHeaderPolicy,
                        const QNetworkProxy&, const QString& cachePath, const QString& secondPath) override;
    QWidget* getWebView() override;
    using KxAbstractWebViewContainer::loadURL;
    void loadURL(const QUrl& url) override;
    void loadURLWithoutHistory(const QString& url) override;
    bool isBrowserCreated() override;
    QUrl getMainFrameNavigateUrl() override;
    QUrl getMainFrameScriptUrl() override;
    QString title() override;
    QList<QIcon> favicons() override;
    void executeJavaScript(const QString& script) override;

    void setAccessControlAllowAllOrigin(bool allow) override;
    void setVekExtensionInfo(const QString& name, const QString& information) override;
    void setCookie(const QString& url, const QNetworkCookie& cookie,
                   std::function<void(bool)> finished) override;
    void setAutoAttachAuthCookies(bool on) override;
    void setCacheName(const QString& name) override;
    void setBrowserGroupName(const QString& name) override;
    void setCreateByTempWind(bool on) override;

    void setWebWidgetSize(const QSize& size) override;
    void resizeBrowser(const QSize& size) override;
    bool setWindowBackgroundColor(int red, int green, int blue) override;
    void disableScrollBar(bool disable) override;
    void disableXScrollBar(bool disable) override;
    void disableYScrollBar(bool disable) override;
    void interceptLinkClickedOnMainFrame(bool intercept) override;
    void setFocusPolicy(KxWebViewFocusPolicy policy) override;
    void focusInWebView(bool hasFocus) override;

    void enableMediaPermissions(bool on) override;
    void enableAllMediaPermissions(bool on) override;
    bool setMediaPermissions(int id, bool allow, uint permissions) override;

    void setEnableDrag(bool on) override;
    void addDragArea(const QRect& area) override;
    void addBlackDragArea(const QRect& area) override;
    void clearDragArea() override;
    void clearBlackDragArea() override;

    QVariantMap getBrowserTraceInfo() override;
    void setBrowserTraceInfo(const QString& key, const QVariant& value) override;

private:
    // The parent widget may delete it before this object.
    QPointer<KCefView> m_view;
};
