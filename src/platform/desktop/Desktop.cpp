/*
 * Answers questions about the desktop and opens its file manager, using the D-Bus library, Qt and
 * the installed desktop entries.
 */
#include "platform/desktop/Desktop.h"

#include "platform/desktop/DesktopBus.h"
#include "platform/desktop/DesktopEntry.h"

#include <QDesktopServices>
#include <QFileInfo>
#include <QUrl>

namespace platform {

Appearance desktopAppearance()
{
    // 0, which also stands for a missing portal, and unknown numbers end in the default case.
    switch (bus::colorScheme()) {
    case 1:
        return Appearance::Dark;
    case 2:
        return Appearance::Light;
    default:
        return Appearance::Unknown;
    }
}

bool showInFileManager(const QString& path, bool select)
{
    const QFileInfo info(path);
    if (!info.exists())
        return false;
    // If the item can't be shown over D-Bus, the code below opens the containing folder without a
    // selection.
    if (select && bus::showItem(info.absoluteFilePath()))
        return true;
    // For the folder /a/b, this opens /a/b, but /a if it should be selected.
    const bool isFolder = info.isDir() && !select;
    return QDesktopServices::openUrl(
        QUrl::fromLocalFile(isFolder ? info.absoluteFilePath() : info.absolutePath()));
}

bool opensScheme(const QString& scheme)
{
    return !programsFor("x-scheme-handler/" + scheme).isEmpty();
}

} // namespace platform
