#pragma once

#include "services/cloud/KRpcResponse.h"
#include "web/bridge/dispatch/KxWebViewJSObject.h"

#include <QMap>

class kWebviewDialog;

// The functions that the cloud's page in the file dialog can call: about the dialog, the user and the cloud
// service. Other pages in the same view get no answers.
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
    // Returns the icon for a file name, or that of folders, to the page as a data URL.
    void jsGetFileIcon(KxWebViewJSContext& context);
    // Returns the typed name to the page with the extension of the chosen type, as it is to be saved.
    void jsGetNameToSave(KxWebViewJSContext& context);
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
    // Calls a function of the page with values, unless the view now shows another page.
    void tell(const QString& callback, const QMap<QString, QString>& values);

    kWebviewDialog* const m_host;
    QMap<QString, QString> m_taskCallbacks;
    QString m_loginCallback;
};
