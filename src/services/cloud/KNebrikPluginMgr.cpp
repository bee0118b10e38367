#include "services/cloud/KNebrikPluginMgr.h"

#include "core/KLibraries.h"
#include "core/Launching.h"
#include "core/PluginFinder.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"
#include "services/domains/ServiceDomains.h"

#include <QCoreApplication>

using krt::ksafe::KProcess;

namespace {

enum Kind { All, HelpDesk, NebrikTool, AccountTool };

bool fail(const char* reason)
{
    KxLoggerLite::writeInfo("launchDiagnosticTools", reason);
    return false;
}

// Returns PATH with the suite's resources, in which the tool finds its texts.
KProcess::Variables searchPath()
{
    QStringList folders = qEnvironmentVariable("PATH").split(':', Qt::SkipEmptyParts);
    const QString resources = krt::dirs::resources();
    if (!folders.contains(resources))
        folders << resources;
    return {{"PATH", folders.join(':')}};
}

} // namespace

KNebrikPluginMgr& KNebrikPluginMgr::instance()
{
    static KNebrikPluginMgr manager;
    return manager;
}

void KNebrikPluginMgr::loadNebrikPlugin()
{
    if (m_isLoadStarted)
        return;
    m_isLoadStarted = corvane::pluginFinder().whenListed(QCoreApplication::instance(),
                                                         [] { corvane::pluginFinder().load("knebrik"); });
}

bool KNebrikPluginMgr::startDiagnosis(int type, const QString& source, int& kind, const QString& title) const
{
    for (const Kind candidate : {NebrikTool, AccountTool, HelpDesk}) {
        if (type != All && type != candidate)
            continue;
        const bool isStarted =
            candidate == HelpDesk
                ? openHelpDesk()
                : launchDetectTool(candidate == NebrikTool ? "knebrik" : "kzarnaccountsdk", source, title);
        if (isStarted) {
            kind = candidate;
            return true;
        }
    }
    return false;
}

QString KNebrikPluginMgr::detectToolPath(const QString& pluginName)
{
    const corvane::PluginFinder& plugins = corvane::pluginFinder();
    return plugins.areListed() ? plugins.file(pluginName, "nebrik-detect") : QString();
}

bool KNebrikPluginMgr::launchDetectTool(const QString& pluginName, const QString& source,
                                        const QString& title)
{
    const QString path = detectToolPath(pluginName);
    // The library is verified, because pages can start the tool and the user can write to the folder of a
    // downloaded plug-in.
    return !path.isEmpty() && KLibraries::isAllowed(path) &&
           KProcess::StartDetach(path, {"/plugin", "/start_from=" + source, "/title=" + title}, {}, nullptr,
                                 searchPath());
}

bool KNebrikPluginMgr::openHelpDesk()
{
    const QString url = corvane::domainUrl("helpdesk");
    return !url.isEmpty() && corvane::gotoUri(url + "/detail?id=24");
}

bool launchDiagnosticTools(const QVariantMap& parameters)
{
    const auto value = [&parameters](const char* name) { return parameters[name].toString(); };
    if (value("source").isEmpty())
        return fail("param empty");
    const QString library =
        corvane::pluginFinder().file("kdiagnostictools", krt::getLibFileName("kdiagnostictools"));
    if (library.isEmpty())
        return fail("dll not exist");

    QStringList arguments{"Run", "/InstanceId=kdiagnostictools", library, "/source=" + value("source")};
    if (!value("feedbackProductId").isEmpty() && !value("feedbackProductName").isEmpty()) {
        const QString product = value("feedbackProductId") + '|' + value("feedbackProductName");
        arguments << "/feedbackParams=" + QString::fromLatin1(product.toUtf8().toBase64());
    }
    arguments << "/toFeedback=" + value("toFeedback") << "/windowStaysOnTop=" + value("windowStaysOnTop");
    return KProcess::StartDetach(krt::dirs::launchExePath(), arguments,
                                 QCoreApplication::applicationDirPath());
}
