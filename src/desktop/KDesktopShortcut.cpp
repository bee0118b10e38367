#include "desktop/KDesktopShortcut.h"

#include "core/Launching.h"
#include "platform/CommandLine.h"
#include "platform/desktop/DesktopEntry.h"
#include "platform/kbase/IUnknown.h"
#include "runtime/KxLoggerLite.h"

#include <QFile>
#include <QFileInfo>
#include <QStandardPaths>

using platform::DesktopEntry;

namespace {

constexpr char Tag[] = "KDesktopShortcut";
const QString Ending = QStringLiteral(".desktop");
// The keys for the caller's original values, which are returned when the shortcut is read.
const QString Arguments = QStringLiteral("X-Corvane-Arguments");
const QString IconIndex = QStringLiteral("X-Corvane-IconIndex");

QString withEnding(QString path)
{
    if (path.endsWith(".lnk", Qt::CaseInsensitive))
        path.chop(4);
    return path.endsWith(Ending) ? path : path + Ending;
}

QString pathOf(const QString& nameOrPath)
{
    if (nameOrPath.contains('/'))
        return withEnding(nameOrPath);
    return QStandardPaths::writableLocation(QStandardPaths::DesktopLocation) + '/' + withEnding(nameOrPath);
}

// Sets error to the failed step and returns false.
bool fail(const char* operation, const char* step, QString& error)
{
    error = QString("%1,HRESULT=%2").arg(step).arg(E_FAIL);
    KxLoggerLite::writeWarning(Tag, QString("%1 %2").arg(operation, error));
    return false;
}

} // namespace

bool KDesktopShortcut::createDesktopShortCut(const QString& target, const QString& arguments,
                                             const QString& folder, const QString& iconPath,
                                             const QString& description, const QString& linkPath,
                                             int iconIndex, QString& error)
{
    const char* const operation = "createDesktopShortCut";
    if (target.isEmpty())
        return fail(operation, "SetPath", error);
    const QString path = pathOf(linkPath);
    DesktopEntry entry;
    entry.setValue("Type", "Application");
    entry.setValue("Name", QFileInfo(path).completeBaseName());
    entry.setValue("Comment", description);
    entry.setValue("Icon", iconPath);
    entry.setValue("Path", folder);
    entry.setCommand(QStringList(target) + platform::splitCommandLine(arguments));
    entry.setValue(Arguments, arguments);
    entry.setValue(IconIndex, QString::number(iconIndex));
    if (linkPath.isEmpty() || !entry.write(path))
        return fail(operation, "Save", error);
    KxLoggerLite::writeInfo(Tag, "createDesktopShortCut success");
    return true;
}

bool KDesktopShortcut::deleteDesktopShortcut(const QString& nameOrPath)
{
    const QString path = pathOf(nameOrPath);
    if (!QFile::exists(path)) {
        KxLoggerLite::writeWarning(Tag, QString("deleteDesktopShortcut, %1 no exist").arg(path));
        return false;
    }
    return DesktopEntry::read(path) && QFile::remove(path);
}

bool KDesktopShortcut::resolveDesktopShortcut(const QString& nameOrPath, QString& target, QString& arguments,
                                              QString& iconPath, int& iconIndex, QString& error)
{
    const char* const operation = "resolveDesktopShortcut";
    const QString path = pathOf(nameOrPath);
    if (!QFile::exists(path)) {
        error = "not find file";
        KxLoggerLite::writeWarning(Tag, QString("%1 %2").arg(operation, error));
        return false;
    }
    const auto entry = DesktopEntry::read(path);
    if (!entry)
        return fail(operation, "Load", error);
    const QStringList command = entry->command();
    if (command.isEmpty())
        return fail(operation, "GetPath", error);
    target = command[0];
    arguments = entry->value(Arguments);
    if (arguments.isEmpty()) // created by another program
        arguments = corvane::joinCommandLineParam(command.mid(1));
    iconPath = entry->value("Icon");
    iconIndex = entry->value(IconIndex).toInt();
    KxLoggerLite::writeInfo(Tag, "resolveDesktopShortcut success");
    return true;
}
