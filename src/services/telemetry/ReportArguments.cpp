#include "services/telemetry/ReportArguments.h"

#include "core/PluginFinder.h"
#include "platform/Modules.h"
#include "platform/OperatingSystem.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/telemetry/WindowCounter.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QLibrary>

namespace {

// Returns whether the cloud service runs in this process, but handles documents in another one.
bool isCloudServiceSplit()
{
    static const bool isSplit = [] {
        const QString library = krt::getLibFileName("vekcloudsvrimp");
        if (!platform::isLoadedInThisProcess(library))
            return false;
        const auto isEnabled = reinterpret_cast<int (*)()>(QLibrary::resolve(library, "SplitModeEnabled"));
        return isEnabled && isEnabled() != 0;
    }();
    return isSplit;
}

QString loginType()
{
    return krt::KVEKCloudSettings().value("userinfo/logintype").toString();
}

} // namespace

QString reportarguments::versionType()
{
    const QString identifier = krt::kcmc::support("ProductIdentifierCollect")
                                   ? krt::kcmc::value("ProductIdentifier", "value")
                                   : QString();
    return identifier.isEmpty() ? QString::number(versionTypeNumber()) : identifier;
}

int reportarguments::versionTypeNumber()
{
    return krt::kcmc::intValue("InfoCollectVersionType", "value");
}

namespace KDcInfoCDetail {

AppType appNameToAppType(const QString& applicationName)
{
    static const QHash<QString, AppType> types{
        {"vek", VekApp}, {"plix", PlixApp}, {"vorn", VornApp}, {"pdf", PdfApp}, {"vekoffice", ShellApp}};
    if (applicationName == "zarn")
        return isCloudServiceSplit() ? ZarnBesideCloudServiceApp : ZarnApp;
    if (applicationName == "vekcloudsvr" && isCloudServiceSplit())
        return CloudServiceApp;
    return types.value(applicationName, UnknownApp);
}

unsigned GetAppSEWindowCount(bool isShell)
{
    static const unsigned count =
        isShell ? WindowCounter::ofShell().raised() : WindowCounter::ofModules().raised();
    return count;
}

qint64 InitAppStartTime()
{
    static const qint64 start = QDateTime::currentMSecsSinceEpoch();
    return start;
}

bool getInfoCollectAppSEDW(QHash<QString, QString>& values, bool isStart, const QString& applicationName)
{
    static const QStringList reporting{"vekoffice", "vek", "plix", "vorn", "pdf"};
    if (!reporting.contains(applicationName))
        return false;
    values["versiontype"] = QString::number(reportarguments::versionTypeNumber());
    values["apptype"] = QString::number(appNameToAppType(applicationName));
    values["language"] = QString::number(krt::i18n::displayLCID(true));
    values["windowcount"] = QString::number(GetAppSEWindowCount(applicationName == "vekoffice"));
    values["logintype"] = loginType();
    values["industry"] = krt::product::industryNumber();
    const qint64 start = InitAppStartTime();
    if (!isStart)
        values["usedsecond"] = QString::number((QDateTime::currentMSecsSinceEpoch() - start) / 1000);
    return true;
}

bool getInfoCollectVarArgsDW2(QHash<QString, QString>& values, const QString& workboard,
                              const QString& source, const QString& sendType, const QString& pluginName)
{
    if (krt::isVldTurnedOn() || !krt::kcmc::support("GlobalInfoCollect"))
        return false;
    getInfoCollectVarArgsDW(values, workboard,
                            source.isEmpty() ? QCoreApplication::applicationName() : source, sendType,
                            pluginName);
    return true;
}

void getInfoCollectVarArgsDW(QHash<QString, QString>& values, const QString& workboard, const QString& source,
                             const QString& sendType, const QString& pluginName)
{
    values["workboard"] = workboard;
    values["version_type"] = QString::number(reportarguments::versionTypeNumber());
    values["source"] = source;
    values["popbar_open"] = krt::KCommonSettings().value("updateinfo/showadinf").toString();
    values["login_type"] = loginType();
    values["send_type"] = sendType;
    values["Industry"] = krt::product::industryNumber();
    values["applyversion"] = corvane::pluginFinder().version(pluginName);
}

QStringList getInfoCollectVarArgsForFunc(const QString& applicationName)
{
    constexpr int FunctionReport = 5;
    const auto version = quint16(reportarguments::versionTypeNumber() * 4096 + FunctionReport);
    const platform::OperatingSystem& system = platform::operatingSystem();
    return {QString::number(version), QString::number(krt::i18n::displayLCID(true)),
            system.name + system.version, applicationName.isEmpty() ? krt::appName() : applicationName,
            krt::product::industryNumber()};
}

} // namespace KDcInfoCDetail
