#include "desktop/KFileAssoHelper.h"

#include "core/KLibraries.h"
#include "platform/Settings.h"
#include "platform/desktop/DesktopEntry.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "plugins/manager/kpluginconfig.h"
#include "runtime/KxLoggerLite.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"

#include <QDir>
#include <QFileInfo>
#include <QLibrary>
#include <QMimeDatabase>
#include <QSettings>
#include <QStandardPaths>

namespace corvane::KFileAssoHelper {

namespace {

const QString ProgIds = QStringLiteral("X-Corvane-ProgIds");
constexpr qint64 AssociationLock = 66741;
constexpr qint64 WarnedPrograms = 66120;

// Returns the launcher with the ID. The user's own launchers have precedence over the machine's.
std::optional<platform::DesktopEntry> findProgram(const QString& progId)
{
    for (const QString& folder : QStandardPaths::standardLocations(QStandardPaths::ApplicationsLocation)) {
        for (const QFileInfo& file : QDir(folder).entryInfoList({"*.desktop"}, QDir::Files)) {
            const auto entry = platform::DesktopEntry::read(file.filePath());
            if (entry && entry->list(ProgIds).contains(progId, Qt::CaseInsensitive))
                return entry;
        }
    }
    return {};
}

// Returns the IDs of the program that currently opens such files, or nothing if there is none.
std::optional<QStringList> currentDefault(const QString& ext)
{
    const QMimeType type = QMimeDatabase().mimeTypeForFile("file" + ext, QMimeDatabase::MatchExtension);
    const QString program = type.isDefault() ? QString() : platform::defaultProgramFor(type.name());
    const auto entry = platform::DesktopEntry::read(platform::desktopEntryPath(program));
    return entry ? std::make_optional(entry->list(ProgIds)) : std::nullopt;
}

QSharedPointer<KTesselValue> remoteValue(qint64 module, const QString& name)
{
    KTessel* const features = KTessel::getInstance();
    const auto data = features ? features->getData(module) : nullptr;
    return data ? data->values().value(name) : nullptr;
}

} // namespace

bool isValidProgId(const std::wstring& progId, bool& valid)
{
    const krt::PerfMethodSpan span("corvane::KFileAssoHelper::isValidProgId");
    const QString id = QString::fromStdWString(progId);
    const auto program = findProgram(id);
    valid = program.has_value();
    if (!program)
        KxLoggerLite::writeInfo("KFileAssoHelper", QString("isValidProgId(%1) faild. error: %2, msg: %3")
                                                       .arg(id, "2", "no installed program has this ID"));
    return program.has_value();
}

bool isExtAssoProgId(const std::wstring& ext, const std::wstring& progId, bool& isAssociated)
{
    const krt::PerfMethodSpan span("corvane::KFileAssoHelper::isExtAssoProgId");
    const auto ids = currentDefault(QString::fromStdWString(ext));
    isAssociated = ids && ids->contains(QString::fromStdWString(progId), Qt::CaseInsensitive);
    if (!ids)
        KxLoggerLite::writeInfo("KFileAssoHelper",
                                QString("isExtAssoProgId(%1, %2) faild. error: %3, msg: %4")
                                    .arg(QString::fromStdWString(ext), QString::fromStdWString(progId), "2",
                                         "no program opens these files"));
    return ids.has_value();
}

bool isShouldCheckAssoPerUser()
{
    static const bool isPerUser = QSettings(krt::dirs::utility() + "/install.ini", QSettings::IniFormat)
                                          .value("update/InstallPerUser") == "true" ||
                                  !krt::kcmc::support("SystemIntegration");
    return isPerUser;
}

bool isTurnOnLdp()
{
    const auto value = remoteValue(AssociationLock, "ldp_switch");
    return value && value->boolValue;
}

bool checkBlacklistedDefaultAssociation(const std::wstring&)
{
    const auto list = remoteValue(WarnedPrograms, "blacklist_progid");
    if (!list)
        return false;
    platform::Settings settings(QSettings::UserScope, "halvane", "divive");
    settings.beginGroup("6.0/Common/GrayRelease");
    if (!settings.contains("blacklist_progid"))
        settings.setValue("blacklist_progid", "1");
    const QStringList ids = currentDefault(".pdf").value_or(QStringList());
    return std::any_of(list->arrayValue.begin(), list->arrayValue.end(),
                       [&](const auto& listed) { return listed && ids.contains(listed->stringValue); });
}

void callLdpManagerFunc(const std::string& functionName, const std::vector<std::wstring>& arguments)
{
    // Never deleted, because the add-on stays loaded until the process ends.
    static auto& manager = *new QSharedPointer<QLibrary>;
    const QString folder = manager ? QString() : kpluginconfig::getPluginPath("ldpmanager", {});
    if (!folder.isEmpty())
        manager = KLibraries::holdFile(folder + '/' + krt::getLibFileName("ldpmanager"));
    if (!manager)
        return;
    QString texts;
    for (const std::wstring& argument : arguments)
        texts += QString::fromStdWString(argument) + ' ';
    KxLoggerLite::writeInfo(
        "KFileAssoHelper",
        QString("callLdpManagerFunc : %1 %2").arg(QString::fromStdString(functionName), texts));

    using Text = const wchar_t*;
    const QFunctionPointer function = manager->resolve(functionName.c_str());
    const auto text = [&](size_t index) { return arguments[index].c_str(); };
    if (!function)
        return;
    if (arguments.empty())
        function();
    else if (arguments.size() == 1)
        reinterpret_cast<void (*)(Text)>(function)(text(0));
    else if (arguments.size() == 2)
        reinterpret_cast<void (*)(Text, Text)>(function)(text(0), text(1));
    else if (arguments.size() == 3)
        reinterpret_cast<void (*)(Text, Text, Text)>(function)(text(0), text(1), text(2));
}

} // namespace corvane::KFileAssoHelper
