#include "desktop/KCustomDestList.h"

#include "platform/CommandLine.h"
#include "platform/desktop/DesktopEntry.h"

#include <QFile>
#include <QStandardPaths>

#include <optional>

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
    return entry.write(path());
}

bool KCustomDestList::deleteList() const
{
    const auto own = DesktopEntry::read(path());
    return own && !own->value(Mark).isEmpty() && QFile::remove(path());
}
