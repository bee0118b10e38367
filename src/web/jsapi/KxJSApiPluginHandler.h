#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <QJsonObject>

class KAppObj;
class KPlugin;

// Handles "common.plugin": installs and starts plug-ins and apps, and returns information on them. Only the
// suite's own pages can install and start them. Pages are notified of the progress by events.
class CORVANE_EXPORT KxJSApiPluginHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiPluginHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);

public Q_SLOTS:
    virtual void installPlugin(KxWebViewJSContext& context);
    virtual void install(KxWebViewJSContext& context);
    virtual void runPlugin(KxWebViewJSContext& context);
    virtual void run(KxWebViewJSContext& context);
    virtual void runPluginWithParams(KxWebViewJSContext& context);
    virtual void runApp(KxWebViewJSContext& context);
    virtual void getPluginInfo(KxWebViewJSContext& context);
    virtual void getAppInfo(KxWebViewJSContext& context);
    // Has no effect. Pages still call it.
    virtual void getExistsPluginsList(KxWebViewJSContext& context);
    virtual void getAppIcon(KxWebViewJSContext& context);
    virtual void runPluginV2(KxWebViewJSContext& context);

private Q_SLOTS:
    void onPluginLoadSuccess();
    void onPluginLoadFailed();
    void onPluginLoadProgress(qint64 total, qint64 received);
    void onAppLoadSuccess();
    void onAppLoadFailed();
    void onAppLoadProgress(double part);
    void onLoadIconFinished(const QString& iconName);

private:
    KPlugin* findPlugin(KxWebViewJSContext& context, const char* noName, QString* name = nullptr);
    KAppObj* findApp(KxWebViewJSContext& context, const char* noApp);
    // Sends an event with the name of `subject`, which is a plug-in or an app.
    void tellOf(const QObject* subject, const char* event, QJsonObject news = {});
    void tell(const char* event, const QJsonObject& news);
};
