#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

class ChosenPaths;
class KxJSApiEventHandler;
class KxJSApiGlobalEventHandler;
class KxJSApiWebNotifyHandler;
class QUrl;

// What a page talks to. Each request is a JSON object with "method", "params" and "callback": on a later turn
// of the event loop the handler of the method's namespace gets it, and the page's function of that name the
// answer. Methods without a namespace are this object's own. It belongs to whoever owns the web view. GUI
// thread.
class CORVANE_EXPORT KxWebViewAsynJSObject : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    struct BrowserInfo
    {
        QString type;
        bool canCallAPI = true;
    };

    KxWebViewAsynJSObject(QObject* parent, KxWebViewJsApiRunner* webView);
    ~KxWebViewAsynJSObject() override;

    void initHandlers() override;

    // How native code tells the page of events, and hears what it says of itself.
    KxJSApiEventHandler* eventHandler();
    KxJSApiGlobalEventHandler* globalEventHandler();
    KxJSApiWebNotifyHandler* webNotifyHandler();

    // Null once it is gone.
    KxWebViewJsApiRunner* webViewContainer() const;
    virtual void setWebViewContainer(KxWebViewJsApiRunner* webView);

    // Finds the handler of a method and, with invoke, calls it if the page may: pages of other sites need a
    // rule that lets them (PageConditions.h), or are refused before the handler hears of the call. Returns
    // whether there is such a method.
    virtual bool handleMethod(const QString& method, KxWebViewJSContext& context, bool invoke);
    // Calls a slot of the handler, or of this object, and sends the answer if there is one already. The slot
    // may close the page and so delete this object.
    virtual void doCallFunction(const QString& method, KxWebViewJSContext& context,
                                KxWebViewJSApiHandler* handler);
    // Sends a context's answer, unless another site's page has taken the place of the one that asked.
    void publishResult(const KxWebViewJSContext& context);
    // The page whose call is answered now, else the one that is shown.
    QUrl callingPage() const;
    // Returns callingPage(), or an empty address if that is one of the suite's own pages.
    QUrl callingStranger() const;
    // The same for answers that aren't a context's: calls a function of the page that asked.
    void answerPage(const QUrl& page, const QString& callback, const QString& result, bool base64 = true);

    // False, with the refusal as the answer, when the page that calls isn't trusted that far.
    bool requireSecurityLevel(KxWebViewJSContext& context, KxWebViewSecurityLevel level);
    // That of the page as it is now, and of the one whose call is answered, unless the owner has set another.
    KxWebViewSecurityLevel getSecurityLevel() const;
    void setSecurityLevel(KxWebViewSecurityLevel level);
    // Returns the paths that the user has chosen for pages.
    ChosenPaths& chosenPaths() const;

    void setBrowserInfo(const BrowserInfo& info);
    // Answers nothing until the owner has told.
    void getBrowserInfo(KxWebViewJSContext& context);

Q_SIGNALS:
    // The page wants its host to take the loading picture away.
    void hideWebLoadingWidget();
    void sig_mouseevent(const QString& type);

public Q_SLOTS:
    virtual void fromJSAsynCall(const QString& request);
    // The answer comes in Base64, too.
    virtual void fromJSAsynCallBase64(const QString& request);
    void jsAsynCall(const QString& request);
    // Calls a function of the page with a text.
    virtual void callbackToJS(const QString& callback, const QString& result, bool base64 = true);

public Q_SLOTS: // Called by pages
    void checkFeatureSupport(KxWebViewJSContext& context);
    void getOnlineFileIconData(KxWebViewJSContext& context);
    void isOnlineFileConfigType(KxWebViewJSContext& context);
    void getProductInformation(KxWebViewJSContext& context);
    void getOemSupported(KxWebViewJSContext& context);
    void getOemString(KxWebViewJSContext& context);
    void onMouseEvent(KxWebViewJSContext& context);

protected Q_SLOTS:
    virtual void queueJSAsynCall(const QString& request, bool isResultBase64 = true);

protected:
    void callbackToJSRaw(const QString& callback, const QString& result, bool base64);

private:
    QUrl loadedPage() const;
    void queueRequest(const QString& request, bool isResultBase64);
    void answerError(KxWebViewJSContext& context, const char* message);
    bool isOwnCall(const KxWebViewJSContext& context) const;
    bool mayCall(const QString& function, KxWebViewJSContext& context);

    struct Private;
    const std::unique_ptr<Private> d;
};
