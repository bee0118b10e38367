#pragma once

#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"

#include <QNetworkRequest>
#include <QRect>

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

// What the pages of web dialogs talk to: besides the namespaces of every page they can move, size and close
// their window, open other pages, sign in, keep texts and have requests sent. It acts on no window itself:
// its owner connects the signals that he serves. He makes it for a web view, with which it goes, then calls
// init() and jsConnect(). GUI thread.
//
// Its pages call it by external.jsAsynCall, with Base64, which is available shortly after the page has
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

    // How long the page wants its window to stay, hidden, before it closes: -1 until it has asked to close.
    int getDelayCloseTime() const;
    virtual QVariantMap getAppInfo() const;

    // The text of an object with one member.
    QString formatResult(const QString& key, const QVariant& value) const;
    QString formatResult(const QVariant& value) const;

    // For all objects: the time of requests that wait under control stands still until it was started as
    // often as it was stopped.
    static void startHttpAccessTimer();
    static void stopHttpAccessTimer();

public Q_SLOTS:
    // What the engine calls: for a request of the page, and when there is a page.
    void jsAsynCall(const QString& request);
    void cefInitialize(const QString& address);

Q_SIGNALS:
    void closeWindow();
    void dragWidget();
    void setDragArea(const QRect& area);
    void windowSizeChange(const QSize& size);
    // The page hands a result to the one that opened it.
    void returnNewWidgetResult(const QString& callbackHost, const QString& callbackHostArgs);
    void userInfoChanged();
    void reload();
    void openQuillBrowser(const QString& url);
    void hideCloseBtn();
    void showCloseBtn();
    void sigCommercialPayFinish(bool isPaid);

protected:
    // The parent of the windows that the page opens.
    virtual QWidget* widgetParent() = 0;
    // A dialog for another page; null opens none.
    virtual KxCommonWebDialog* createNewUrlWidget(QWidget* parent, int width, int height, bool modal,
                                                  bool closeBtn) = 0;
    // What the page knows this object by.
    virtual QString getExternalName();
    virtual void dispatchJsonMethod(const QString& request);
    // The database of what the page keeps; empty keeps nothing.
    virtual QString getLocalStoragePath();
    virtual QString getSkinConfigPath();
    // Starts the time of a request that has been sent.
    virtual void httpGo(QObject* access, const QVariantMap& arguments);
    // A login with a callback begins.
    virtual void saveCurLoginOrPayInfor(bool isLogin);
    // Whether the page gets the callback of its login back with the news that somebody has signed in.
    virtual bool canAutoExcuteLoginOrPayCallback(bool isLogin);

    // A call's "params", or else its other members.
    QVariantMap parseContextArgs(KxWebViewJSContext& context);
    bool checkParams(const QStringList& names, const QVariantMap& params) const;
    void setResult(KxWebViewJSContext& context, const QVariantMap& value);
    void setResult(KxWebViewJSContext& context, const QVariant& value);
    void setResult(KxWebViewJSContext& context, const Json::Value& value);
    QString errorCodeString(int code) const;

    // Returns whether the page that calls is of the main page's site.
    bool isMainSite() const;

    // Whether the page that calls may have another page call this function: pages of others may only name one
    // that the other page has made for it.
    bool mayNameFunction(const QString& function) const;

    void navigateOnNewWidget(const QVariantMap& arguments);
    // The time starts on the next turn of the event loop.
    void httpDelayGo(QObject* access, bool addToWaitControl);

protected Q_SLOTS: // Called by pages
    void checkNetwork(KxWebViewJSContext& context);
    void checkNetworkUrl(KxWebViewJSContext& context);
    void isPersonalVersion(KxWebViewJSContext& context);
    void checkUserLogin(KxWebViewJSContext& context);
    void login(KxWebViewJSContext& context);
    void logout(KxWebViewJSContext& context);
    void getUserInfoCookie(KxWebViewJSContext& context);
    void getUserLoginInfo(KxWebViewJSContext& context);
    void updatevipinfo(KxWebViewJSContext& context);
    void zarnOpenVipAutoLoginUrl(KxWebViewJSContext& context);
    void openLumioUnifyPayDlg(KxWebViewJSContext& context);
    void httpGet(KxWebViewJSContext& context);
    void httpPost(KxWebViewJSContext& context);
    void httpDelete(KxWebViewJSContext& context);
    void navigateOnNewWindow(KxWebViewJSContext& context);
    void navigateOnNewWidget(KxWebViewJSContext& context);
    void navigateOnNewCefWidget(KxWebViewJSContext& context);
    void returnNewWidgetResult(KxWebViewJSContext& context);
    void dragWidget(KxWebViewJSContext& context);
    void setDragArea(KxWebViewJSContext& context);
    void setWindowSize(KxWebViewJSContext& context);
    void closeWindow(KxWebViewJSContext& context);
    void setWebViewProperty(KxWebViewJSContext& context);
    void getWebViewProperty(KxWebViewJSContext& context);
    void reload(KxWebViewJSContext& context);
    void showWebDebugger(KxWebViewJSContext& context);
    void hideCloseBtn(KxWebViewJSContext& context);
    void showCloseBtn(KxWebViewJSContext& context);
    void getAppearanceMode(KxWebViewJSContext& context);
    void getAppInfo(KxWebViewJSContext& context);
    void getDevVersion(KxWebViewJSContext& context);
    void getC64CodecEncodeData(KxWebViewJSContext& context);
    void hasLocalStorage(KxWebViewJSContext& context);
    void localStorageSet(KxWebViewJSContext& context);
    void localStorageGet(KxWebViewJSContext& context);
    void localStorageRemove(KxWebViewJSContext& context);
    // For pages of products that have these dialogs.
    void showPayCommercialDlg(KxWebViewJSContext& context);
    void showPayRetailDlg(KxWebViewJSContext& context);
    void onKDcInfoSend(KxWebViewJSContext& context);

    // Calls a function of this page for another page, with Base64.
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
    QString storageKey(const QString& key) const;
    QNetworkRequest getNetRequest(const QVariantMap& arguments);
    void httpAction(QNetworkReply* reply, const QVariantMap& arguments);
    void addHttpAccess(KCommonHttpAccess* access);
    void releaseHttpAccess(KCommonHttpAccess* access);
    void handleHttpAccess(KCommonHttpAccess* access);
    void tellLoginState();
    QString appIdFor(const QVariantMap& arguments) const;
    void returnResultsOf(const KxCommonWebDialog* dialog);

    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace corvane
