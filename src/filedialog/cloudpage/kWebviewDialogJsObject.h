#pragma once

#include "services/cloud/KRpcResponse.h"
#include "web/bridge/dispatch/KxWebViewJSObject.h"

#include <QMap>

class kWebviewDialog;

// What the page of the file dialog can ask: about the dialog, who is signed in, and anything of the cloud
// service, as the person who is. It answers that page only, whatever the view shows.
class kWebviewDialogJsObject : public KxWebViewJSObject
{
    Q_OBJECT

public:
    explicit kWebviewDialogJsObject(kWebviewDialog* host);

    void doCallFunction(const QString& method, KxWebViewJSContext& context) override;

public Q_SLOTS:
    void jsOpenWebSite(const QString& script);

private Q_SLOTS:
    void jsGetLoginInfo(KxWebViewJSContext& context);
    void jsAsyncCall(KxWebViewJSContext& context);
    void jsGetAllParamKeys(KxWebViewJSContext& context);
    void jsGetDialogParam(KxWebViewJSContext& context);
    // Gives the page a picture of the icon of files with that name, or of a folder, as an address.
    void jsGetFileIcon(KxWebViewJSContext& context);
    void jsDoOpen(KxWebViewJSContext& context);
    void jsDoSave(KxWebViewJSContext& context);
    void jsLogin(KxWebViewJSContext& context);
    void jsSetCallbackFunction(KxWebViewJSContext& context);
    void jsClose(KxWebViewJSContext& context);
    void jsShowEncryptDialg(KxWebViewJSContext& context);
    void jsSharedoc(KxWebViewJSContext& context);
    void onRpcReponse(bool ok, const QString& callId, const KRpcResponse& response);
    void onLoginStatusChange();

private:
    bool isOwnPage(const QUrl& page) const;
    // To the page that is there now, if it may know.
    void tell(const QString& callback, const QMap<QString, QString>& values);

    kWebviewDialog* const m_host;
    QMap<QString, QString> m_taskCallbacks;
    QString m_loginCallback;
};
