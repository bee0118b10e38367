#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "core/Launching.h"
#include "core/PathHelpers.h"
#include "platform/Settings.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/product.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"
#include "plugins/apps/KAppRunner.h"
#include "runtime/KxLoggerLite.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/WaitingCalls.h"

#include <json/json.h>

#include <QFile>

// Programs, apps and the suite's settings.

namespace {

constexpr char NoRunner[] = "appRunner is null";

// Writes the failure of a function for apps into the context's result. Functions for programs use another
// form.
void refuseApp(KxWebViewJSContext& context, const char* message)
{
    context.m_result["errormsg"] = message;
    context.m_result["result"] = false;
}

void log(const char* function, const QString& text, bool isWarning)
{
    if (isWarning)
        KxLoggerLite::writeWarning(function, text);
    else
        KxLoggerLite::writeInfo(function, text);
}

// Returns the path of the compact launcher, even if it isn't installed.
QString compactLauncherPath()
{
    return krt::dirs::app() + '/' + krt::product::value("Product", "CompactLauncher").toString();
}

QString started(const QString& file, const QVariantMap& parameters)
{
    return QStringLiteral("success, file=%1, verb=%2, parameters=%3")
        .arg(file, parameters["verb"].toString(), parameters["parameters"].toString());
}

KAppObj* appOf(const QString& id)
{
    KAppMgr* const apps = KAppMgr::getInstance();
    return apps ? apps->getApp(id) : nullptr;
}

KAppRunner* appRunner()
{
    KAppMgr* const apps = KAppMgr::getInstance();
    return apps ? apps->getAppRunner() : nullptr;
}

// Returns the reason why the page's request isn't complete, or null.
const char* problemWithRequest(const QVariantMap& parameters, bool hasEntrance)
{
    if (parameters["appId"].toString().isEmpty())
        return "appId can not be empty.";
    return parameters["src"].toString().isEmpty() || !hasEntrance ? "src can not be empty." : nullptr;
}

} // namespace

void KxJSApiUtilHandler::runProcess(KxWebViewJSContext& context)
{
    constexpr char Tag[] = "KxJSApiUtilHandler::runProcess";
    log(Tag, "start run process", false);
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString file = parameters["file"].toString();
    const QString problem = parameters.isEmpty()   ? "error, context to map is empty"
                            : file.isEmpty()       ? "error, file is empty"
                            : !QFile::exists(file) ? QStringLiteral("error, file=%1, not exist").arg(file)
                            : !krt::ksafe::KProcess::checkApplicationSafe(file) ? "error, app is not safe"
                                                                                : QString();
    context.m_result["success"] = problem.isEmpty();
    if (!problem.isEmpty()) {
        log(Tag, problem, true);
        context.m_result["errMsg"] = problem.toStdString();
        return;
    }
    if (isRiskReport() && !krt::dirs::inBlackDownloadDir(file) && !corvane::isPathInAddonPool(file))
        reportRisk("common.util.runprocess", file);
    corvane::startProcess(file, parameters["verb"].toString(), parameters["parameters"].toString());
    log(Tag, started(file, parameters), false);
}

void KxJSApiUtilHandler::runMavLaunch(KxWebViewJSContext& context)
{
    constexpr char Tag[] = "KxJSApiUtilHandler::runMavLaunch";
    log(Tag, "start run mavlaunch", false);
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString program = krt::dirs::compactLaunchExePath();
    const QString problem = parameters.isEmpty() ? "error, args is empty"
                            : !QFile::exists(program)
                                ? QStringLiteral("error, %1 does not exist").arg(compactLauncherPath())
                                : QString();
    if (!problem.isEmpty()) {
        log(Tag, problem, true);
        return corvane::refuseCall(context, problem);
    }
    corvane::startProcess(program, parameters["verb"].toString(), parameters["parameters"].toString());
    log(Tag, started(program, parameters), false);
}

void KxJSApiUtilHandler::runApp(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (const char* const problem = problemWithRequest(parameters, parameters.contains("entrance")))
        return refuseApp(context, problem);
    const QString id = parameters["appId"].toString();
    if (!appOf(id) && corvane::waitsForApps(*this, context))
        return;
    KAppRunner* const runner = appRunner();
    if (!runner)
        return refuseApp(context, NoRunner);
    const auto launch = std::make_shared<KAppContext>();
    launch->src = parameters["src"].toString();
    launch->entrance = parameters["entrance"].toInt();
    launch->args = parameters["arguments"].toMap();
    runner->runApp(id, launch, nullptr, 0);
}

void KxJSApiUtilHandler::runAppEx(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (const char* const problem = problemWithRequest(parameters, true))
        return refuseApp(context, problem);
    if (!appRunner() && corvane::waitsForApps(*this, context))
        return;
    if (!appRunner())
        return refuseApp(context, NoRunner);
    context.m_result["result"] = krt::ksafe::KProcess::StartDetach(
        krt::dirs::launchExePath(),
        {"/vekcloudlaunch", "/run_app", "/app_id=" + parameters["appId"].toString(),
         "/app_params=" + parameters["arguments"].toString(), "/src=" + parameters["src"].toString()});
}

void KxJSApiUtilHandler::checkAppIsValid(KxWebViewJSContext& context)
{
    const QString id = parseContextArgs(context, true)["appId"].toString();
    if (id.isEmpty())
        return refuseApp(context, "appId can not be empty.");
    KAppObj* const app = appOf(id);
    const bool isValid = app && app->isValid();
    if (isValid || !corvane::waitsForApps(*this, context))
        context.m_result["result"] = isValid;
}

void KxJSApiUtilHandler::startDiagnosisTool(KxWebViewJSContext& context)
{
    constexpr int AsPagesWant = 2;
    int kind = 0;
    KCloudSvrProxy* const cloud = corvane::cloudService();
    const QString source = parseContextArgs(context, true)["source"].toString();
    context.m_result["result"] = cloud && cloud->startDiagnosis(AsPagesWant, source, kind, QString());
    context.m_result["realOption"] = kind;
}

void KxJSApiUtilHandler::readRegValue(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString path = parameters["regPath"].toString();
    const QString key = parameters["regKey"].toString();
    if (path.isEmpty() || key.isEmpty())
        return corvane::refuseCall(context, "regPath or regKey param is empty");
    const QVariant value = platform::Settings(corvane::toNativePath(path)).value(key, "");
    const bool isList = value.userType() == QMetaType::QStringList;
    const QString separator = parameters.value("regJoinChar", ";").toString();
    context.m_result["regValue"] =
        (isList ? value.toStringList().join(separator) : value.toString()).toStdString();
}

void KxJSApiUtilHandler::writeRegValue(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString path = corvane::toNativePath(parameters["regPath"].toString());
    const QString key = parameters["regKey"].toString();
    if (path.isEmpty() || key.isEmpty())
        return corvane::refuseCall(context, "regPath or regKey param is empty");
    if (!path.startsWith("HKEY_CURRENT_USER/Software/halvane/Divive/6.0", Qt::CaseInsensitive))
        return corvane::refuseCall(context, "illegal regedit");
    platform::Settings(path).setValue(key, parameters["regValue"].toString());
}
