#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

#include <QRect>
#include <QWidget>

class KxWebViewProfile;

// The operations on a page for the objects that answer its calls. Implemented by the web view container; the
// objects refer to it with a guarded pointer.
class CORVANE_EXPORT KxWebViewJsApiRunner : public QObject
{
    Q_OBJECT

public:
    explicit KxWebViewJsApiRunner(QWidget* parent = nullptr);
    ~KxWebViewJsApiRunner() override;

    virtual void executeJavaScript(const QString& script) = 0;
    // Runs the statements only if a page of the current site is still shown when the engine runs them, which
    // is a little later. Use it for data that other sites must not get. If `age` isn't 0, the page must
    // also be at least that old, in milliseconds, so that no page gets the result of an earlier page's call.
    void executeJavaScriptOnSite(const QString& statements, qint64 age = 0);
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
    // Returns the page's URL as its scripts see it, or an empty URL if there is no page. It differs from
    // getMainFrameLoadedUrl() if this program serves the page in place of a server.
    virtual QUrl getMainFrameScriptUrl() { return {}; }
};
