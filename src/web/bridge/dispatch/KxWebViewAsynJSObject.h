#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <functional>
#include <vector>

class ChosenPaths;
class KxJSApiEventHandler;
class KxJSApiGlobalEventHandler;
class KxJSApiWebNotifyHandler;
class QElapsedTimer;
class QUrl;

namespace corvane {
struct PageRule;
}

// The object that a page calls. Each request is a JSON object with "method", "params" and "callback". On a
// later turn of the event loop, the handler of the method's namespace gets the request, and the page's
// callback gets the result. Methods without a namespace are this object's own. Owned by the owner of the
// web view. GUI thread only.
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

    // Returns the handler that sends events to the page.
    KxJSApiEventHandler* eventHandler();
    // Returns the handler that exchanges events between the pages of this process.
    KxJSApiGlobalEventHandler* globalEventHandler();
    // Returns the handler that notifies the host of the page's state.
    KxJSApiWebNotifyHandler* webNotifyHandler();

    // Returns the page's web view, or null if it has been deleted.
    KxWebViewJsApiRunner* webViewContainer() const;
    virtual void setWebViewContainer(KxWebViewJsApiRunner* webView);

    // Finds the handler of a method. If `invoke` is true, also calls the method if the page is allowed to.
    // Pages of other sites need a rule, see PageConditions.h. Returns whether the method exists.
    virtual bool handleMethod(const QString& method, KxWebViewJSContext& context, bool invoke);
    // Calls a slot of the handler, or of this object if `handler` is null, and sends the result if the slot
    // has set one. The slot can close the page and so delete this object.
    virtual void doCallFunction(const QString& method, KxWebViewJSContext& context,
                                KxWebViewJSApiHandler* handler);
    // Sends the context's result to the page, unless the view now shows another site.
    void publishResult(const KxWebViewJSContext& context);
    // Repeats a page's call that couldn't be answered before. Does nothing if the view now shows another
    // site. `context` must not contain a result yet.
    void repeatCall(const KxWebViewJSContext& context);
    // Returns the page whose call is being handled. Without a call, returns the page in the view.
    QUrl callingPage() const;
    // Returns callingPage(), or an empty address if that is one of the suite's own pages.
    QUrl callingStranger() const;
    // Returns the name under which cookies, strings and properties are stored for the calling page. Pages of
    // a site share them, and so do the local files in a folder. For the suite's own pages, returns an empty
    // string.
    QString callingSite() const;
    // Calls a function of the page that made a call, unless the view now shows another site. Use it for
    // results that aren't in a context.
    void answerPage(const QUrl& page, const QString& callback, const QString& result, bool base64 = true);
    // Calls `answer`, which returns the result of an earlier call with answerPage() or callbackToJS(). A page
    // that is newer than the call doesn't get the result, even if it has a function of the same name. If
    // `sinceCall` is invalid, any page gets it.
    void answerCaller(const QElapsedTimer& sinceCall, const std::function<void()>& answer);

    // Returns whether the calling page is trusted enough. If it isn't, writes the refusal into the
    // context's result.
    bool requireSecurityLevel(KxWebViewJSContext& context, KxWebViewSecurityLevel level);
    // Returns the level of the less trusted of two pages: the one in the view and the one whose call is
    // being handled. If the owner has set a level, returns that level.
    KxWebViewSecurityLevel getSecurityLevel() const;
    void setSecurityLevel(KxWebViewSecurityLevel level);
    // Sets the rules for functions that a subclass adds without a namespace. Pages of other sites can only
    // call those that have a rule.
    void setPageRules(std::vector<corvane::PageRule> rules);
    // Returns the paths that the user has chosen for pages.
    ChosenPaths& chosenPaths() const;

    void setBrowserInfo(const BrowserInfo& info);
    // Returns the browser information to the page. Before setBrowserInfo() is called, returns nothing.
    void getBrowserInfo(KxWebViewJSContext& context);

Q_SIGNALS:
    // Emitted when the page asks its host to hide the loading image.
    void hideWebLoadingWidget();
    void sig_mouseevent(const QString& type);

public Q_SLOTS:
    virtual void fromJSAsynCall(const QString& request);
    // Handles a request in Base64. Its result is also in Base64.
    virtual void fromJSAsynCallBase64(const QString& request);
    void jsAsynCall(const QString& request);
    // Calls a function of the page with a string.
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
    void handleFor(const QUrl& page, const std::function<void()>& handle);
    void refuseUnread(const QString& request, bool isResultBase64);
    void answerError(KxWebViewJSContext& context, const char* message);
    bool isOwnCall(const KxWebViewJSContext& context) const;
    bool mayCall(const QString& function, KxWebViewJSContext& context);
    bool keepCall(const KxWebViewJSContext& context, const QObject& question);

    struct Private;
    const std::unique_ptr<Private> d;
};
