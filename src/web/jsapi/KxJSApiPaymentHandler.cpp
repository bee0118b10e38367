#include "web/jsapi/KxJSApiPaymentHandler.h"

#include "core/KCoreApplication.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/domains/OwnHosts.h"
#include "services/domains/UrlDomains.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/CloudAnswer.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KxJSApiEventHandler.h"
#include "web/jsapi/PageDialogs.h"
#include "web/jsapi/WaitingCalls.h"

#include <json/json.h>

#include <QApplication>
#include <QMainWindow>
#include <QSize>

using kacctoutsdk::KAccountSdkProxy;

namespace {

const corvane::PageNamespace payment("common.payment", corvane::createHandler<KxJSApiPaymentHandler>);

constexpr QSize UsualSize(780, 500);

constexpr char WebDialogApp[] = "webdialog";

void refuse(KxWebViewJSContext& context, const char* message)
{
    context.m_result["message"] = message;
    context.m_result["result"] = false;
}

// Returns whether a purchase window may open the address. It must be one of the suite's own, because the
// window gets the session.
bool isAllowed(const QString& url, KxWebViewJSContext& context)
{
    if (corvane::isOwnHost(QUrl(url)))
        return true;
    refuse(context, "Unauthorized url.");
    return false;
}

// The parameters of the app "webdialog".
struct WebDialog
{
    QString url;
    int width = 800;
    int height = 600;
    QString sceneId;
    QString labelId;
    QString origin;
    QString source;
    QString component;
    QString singletonId;
};

// Returns the command line for the app, with each switch in quotes. Removes characters from the values that
// could end a switch and begin another one.
QString commandLineOf(const WebDialog& dialog)
{
    const std::pair<const char*, QString> switches[] = {
        {"Title", "VEK"},
        {"Url", dialog.url},
        {"Width", QString::number(dialog.width)},
        {"Height", QString::number(dialog.height)},
        {"CanMaximize", "false"},
        {"CanResize", "false"},
        {"HasTitleBar", "false"},
        {"SceneId", dialog.sceneId},
        {"LabelId", dialog.labelId},
        {"From", dialog.origin},
        {"SingletonId", dialog.singletonId},
        {"Component", dialog.component},
    };
    QStringList tokens;
    for (const auto& [name, text] : switches) {
        QString value = QString(text).remove('"');
        while (value.endsWith('\\'))
            value.chop(1);
        tokens << "\"-" + QString(name) + '=' + value + '"';
    }
    return tokens.join(' ');
}

} // namespace

struct KxJSApiPaymentHandler::Private
{
    WebDialog webDialog;
    // The page that has opened the last purchase window.
    QUrl buyer;
};

KxJSApiPaymentHandler::KxJSApiPaymentHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , d(std::make_unique<Private>())
{
    if (const KCloudSvrProxy* const cloud = corvane::cloudService())
        connect(cloud, &KCloudSvrProxy::sigVipInfoChanged, this, &KxJSApiPaymentHandler::onUpdateVipInfo);
}

KxJSApiPaymentHandler::~KxJSApiPaymentHandler() = default;

QWidget* KxJSApiPaymentHandler::mainWindow() const
{
    return qobject_cast<QWidget*>(corvane::findMainWindow(corvane::pageView(*this)));
}

// Returns "csource", followed by all other parameters, as the purchase pages expect them.
QString KxJSApiPaymentHandler::getFormatCsource(const QVariantMap& parameters)
{
    constexpr char Source[] = "csource";
    QStringList pairs;
    for (auto parameter = parameters.begin(); parameter != parameters.end(); ++parameter) {
        if (parameter.key() != Source)
            pairs << parameter.key() + '=' + parameter.value().toString();
    }
    if (parameters.contains(Source))
        pairs.prepend(parameters[Source].toString());
    return pairs.join('&');
}

// Notifies the page of the next change of the user's membership.
void KxJSApiPaymentHandler::becomeBuyer(const KxWebViewJSContext& context)
{
    d->buyer = context.page();
    corvane::useCloudService();
}

void KxJSApiPaymentHandler::open(KxWebViewJSContext& context)
{
    becomeBuyer(context);
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        cloud->showPayWindow(getFormatCsource(parseContextArgs(context, true)), QString(), true,
                             mainWindow());
}

void KxJSApiPaymentHandler::openUnifyPayDlg(KxWebViewJSContext&)
{
    KxLoggerLite::writeWarning("KxJSApiPaymentHandler::openUnifyPayDlg", "this edition has no purchases");
}

void KxJSApiPaymentHandler::openWithUrl(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString url = parameters["url"].toString();
    if (!isAllowed(url, context))
        return;
    becomeBuyer(context);
    const KAccountSdkProxy* const sdk = corvane::accountSdk();
    const bool isUnified = parameters["unifyPay"].toBool() && sdk && sdk->canOpenUnifyVipDlg();
    if (kacctoutsdk::IUnifiedPayDialog* const dialog =
            isUnified ? corvane::createUnifiedPayDialog() : nullptr) {
        QWidget* const window = qobject_cast<QMainWindow*>(mainWindow());
        dialog->setMode(0);
        dialog->setModal(true);
        dialog->setParent(window ? window : corvane::application()->_getDialogParent());
        dialog->setUrl(url);
        dialog->run();
    } else if (KCloudSvrProxy* const cloud = corvane::cloudService()) {
        cloud->showPayWindow(QString(), url, false, mainWindow());
    }
}

