#include "MachineFacts.h"

#include "core/Capabilities.h"
#include "core/DataFolders.h"
#include "core/DeviceInformation.h"
#include "core/KCoreApplication.h"
#include "core/KDisplayInfo.h"
#include "core/KHostSysInfoUtils.h"
#include "core/iCorvaneCommon.h"
#include "platform/KHardwareInfo.h"
#include "platform/RuntimeFolder.h"
#include "platform/Settings.h"
#include "platform/desktop/Desktop.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/KxUserAgentUtil.h"
#include "services/telemetry/PrivacyProtocol.h"

#include <QDir>
#include <QFileInfo>
#include <QLocale>

namespace {

using Facts = QVector<Fact>;

QString yesOrNo(bool value)
{
    return value ? "Yes" : "No";
}

// Returns a path. If it exists, it is a link that opens the file manager.
QString place(const QString& path)
{
    if (!QFileInfo::exists(path))
        return path.toHtmlEscaped() + " (not created yet)";
    return QString("<a href=\"%1\">%1</a>").arg(path.toHtmlEscaped());
}

QString languageName(const QString& code)
{
    const QLocale locale(code);
    return QString("%1, %2 (%3)")
        .arg(QLocale::languageToString(locale.language()), QLocale::countryToString(locale.country()), code);
}

QString appearanceName(platform::Appearance appearance)
{
    switch (appearance) {
    case platform::Appearance::Dark:
        return "Dark";
    case platform::Appearance::Light:
        return "Light";
    default:
        return "Unknown";
    }
}

Facts folders()
{
    return {
        {"Program", place(krt::dirs::app())},
        {"Libraries", place(krt::dirs::frameworks())},
        {"Resources", place(krt::dirs::resources())},
        {"Settings", place(platform::Settings::fileName(QSettings::UserScope))},
        {"Settings of this computer", place(platform::Settings::fileName(QSettings::SystemScope))},
        {"The suite's data", place(krt::dirs::diviveData())},
        {"Application data", place(corvane::appDataDir())},
        {"Data that isn't shared", place(corvane::localAppDataDir())},
        {"Log files", place(QString::fromStdWString(KxLoggerLite::getMavLogSavePath()))},
        {"Locks and sockets", place(platform::runtimeFolder())},
    };
}

Facts languages()
{
    QStringList installed;
    for (const QString& code : krt::i18n::languages())
        installed << languageName(code);
    return {
        {"Your language", languageName(krt::i18n::uiLanguage())},
        {"Language of the programs", languageName(krt::i18n::uiLanguage(true))},
        {"Available", installed.join("<br>")},
        {"Layouts have room for longer texts", yesOrNo(krt::KMultiLang::isNeedAdjustLayout())},
    };
}

Facts features()
{
    return {
        {"Version and build", krt::info::version() + ", " + krt::info::buildId()},
        {"Log", yesOrNo(krt::kcmc::support("WriteLog"))},
        {"Online parameters", yesOrNo(krt::kcmc::support("Onlineparams"))},
        {"Cloud documents", yesOrNo(corvane::isSupported(corvane::CloudDocuments))},
        {"Proofreading", yesOrNo(corvane::isSupported(corvane::Proofreading))},
        {"Enterprise configuration", yesOrNo(krt::kcmc::support("EnableEntCloudConfigModule"))},
        {"Web connections ignore certificate errors",
         yesOrNo(corvane::getCorvaneCommonInst().isHttpsBypassSslEnabled())},
    };
}

Facts device()
{
    return {
        {"Logical processors", QString::number(KHardwareInfo::instance()->cpuLogicalCores())},
        {"Slow computer", yesOrNo(corvane::isLowPerformanceMachine())},
        {"Touch", yesOrNo(corvane::isTouchSupportEnabled())},
        {"Tablet mode", yesOrNo(corvane::isTabletDeviceMode())},
        {"Desktop appearance", appearanceName(platform::desktopAppearance())},
    };
}

KHostSysInfoUtils& host()
{
    return *corvane::application()->getHostSysInfoUtils();
}

// Returns text, or a placeholder while the value is still being determined in the background.
QString orWaiting(const QString& text)
{
    return text.isEmpty() && host().isDetailInfoRequiring() ? "\u2026" : text;
}

QString usedOf(const QString& used, const QString& total)
{
    return orWaiting(used.isEmpty() ? used : QString("%1 of %2").arg(used, total));
}

QString drive(const QString& used, const QString& total, const QString& name)
{
    return orWaiting(used.isEmpty() ? used : QString("%1 of %2 in use, at %3").arg(used, total, name));
}

template<typename Line>
QString lines(int count, Line line)
{
    QStringList all;
    for (int i = 0; i < count; ++i)
        all << QString(line(i)).toHtmlEscaped();
    return all.join("<br>");
}

Facts hardware()
{
    const QString adapters = lines(host().gpuCount(), [](int i) {
        return QStringList{host().gpuName(i), host().gpuMemSize(i), host().gpuDriver(i)}.join(", ");
    });
    const bool isKnown = !host().cpuName().isEmpty();
    return {
        {"System", orWaiting(host().systemName())},
        {"Kernel", orWaiting(host().systemBuild())},
        {"Time zone", orWaiting(host().timeZoneCaption())},
        {"Processor",
         orWaiting(
             isKnown ? QString("%1, %2, %3").arg(host().cpuName(), host().cpuMaxClock(), host().systemArch())
                     : QString())},
        {"Memory in use", usedOf(host().memoryUsedSize(), host().memoryTotalSize())},
        {"Main board",
         isKnown && host().baseBoardName().isEmpty() ? "Unknown" : orWaiting(host().baseBoardName())},
        {"Graphics", isKnown && adapters.isEmpty() ? "No adapter" : orWaiting(adapters)},
    };
}

Facts drives()
{
    return {
        {"System drive", drive(host().sysDriveUsedSize(), host().sysDriveTotalSize(), host().sysDriveName())},
        {"Temporary files",
         drive(host().extraDriveUsedSize(), host().extraDriveTotalSize(), host().extraDriveName())},
        {"The suite's libraries", orWaiting(host().extraDirectoryTotalSize())},
    };
}

QString describe(const QRect& rect)
{
    return QString("%1 \u00d7 %2 at %3, %4").arg(rect.width()).arg(rect.height()).arg(rect.x()).arg(rect.y());
}

QString spread(int mode)
{
    return mode == 2 ? "Screens show the same" : mode == 4 ? "Over several screens" : "On one screen";
}

Facts screens()
{
    const int count = host().screenCount();
    return {
        {"Desktop", spread(KDisplayInfo().getMode())},
        {"In screen pixels", lines(count, [](int i) { return describe(host().screenRect(i, false)); })},
        {"For widgets", lines(count, [](int i) { return describe(host().screenRect(i, true)); })},
        {"Scale", lines(count,
                        [](int i) {
                            return QString("%1%%2")
                                .arg(qRound(host().screenDpi(i) * 100))
                                .arg(host().screenPrimary(i) ? ", the main screen" : "");
                        })},
    };
}

Facts identifiers()
{
    const bool isAccepted = isPrivacyProtocolAccepted();
    return {
        {"Device, by generation",
         QStringList{KDcInfoCDetail::getHdid(), KDcInfoCDetail::getHdid2(), KDcInfoCDetail::getHdid3()}.join(
             "<br>")},
        {"Installation", KDcInfoCDetail::getGuid()},
        {"Device and installation", KDcInfoCDetail::getUuid()},
        {"This user's device", corvane::deviceID()},
        {"The user has agreed to reports", yesOrNo(isAccepted)},
        {"Device in reports", KDcInfoCDetail::reportedIdentifiers(isAccepted).hdid},
        {"User agent", KxUserAgentUtil::getUserAgent().toHtmlEscaped()},
    };
}

} // namespace

const QVector<FactSection>& factSections()
{
    static const QVector<FactSection> sections = {
        {"Folders", folders}, {"Languages", languages},          {"Product", features},
        {"Computer", device}, {"System and hardware", hardware}, {"Drives", drives},
        {"Screens", screens}, {"Identifiers", identifiers},
    };
    return sections;
}

void askForFacts()
{
    host().setExtraDriveName(host().driveNameFromPath(QDir::tempPath()));
    host().setSizeCalcPath(krt::dirs::frameworks());
    host().requireScreenInfo(-1, false);
    host().requireDetailInfo(-1, false);
}
