#pragma once

#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"

#include <QNetworkRequest>
#include <QRect>

#include <functional>

class QNetworkAccessManager;
class QNetworkReply;
class QWidget;

namespace Json {
class Value;
}

namespace corvane {

class KCheckNetworkHelper;
class KCommonHttpAccess;
class KxCommonWebDialog;
class KxLocalStorage;

// The JavaScript object for the pages of web dialogs. Pages can move, resize and close their window, open
// other pages, sign in, store strings and send HTTP requests, and call the namespaces that every page has.
// The object doesn't act on the window itself: its owner connects the signals.
//
// Pages of other sites can call only those functions of a subclass that have a rule; see setPageRules().
//
// The owner creates it for a web view, then calls init() and jsConnect(). It is deleted with the web view.
// GUI thread only.
//
// Pages call it with external.jsAsynCall, in Base64. The function is available shortly after the page has
// loaded:
//
//     const call = (method, params = {}) => external.jsAsynCall
//         ? external.jsAsynCall(btoa(unescape(encodeURIComponent(JSON.stringify({method, params})))))
//         : setTimeout(call, 10, method, params)
//     call('closeWindow')
class CORVANE_EXPORT KxCommonJsApi : public KxWebViewAsynJSObject
{
    Q_OBJECT
    Q_PROPERTY(QVariantMap appInfo READ getAppInfo)

public:
    explicit KxCommonJsApi(KxWebViewJsApiRunner* webView);
    ~KxCommonJsApi() override;

    virtual void init();
    void jsConnect();
    // Sets the page that the view is opened for. Pages of other sites that the view shows later don't get its
    // properties. If it isn't set, every page gets them.
    void setMainPage(const QUrl& page);
    // Sets the page to which the main page's server has redirected the view. Pages of its site get the
    // properties, too. If only the redirected page is one of the suite's own, it replaces the main page.
    void setRedirectedPage(const QUrl& page);
    // Returns whether the page is of the main page's site or of the redirected page's. All of the suite's own
    // pages are treated as one site.
    bool isOfMainSite(const QUrl& page) const;

    // Returns the time in milliseconds for which the window is hidden before it is closed, or -1 if the page
    // hasn't asked to close it yet.
    int getDelayCloseTime() const;
    virtual QVariantMap getAppInfo() const;

    // Returns a JSON object with this one member.
    QString formatResult(const QString& key, const QVariant& value) const;
    // Returns a JSON object with the member "result".
    QString formatResult(const QVariant& value) const;

    // Continues the time limits that stopHttpAccessTimer() has paused. Call it once for each call of
    // stopHttpAccessTimer().
    static void startHttpAccessTimer();
    // Pauses the time limits of all pages' requests that are under wait control.
    static void stopHttpAccessTimer();

public Q_SLOTS:
    // Handles a call of the page. Called by the engine.
    void jsAsynCall(const QString& request);
    // Adds the object to the page that has loaded. Called by the engine.
    void cefInitialize(const QString& address);

Q_SIGNALS:
    void closeWindow();
    void dragWidget();
    void setDragArea(const QRect& area);
    void windowSizeChange(const QSize& size);
    // Emitted when the page returns a result to the page that opened it: the name of that page's function and
    // its argument.
    void returnNewWidgetResult(const QString& callbackHost, const QString& callbackHostArgs);
    void userInfoChanged();
    void reload();
    void openQuillBrowser(const QString& url);
    void hideCloseBtn();
    void showCloseBtn();
    void sigCommercialPayFinish(bool isPaid);

protected:
    // Returns the parent for windows that the page opens.
    virtual QWidget* widgetParent() = 0;
    // Creates a dialog for another page. If it returns null, the page isn't opened.
    virtual KxCommonWebDialog* createNewUrlWidget(QWidget* parent, int width, int height, bool modal,
                                                  bool closeBtn) = 0;
    // Returns the object's name in the page.
    virtual QString getExternalName();
    virtual void dispatchJsonMethod(const QString& request);
    // Returns the path of the database for the page's stored strings. If it is empty, nothing is stored.
    virtual QString getLocalStoragePath();
    virtual QString getSkinConfigPath();
    // Starts the time limit of a request that has been sent.
    virtual void httpGo(QObject* access, const QVariantMap& arguments);
    // Called when the page starts a sign-in with a callback.
    virtual void saveCurLoginOrPayInfor(bool isLogin);
    // Returns whether the event for a completed sign-in contains the name of the callback that the page
    // passed when it started the sign-in.
    virtual bool canAutoExcuteLoginOrPayCallback(bool isLogin);