void KxJSApiPaymentHandler::openLumioUnifyPayDlg(KxWebViewJSContext& context)
{
    KAccountSdkProxy* const sdk = corvane::accountSdk();
    const QVariantMap parameters = parseContextArgs(context, true);
    // The account add-on has already shown the reason to the user.
    if ((sdk && sdk->checkAndShowBlockPayDlg()) || parameters.isEmpty())
        return;
    const QString url = parameters["url"].toString();
    if (!isAllowed(url, context))
        return;
    becomeBuyer(context);
    kacctoutsdk::IUnifiedPayDialog* const dialog = corvane::createUnifiedPayDialog();
    if (!dialog) {
        KxLoggerLite::writeWarning("KxJSApiPaymentHandler::openLumioUnifyPayDlg",
                                   "can not build lumio unify pay dlg");
        return;
    }
    dialog->setMode(1);
    dialog->setModal(parameters.value("bModal", true).toBool());
    dialog->setParent(corvane::pageView(*this));
    dialog->setSize({parameters.value("width", UsualSize.width()).toInt(),
                     parameters.value("height", UsualSize.height()).toInt()});
    dialog->setUrl(url);
    dialog->run();
}

void KxJSApiPaymentHandler::openWebDialog(KxWebViewJSContext& context)
{
    KAppMgr* const apps = KAppMgr::getInstance();
    if (!apps)
        return refuse(context, "app manager not found.");
    if (!apps->getApp(WebDialogApp) && corvane::waitsForApps(*this, context))
        return;
    if (!apps->getApp(WebDialogApp))
        return refuse(context, "webdialog app not found.");
    const QVariantMap parameters = parseContextArgs(context, true);
    const auto text = [&](const char* name) { return parameters[name].toString(); };
    if (!corvane::isTopDomainMatched(text("url"), corvane::MakerDomain))
        return refuse(context, "Unauthorized url.");
    const WebDialog usual;
    d->webDialog = {text("url"),
                    parameters.value("width", usual.width).toInt(),
                    parameters.value("height", usual.height).toInt(),
                    text("sceneid"),
                    text("labelid"),
                    text("from"),
                    text("src"),
                    text("component"),
                    text("singletonid")};
    onOpenWebDialog();
    context.m_result["result"] = true;
}

void KxJSApiPaymentHandler::onOpenWebDialog()
{
    KAppMgr* const apps = KAppMgr::getInstance();
    KAppObj* const app = apps ? apps->getApp(WebDialogApp) : nullptr;
    if (!app)
        return;
    if (!app->isLoaded()) {
        using Self = KxJSApiPaymentHandler;
        connect(app, &KAppObj::loadSuccess, this, &Self::onOpenWebDialog, Qt::UniqueConnection);
        connect(app, &KAppObj::loadFailed, this, &Self::onWebDialogFailed, Qt::UniqueConnection);
        connect(app, &KAppObj::loadCanceled, this, &Self::onWebDialogFailed, Qt::UniqueConnection);
        app->load(true, false);
        return;
    }
    // Later loads of the app don't belong to this dialog.
    app->disconnect(this);
    KAppContext launch;
    launch.host = QApplication::activeWindow();
    launch.src = d->webDialog.source;
    launch.args["Params"] = QString::fromLatin1(commandLineOf(d->webDialog).toUtf8().toBase64());
    app->run(launch);
}

void KxJSApiPaymentHandler::onWebDialogFailed()
{
    sender()->disconnect(this);
}

void KxJSApiPaymentHandler::upgradeCompanyPackage(KxWebViewJSContext& context)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return refuse(context, "getAccountSDK not found.");
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString source = parameters["src"].toString();
    if (source.isEmpty())
        return refuse(context, "src is empty");
    auto* const answer = new corvane::CloudAnswer(*this, context);
    answer->waitFor(cloud->asyncCall("upgradeCompanyPackage", {source, parameters["url"].toString()}, answer,
                                     "onResponse"));
}

void KxJSApiPaymentHandler::onCallBackToJs(const QString& callback, const QString& data)
{
    jsObject()->answerPage(d->buyer, callback, data);
}

void KxJSApiPaymentHandler::onLumioUnifyPayNotifyBoardcast(const QString& callback, const QString& data)
{
    onCallBackToJs(callback, data);
}

void KxJSApiPaymentHandler::purchase(KxWebViewJSContext& context)
{
    context.m_result["callstatus"] = "not implement";
}

void KxJSApiPaymentHandler::onUpdateVipInfo(const QVariantMap& information)
{
    const QJsonObject news{{"callstatus", "ok"},
                           {"result", JsonHelper::convertStringToQJson(information["vipInfo"].toString())}};
    corvane::tellPage(*this, "event.payment.upatevip", JsonHelper::convertQJsonToString(news));
}

#include "moc_KxJSApiPaymentHandler.cpp"
