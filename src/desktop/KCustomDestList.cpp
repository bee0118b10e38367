#include "desktop/KCustomDestList.h"

#include "platform/CommandLine.h"
#include "platform/WholeFile.h"
#include "platform/desktop/DesktopEntry.h"

#include <QFile>
#include <QFileInfo>
#include <QStandardPaths>

#include <algorithm>
#include <optional>
#include <vector>

using platform::DesktopEntry;

namespace {

// Marks launchers that were created by this class and not by the user.
const QString Mark = QStringLiteral("X-Corvane-JumpList");

// Returns the launcher that was installed, or a simple one if there is only the program. Returns nothing if
// there is no program either.
std::optional<DesktopEntry> installedEntry(const QString& file, const QString& own, const QString& program)
{
    for (const QString& path : QStandardPaths::locateAll(QStandardPaths::ApplicationsLocation, file)) {
        if (path == own)
            continue;
        if (const auto entry = DesktopEntry::read(path))
            return entry;
    }
    if (!QFile::exists(program))
        return std::nullopt;
    DesktopEntry entry;
    entry.setValue("Type", "Application");
    entry.setValue("Name", program.section('/', -1));
    entry.setCommand({program});
    return entry;
}

// Adds the user's launcher to the folder's list of programs for each type of file, because it hides the
// installed one, which has the same name. Also adds the programs from the lists of all folders, so that the
// default program stays the same.
void listForItsTypes(const DesktopEntry& entry, const QFileInfo& launcher)
{
    const QString part = "MIME Cache";
    const QString path = launcher.path() + "/mimeinfo.cache";
    const platform::WholeFileLock lock(path);
    DesktopEntry own = DesktopEntry::read(path).value_or(DesktopEntry());
    QStringList types = entry.list("MimeType");
    const auto isListed = [&](const QString& type) {
        return own.list(type, part).contains(launcher.fileName());
    };
    types.erase(std::remove_if(types.begin(), types.end(), isListed), types.end());
    if (types.isEmpty())
        return;
    std::vector<DesktopEntry> lists;
    for (const QString& list :
         QStandardPaths::locateAll(QStandardPaths::ApplicationsLocation, "mimeinfo.cache"))
        lists.push_back(DesktopEntry::read(list).value_or(DesktopEntry()));
    for (const QString& type : std::as_const(types)) {
        QStringList programs;
        for (const DesktopEntry& list : lists)
            programs << list.list(type, part);
        programs << launcher.fileName();
        programs.removeDuplicates();
        own.setList(type, programs, part);
    }
    own.write(path);
}

} // namespace

KCustomDestList::KCustomDestList(const QString& appId)
    : m_appId(appId)
{}

QString KCustomDestList::path() const
{
    return QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation) + '/' + m_appId +
           ".desktop";
}

bool KCustomDestList::commitList() const
{
    const auto own = DesktopEntry::read(path());
    if (m_appId.isEmpty() || (own && own->value(Mark).isEmpty()))
        return false;
    const auto installed = installedEntry(m_appId + ".desktop", path(), program);
    if (!installed) {
        deleteList();
        return false;
    }
    DesktopEntry entry = *installed;
    QStringList actions;
    const auto add = [&](const KCustomDestItem& item, const QString& id) {
        const QString part = "Desktop Action " + id;
        entry.removePart(part);
        entry.setValue("Name", item.title, part);
        entry.setValue("Icon", QFile::exists(item.iconPath) ? item.iconPath : QString(), part);
        entry.setValue("X-Corvane-IconPath", item.iconPath, part);
        entry.setCommand(QStringList(item.exe) + platform::splitCommandLine(item.arguments), part);
        entry.setValue("X-Corvane-Description", item.description, part);
        entry.setValue("X-Corvane-Arguments", item.arguments, part);
        entry.setValue("X-Corvane-IconIndex", QString::number(item.iconIndex), part);
        actions << id;
    };
    for (int i = 0; i < recent.size(); ++i)
        add(recent[i], QString("recent%1").arg(i + 1));
    for (int i = 0; i < tasks.size(); ++i)
        add(tasks[i], QString("new%1").arg(i + 1));
    for (const QString& action : entry.list("Actions")) {
        if (!actions.contains(action))
            actions << action;
    }
    entry.setList("Actions", actions);
    entry.setValue(Mark, "true");
    listForItsTypes(entry, path());
    return entry.write(path());
}

bool KCustomDestList::deleteList() const
{
    const auto own = DesktopEntry::read(path());
    return own && !own->value(Mark).isEmpty() && QFile::remove(path());
}