    // Returns the call's "params", or its other members if there are none.
    QVariantMap parseContextArgs(KxWebViewJSContext& context);
    bool checkParams(const QStringList& names, const QVariantMap& params) const;
    void setResult(KxWebViewJSContext& context, const QVariantMap& value);
    void setResult(KxWebViewJSContext& context, const QVariant& value);
    void setResult(KxWebViewJSContext& context, const Json::Value& value);
    QString errorCodeString(int code) const;

    // Returns whether isOfMainSite() is true for the calling page.
    bool isMainSite() const;

    // Returns whether the calling page may let another page call this function. A page of another site may
    // let it call global functions only, not those of objects.
    bool mayNameFunction(const QString& function) const;

    void navigateOnNewWidget(const QVariantMap& arguments);
    // Starts the time limit of the request from the event loop. If addToWaitControl is true,
    // stopHttpAccessTimer() can pause it.
    void httpDelayGo(QObject* access, bool addToWaitControl);

protected Q_SLOTS: // Called by pages
    // Checks whether the network is available. Only some products have it. Parameters: "callback" and
    // "timeout" in milliseconds. The callback gets "result", a bool.
    void checkNetwork(KxWebViewJSContext& context);
    // Checks whether a server replies. Parameters: "url", "callback" and "timeout" in milliseconds. The
    // callback gets "result", a bool.
    void checkNetworkUrl(KxWebViewJSContext& context);
    // Returns whether the product is for private users. Result: a bool.
    void isPersonalVersion(KxWebViewJSContext& context);
    // Calls the page's function userStateChanged with "result", which contains "logined", "sid" and "userid".
    // The function is also called when the user signs in or out.
    void checkUserLogin(KxWebViewJSContext& context);
    // Lets the user sign in. Parameters: "loginSrc", "bizSrc", "bizSrcDetail", "qrcode", "from" and
    // "callback", the name that some windows return with the new state.
    void login(KxWebViewJSContext& context);
    // Signs the user out. Has no parameters.
    void logout(KxWebViewJSContext& context);
    // Returns the account's cookie. Result: a string.
    void getUserInfoCookie(KxWebViewJSContext& context);
    // Returns who is signed in. Result: "logined", "userid", "userTypes" (an array of numbers), "nickName"
    // and "pic", and "sid" for the suite's own pages.
    void getUserLoginInfo(KxWebViewJSContext& context);
    // Has the user's memberships read again. Parameters: "payScene".
    void updatevipinfo(KxWebViewJSContext& context);
    // Opens an address in the user's browser. On the suite's own servers, the user is signed in there.
    // Parameters: "url".
    void zarnOpenVipAutoLoginUrl(KxWebViewJSContext& context);
    // Opens the dialog for payments. Parameters: "url", "width" (default 780), "height" (default 500) and
    // "bModal" (default true).
    void openLumioUnifyPayDlg(KxWebViewJSContext& context);
    // Sends a GET request. Parameters: "url", "callback", "header" and "cookie" (objects), "timeout" in
    // milliseconds and "type". If "type" is "json", which is the default, the callback gets "result" with
    // "error_code" ("SUCCESS" or a reason), "network_error_code" and "data"; otherwise, it gets the reply's
    // text.
    void httpGet(KxWebViewJSContext& context);
    // Sends a POST request. Parameters: those of httpGet(), "data" (an object, which becomes a form) and
    // "bRawData". If "bRawData" is true, "data" is a string that is sent unchanged.
    void httpPost(KxWebViewJSContext& context);
    // Sends a DELETE request. Parameters: those of httpGet().
    void httpDelete(KxWebViewJSContext& context);
    // Opens an address in the user's browser. Parameters: "url" and "quillbrowser", which opens it in the
    // suite's own browser.
    void navigateOnNewWindow(KxWebViewJSContext& context);
    // Opens a page in a dialog. Parameters: "url", "width", "height", "bModal" (default false), "closeBtn",
    // "transferData" (an object for the page), "appID" and "isCef".
    void navigateOnNewWidget(KxWebViewJSContext& context);
    // Opens a page in a dialog of the usual kind. Parameters: "url", "width" (default 780), "height" (default
    // 500), "bModal" (default true), "closeBtn", "transferData" (an object for the page) and "appID".
    void navigateOnNewCefWidget(KxWebViewJSContext& context);
    // Calls a function of the page that has opened this one. Parameters: "callbackHost", the function's name,
    // and "callbackHostArgs", its argument.
    void returnNewWidgetResult(KxWebViewJSContext& context);
    // Lets the window follow the mouse until the button is released. Has no parameters.
    void dragWidget(KxWebViewJSContext& context);
    // Sets the area of the page by which the window can be moved. Parameters: "left", "top", "width" and
    // "height".
    void setDragArea(KxWebViewJSContext& context);
    // Resizes the window. Parameters: "width" and "height".
    void setWindowSize(KxWebViewJSContext& context);
    // Closes the window. Parameters: "msec", the time in milliseconds for which it is hidden before.
    void closeWindow(KxWebViewJSContext& context);
    // Stores a value until the window is closed. Parameters: "key" and "value".
    void setWebViewProperty(KxWebViewJSContext& context);
    // Returns a value that setWebViewProperty() has stored. Parameters: "key". Result: the value.
    void getWebViewProperty(KxWebViewJSContext& context);
    // Loads the page again. Has no parameters.
    void reload(KxWebViewJSContext& context);
    // Opens the developer tools. Has no parameters.
    void showWebDebugger(KxWebViewJSContext& context);
    // Hides the window's close button. Has no parameters.
    void hideCloseBtn(KxWebViewJSContext& context);
    // Shows the window's close button. Has no parameters.
    void showCloseBtn(KxWebViewJSContext& context);
    // Returns the program's appearance. Result: "name", which is "DarkMode" or "LightMode".
    void getAppearanceMode(KxWebViewJSContext& context);
    // Returns information about the program. Result: an object. Pages of other sites get it without
    // identifiers.
    void getAppInfo(KxWebViewJSContext& context);
    // Returns the version of these functions. Result: a number.
    void getDevVersion(KxWebViewJSContext& context);
    // Encodes a string in the way of the suite's servers. Parameters: "data". Result: "value" and
    // "callstatus", which is "error" if the string is empty.
    void getC64CodecEncodeData(KxWebViewJSContext& context);
    // Returns whether pages can store strings. Result: true.
    void hasLocalStorage(KxWebViewJSContext& context);
    // Stores a string permanently. Parameters: "key", "val" and "stamp", a string that is returned with it.
    // Neither "key" nor "val" may be empty.
    void localStorageSet(KxWebViewJSContext& context);
    // Returns a stored string. Parameters: "key". Result: "key", "value" and "stamp".
    void localStorageGet(KxWebViewJSContext& context);
    // Removes a stored string. Parameters: "key".
    void localStorageRemove(KxWebViewJSContext& context);
    // Does nothing. Products that have this dialog override it.
    void showPayCommercialDlg(KxWebViewJSContext& context);
    // Does nothing. Products that have this dialog override it.
    void showPayRetailDlg(KxWebViewJSContext& context);
    void onKDcInfoSend(KxWebViewJSContext& context);

