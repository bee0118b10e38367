#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

#include <QRect>
#include <QWidget>

class KxWebViewProfile;

// What the objects that answer a page's calls can do with that page. The web view container implements it;
// they hold a guarded pointer and never own it.
class CORVANE_EXPORT KxWebViewJsApiRunner : public QObject
{
    Q_OBJECT

public:
    explicit KxWebViewJsApiRunner(QWidget* parent = nullptr);
    ~KxWebViewJsApiRunner() override;

    virtual void executeJavaScript(const QString& script) = 0;
    // Runs statements only if a page of the site that is shown now is still there then. Use it for what isn't
    // another site's business: the engine runs scripts a little later, also when the page leaves meanwhile.
    void executeJavaScriptOnSite(const QString& statements);
    virtual KxWebViewImplementationType getImplementationType() = 0;
    virtual void addCustomScheme(const KxWebViewScheme& scheme) = 0;
    virtual void setAppID(const QString& appId) = 0;
    virtual QString getAppID() = 0;
    virtual QWidget* getWebView() = 0;
    virtual void addDragArea(const QRect& area) = 0;
    virtual void clearDragArea() = 0;
    virtual KxWebViewProfile* getProfile() const = 0;
    virtual void fullScreen(bool on) = 0;
    virtual void refresh() = 0;
    virtual void setJavaScriptObject(QObject* object) = 0;
    virtual void setJavaScriptObject(const QString& name, QObject* object) = 0;
    virtual void showWebDebugger() = 0;
    virtual void focusInWebView(bool hasFocus) = 0;
    virtual QVariantMap getBrowserTraceInfo() = 0;
    virtual void setBrowserTraceInfo(const QString& key, const QVariant& value) = 0;
    virtual QVariantMap getBrowserTraceId() = 0;
    virtual bool setBrowserTraceId(const QMap<QString, QString>& ids) = 0;
    virtual QUrl getMainFrameLoadedUrl() = 0;
    virtual bool isReliableProtocol(const QString& scheme) = 0;
    virtual bool addJsInjectInfo(const QString& name, const QString& script, const QString& url,
                                 bool isMainFrameOnly, const QStringList& allowed,
                                 const QStringList& refused) = 0;
    // Returns the page's address as its scripts see it, which isn't getMainFrameLoadedUrl() where this
    // program answers in place of a server. Empty if there is no page.
    virtual QUrl getMainFrameScriptUrl() { return {}; }
};
