// Does small tasks for the suite that can take longer than the program that requests them.
//     mavmisc -changeicon    lets the desktop show the icons that the user has chosen

#include "DesktopIcons.h"
#include "ui/skin/KQuillIconThemeMgr.h"

#include <QCoreApplication>
#include <QFileInfo>

#include <cstdio>

namespace {

bool changeIcons()
{
    const KQuillIconThemeMgr themes;
    if (themes.getIconTheme() == "default")
        return desktopicons::removeInstalled();
    const QFileInfo theme(themes.getIconThemePath());
    return theme.exists() && desktopicons::install(theme.isDir() ? theme.filePath() : theme.path());
}

} // namespace

int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    if (QCoreApplication::arguments().mid(1) != QStringList("-changeicon")) {
        std::fputs("usage: mavmisc -changeicon\n", stderr);
        return 2;
    }
    if (changeIcons())
        return 0;
    std::fputs("mavmisc: can't change the icons\n", stderr);
    return 1;
}