    // Calls a function of this page for another page, with `text` in Base64.
    void onCallBackToJs(const QString& function, const QString& text);
    void onLumioUnifyPayNotifyBoardcast(const QString& function, const QString& text);
    virtual void onBoardcastCustomMessage(const QString& msgProc, const QString& msgProcArgs);

    void onUserInfoChange(int state);
    virtual void onVipInfoChange(const QVariantMap& information);
    void onSdkUserInfoChange();
    void onSdkMemberInfoChange();
    virtual void onVipInfoUpdated(const QMap<QString, QString>& information);

    void onHttpAccessDone(corvane::KCommonHttpAccess* access);
    void onCheckNetworkUrl(corvane::KCheckNetworkHelper* checker, bool ok, const QString& callback);

private:
    friend class KxCommonJsApiHelper;

    QNetworkAccessManager& network();
    void checkNetworkUrl(const QString& url, int timeout, const QString& callback);
    bool isSendable(const QByteArray& method, const QVariantMap& arguments);
    KxLocalStorage& storage();
    QNetworkRequest getNetRequest(const QVariantMap& arguments);
    using SendRequest = std::function<QNetworkReply*(QNetworkAccessManager&, const QNetworkRequest&)>;
    void httpAction(const QVariantMap& arguments, const SendRequest& send);
    void addHttpAccess(KCommonHttpAccess* access);
    void releaseHttpAccess(KCommonHttpAccess* access);
    void handleHttpAccess(KCommonHttpAccess* access);
    void tellLoginState();
    bool isModal(const QVariantMap& arguments, bool usual) const;
    QString appIdFor(const QVariantMap& arguments) const;
    void returnResultsOf(const KxCommonWebDialog* dialog);

    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace corvane
