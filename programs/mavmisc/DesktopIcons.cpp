#include "DesktopIcons.h"

#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"

#include <QDir>
#include <QDirIterator>
#include <QRegularExpression>
#include <QStandardPaths>

#include <filesystem>

namespace desktopicons {

namespace {

QString iconFolder()
{
    return QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/icons/hicolor";
}

// Returns the path of the list of installed icons, with one path per line.
QString listPath()
{
    return krt::dirs::diviveData() + "/installed-icons.txt";
}

// Returns the theme's icons by their paths, such as "48x48/apps/vek.png". Desktops only read folders with
// these names.
QStringList iconsIn(const QString& themeFolder)
{
    static const QRegularExpression place(R"(^(\d+x\d+(@\d+)?|scalable|symbolic)/.+\.(png|svg|xpm)$)");
    QStringList icons;
    for (QDirIterator file(themeFolder, QDir::Files, QDirIterator::Subdirectories); file.hasNext();) {
        const QString name = QDir(themeFolder).relativeFilePath(file.next());
        if (place.match(name).hasMatch())
            icons << name;
    }
    return icons;
}

// Updates the modification time of the whole folder, by which desktops notice new icons.
void tellDesktop()
{
    std::error_code error;
    std::filesystem::last_write_time(QFile::encodeName(iconFolder()).toStdString(),
                                     std::filesystem::file_time_type::clock::now(), error);
}

} // namespace

bool install(const QString& themeFolder)
{
    const QStringList icons = iconsIn(themeFolder);
    if (icons.isEmpty() || !removeInstalled() || !platform::makeUserFolder(iconFolder()))
        return false;
    QStringList free;
    for (const QString& icon : icons) {
        const QString path = platform::pathInside(iconFolder(), icon);
        if (!path.isEmpty() && !QFileInfo::exists(path))
            free << icon;
    }
    // Writes the list first, so that all icons can be removed, even after an interruption.
    if (!platform::writeWholeFile(listPath(), free.join('\n').toUtf8()))
        return false;
    bool areAllThere = true;
    for (const QString& icon : free) {
        const QString path = iconFolder() + '/' + icon;
        areAllThere &=
            platform::makeUserFolder(QFileInfo(path).path()) && QFile::copy(themeFolder + '/' + icon, path);
    }
    tellDesktop();
    return areAllThere;
}

bool removeInstalled()
{
    QFile list(listPath());
    if (!list.exists())
        return true;
    if (!list.open(QFile::ReadOnly))
        return false;
    bool areAllGone = true;
    for (const QString& icon : QString::fromUtf8(list.readAll()).split('\n', Qt::SkipEmptyParts)) {
        const QString path = platform::pathInside(iconFolder(), icon);
        areAllGone &= path.isEmpty() || !QFileInfo::exists(path) || QFile::remove(path);
    }
    tellDesktop();
    return areAllGone && list.remove();
}

} // namespace desktopicons
