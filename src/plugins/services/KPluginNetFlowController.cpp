#include "plugins/services/KPluginNetFlowController.h"

#include "core/CloudUser.h"
#include "platform/PerApplication.h"
#include "platform/download/HttpRequest.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/services/KPluginQueryFlowRequest.h"
#include "plugins/services/KPluginReportDownloadedInfoRequest.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"

#include <QJsonDocument>
#include <QPointer>
#include <QTimer>

namespace {

constexpr int MostAtOnce = 5;
constexpr int UsualTimeout = 60; // in seconds

void log(const QString& message)
{
    KxLoggerLite::writeInfo("kpluginmgr", "KPluginNetFlowController::" + message);
}

void warn(const QString& message)
{
    KxLoggerLite::writeWarning("kpluginmgr", "KPluginNetFlowController::" + message);
}

QString describe(const KPluginHttpRequest& request)
{
    return QString("name: %1, serialNo: %2, plugin: %3.")
        .arg(request.name())
        .arg(request.serialNumber())
        .arg(request.pluginKey());
}

} // namespace

struct KPluginNetFlowController::Private
{
    struct Lane
    {
        QList<KPluginHttpRequest*> waiting;
        QList<KPluginHttpRequest*> running;
    };

    Private()
    {
        const platform::Settings settings = pluginSettings();
        const QString scheme = isFlowControlSecure() ? "https://" : "http://";
        const auto host = [&](const char* key) {
            const QString name = settings.value(key, krt::kcmc::value("PluginFlowControl", key)).toString();
            return name.isEmpty() ? QString() : scheme + name;
        };
        normalUrl = host("FlowNormal");
        vipUrl = host("FlowVip");
        timeout = settings.value("FlowTimeout", UsualTimeout).toInt() * 1000;
    }

    Lane lanes[3];
    QString normalUrl;
    QString vipUrl;
    int timeout = 0; // in milliseconds
    int lastSerialNumber = 0;
    QStringList userTypes;
    QString accountId;
    bool isFollowingAccount = false;
    bool isTerminated = false;
};

KPluginNetFlowController::KPluginNetFlowController(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KPluginNetFlowController::~KPluginNetFlowController()
{
    term();
}

KPluginNetFlowController* KPluginNetFlowController::instance()
{
    return perApplication<KPluginNetFlowController>();
}

KPluginQueryFlowRequest* KPluginNetFlowController::queryFlow(const KPluginFlowRequestInfo& info)
{
    if (d->isTerminated)
        return nullptr;
    auto* const request = new KPluginQueryFlowRequest(++d->lastSerialNumber, info);
    // Sent later, so that the caller can connect to its signals first.
    add(info.isManual ? ManualQuery : AutomaticQuery, request);
    return request;
}

void KPluginNetFlowController::reportDownInfo(const KPluginFlowRequestInfo& info, bool isSucceeded,
                                              qint64 size)
{
    if (d->isTerminated)
        return;
    add(Report, new KPluginReportDownloadedInfoRequest(++d->lastSerialNumber, info, isSucceeded, size));
}

void KPluginNetFlowController::add(Kind kind, KPluginHttpRequest* request)
{
    d->lanes[kind].waiting << request;
    connect(request, &QObject::destroyed, this, [this, kind, request] {
        d->lanes[kind].waiting.removeOne(request);
        d->lanes[kind].running.removeOne(request);
    });
    QTimer::singleShot(0, this, [this, kind] { sendNext(kind); });
}

void KPluginNetFlowController::sendNext(Kind kind)
{
    Private::Lane& lane = d->lanes[kind];
    if (lane.waiting.isEmpty())
        return;
    if (kind != ManualQuery && lane.running.size() >= MostAtOnce) {
        log(QString("sendNext: busy. pending request count: %1").arg(lane.waiting.size()));
        return;
    }
    KPluginHttpRequest* const request = lane.waiting.takeFirst();
    lane.running << request;
    send(kind, request);
}

void KPluginNetFlowController::send(Kind kind, KPluginHttpRequest* request)
{
    const QJsonObject body = request->body();
    const QString server = request->isManual() ? d->vipUrl : d->normalUrl;
    if (body.isEmpty() || server.isEmpty()) {
        warn("request sent error. " + describe(*request));
        request->onExecFailed();
        end(kind, request);
        return;
    }
    http::Request post{server + (kind == Report ? "/v2/report" : "/v2/query")};
    post.setHeader("Content-Type", "application/json");
    auto* const http = new platform::HttpRequest(post, this);
    // Requests without a response would otherwise block the few connections.
    http->setTimeout(std::chrono::milliseconds(std::max(d->timeout, 1)));
    log("request sent. " + describe(*request));
    connect(http, &platform::HttpRequest::finished, this,
            [this, kind, http,
             request = QPointer<KPluginHttpRequest>(request)](const platform::HttpAnswer& answer) {
                http->deleteLater();
                if (request)
                    takeReply(kind, request, answer);
                else
                    sendNext(kind);
            });
    http->post(QJsonDocument(body).toJson(QJsonDocument::Compact));
}

void KPluginNetFlowController::takeReply(Kind kind, KPluginHttpRequest* request,
                                         const platform::HttpAnswer& answer)
{
    if (answer.error == platform::HttpAnswer::TimedOut) {
        log("request timeout " + describe(*request));
        request->onTimeout();
    } else {
        request->handleReply(answer);
    }
    end(kind, request);
}

void KPluginNetFlowController::end(Kind kind, KPluginHttpRequest* request)
{
    d->lanes[kind].running.removeOne(request);
    QTimer::singleShot(0, this, [this, kind] { sendNext(kind); });
    Q_EMIT request->completed();
}

QStringList KPluginNetFlowController::userTypes()
{
    followAccount();
    return d->userTypes;
}

QString KPluginNetFlowController::accountId()
{
    followAccount();
    return d->accountId;
}

void KPluginNetFlowController::followAccount()
{
    if (std::exchange(d->isFollowingAccount, true))
        return;
    if (const auto* const sdk = corvane::accountSdk())
        connect(sdk, &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, this,
                &KPluginNetFlowController::onLoginStatusChanged);
    if (const KCloudSvrProxy* const cloud = corvane::cloudService())
        connect(cloud, &KCloudSvrProxy::loginStatusChanged, this,
                &KPluginNetFlowController::onLoginStatusChanged);
    onLoginStatusChanged();
}

void KPluginNetFlowController::onLoginStatusChanged()
{
    const krt::KVEKCloudSettings settings;
    auto* const sdk = corvane::accountSdk();
    kacctoutsdk::IAccount* const account = sdk ? sdk->getAccount("plugin_flowcontrol") : nullptr;
    const bool isLoggedIn = account && account->isLogined();
    d->userTypes.clear();
    d->accountId = isLoggedIn ? account->userId() : corvane::cloudUserId();
    log(QString("onLoginStatusChanged is login:%1").arg(int(isLoggedIn)));
    if (!isLoggedIn)
        return;
    const QString type = settings.value("usertype").toString();
    if (!type.isEmpty())
        d->userTypes << type;
    const QString types = settings.value("multi_usertype").toString();
    if (!types.isEmpty())
        d->userTypes += types.split(',');
    d->userTypes.removeDuplicates();
}

void KPluginNetFlowController::term()
{
    d->isTerminated = true;
    for (Private::Lane& lane : d->lanes) {
        const QList<KPluginHttpRequest*> requests = lane.waiting + lane.running;
        lane = {};
        qDeleteAll(requests);
    }
}

#include "moc_KPluginNetFlowController.cpp"
