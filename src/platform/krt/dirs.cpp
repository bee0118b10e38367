#include "platform/krt/dirs.h"

#include "platform/PathInside.h"
#include "platform/krt/info.h"
#include "platform/krt/installation.h"
#include "platform/krt/product.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QStandardPaths>

#include <algorithm>
#include <climits>

#include <dlfcn.h>
#include <link.h>

namespace krt::dirs {

namespace {

QString findLibraryFolder()
{
    // dladdr() would also search for the function's name, which takes long in a large library.
    dl_find_object library;
    if (::_dl_find_object(reinterpret_cast<void*>(&app), &library) != 0 || !library.dlfo_link_map)
        return app();
    return QFileInfo(QFile::decodeName(library.dlfo_link_map->l_name)).canonicalPath();
}

// Returns the folder from which this library was loaded.
const QString& libraryFolder()
{
    static const QString folder = findLibraryFolder();
    return folder;
}

// In an installation, "lib/corvane" is beside the library. In a build folder, everything is in one folder.
QString findFrameworks()
{
    const QString& folder = libraryFolder();
    return QFileInfo(folder + "/corvane").isDir() ? folder + "/corvane" : folder;
}

// "share/" is beside "lib/". On systems with several architectures, the library is in "lib/<architecture>/".
QString findResources()
{
    const QString& folder = libraryFolder();
    for (const char* way : {"/../share/corvane", "/../../share/corvane"}) {
        if (QFileInfo(folder + way).isDir())
            return QDir::cleanPath(folder + way);
    }
    return QDir::cleanPath(folder + "/../share/corvane");
}

// Returns the path of a program of the suite. key is its name in the product file.
QString installedProgram(const char* key)
{
    const QString name = product::value("Product", key).toString();
    const QString path = app() + '/' + name;
    return !name.isEmpty() && QFileInfo(path).isExecutable() ? path : QString();
}

QString inside(const QString& folder, const QString& subPath, bool* exists)
{
    const QString path = subPath.isEmpty() ? folder : folder + '/' + subPath;
    if (exists)
        *exists = QFileInfo::exists(path);
    return path;
}

} // namespace

QString app()
{
    static const QString folder = QFileInfo(QFileInfo("/proc/self/exe").symLinkTarget()).path();
    return folder;
}

QString frameworks(const QString& subPath, bool* exists)
{
    static const QString folder = findFrameworks();
    return inside(folder, subPath, exists);
}

QString resources(const QString& subPath, bool* exists)
{
    static const QString folder = findResources();
    return inside(folder, subPath, exists);
}

QString language(const QString& code)
{
    bool exists = false;
    const QString path = resources("mui/" + code, &exists);
    return exists && !code.isEmpty() ? path : QString();
}

QString halvaneHome()
{
    return QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/Halvane";
}

QString localHalvaneHome()
{
    return localData() + "/Halvane";
}

// Returns XDG_STATE_HOME, which Qt doesn't support yet. Like for every XDG folder, a relative path must be
// ignored.
QString localData()
{
    const QString folder = qEnvironmentVariable("XDG_STATE_HOME");
    return QDir::isAbsolutePath(folder) ? folder : QDir::homePath() + "/.local/state";
}

QString addons(const QString& kind)
{
    return halvaneHome() + '/' + product::pluginPlatformName() + "/addons/" + kind + '/' + info::PlatformTag;
}

bool isValidPath(const QString& path)
{
    const QByteArray name = QFile::encodeName(path);
    const QList<QByteArray> parts = name.split('/');
    return !name.contains('\0') && name.size() < PATH_MAX &&
           std::all_of(parts.begin(), parts.end(),
                       [](const QByteArray& part) { return part.size() <= NAME_MAX; });
}

bool inBlackDownloadDir(const QString& path)
{
    return !inPluginDownloadDir(path) &&
           (platform::liesInside(path, frameworks()) || platform::liesInside(path, resources()) ||
            (isInstalledProgram() && platform::liesInside(path, app())));
}

bool inPluginDownloadDir(const QString& path)
{
    return platform::liesInside(path, addons("pool"));
}

bool inJsAddonsDir(const QString& path)
{
    const QString home = halvaneHome() + '/' + product::pluginPlatformName();
    return platform::liesInside(path, home + "/jsaddons") || platform::liesInside(path, home + "/webaddons");
}

bool runsByItself(const QString& path)
{
    const QString home = QDir::homePath() + '/';
    const QString configuration =
        QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + '/';
    const QString data = QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + '/';
    const std::pair<const QString&, QStringList> places[] = {
        {home, {".ssh",     ".profile",  ".bash_profile", ".bash_login",     ".bash_logout", ".bash_aliases",
                ".bashrc",  ".zshenv",   ".zprofile",     ".zshrc",          ".zlogin",      ".zlogout",
                ".kshrc",   ".cshrc",    ".tcshrc",       ".login",          ".logout",      ".xprofile",
                ".xinitrc", ".xsession", ".xsessionrc",   ".pam_environment"}},
        {configuration,
         // The last one belongs to the suite: its files define which pages are trusted.
         {"autostart", "autostart-scripts", "environment.d", "fish", "openbox", "plasma-workspace", "systemd",
          "zsh", "corvane"}},
        {data, {"applications", "dbus-1", "systemd"}},
    };
    for (const auto& [folder, names] : places) {
        for (const QString& name : names) {
            if (platform::liesInside(path, folder + name))
                return true;
        }
    }
    const QString suffix = QFileInfo(path).suffix().toLower();
    return suffix == "desktop" || suffix == "kdelnk";
}

bool isFileFormatSafe(const QString& path)
{
    // A desktop entry runs the command in it. For the other types, installed programs run them.
    static const QStringList programs = {"desktop", "kdelnk", "appimage", "jar", "jnlp", "exe", "msi", "bat"};
    return !programs.contains(QFileInfo(path).suffix().toLower());
}

QString launchPath()
{
    return app();
}

QString diviveHome()
{
    return halvaneHome() + "/Divive";
}

QString diviveData(bool allUsers)
{
    if (allUsers)
        return QStandardPaths::standardLocations(QStandardPaths::GenericDataLocation).last() +
               "/Halvane/Divive";
    return diviveHome();
}

QString launchExePath()
{
    return installedProgram("Launcher");
}

QString compactLaunchExePath()
{
    return installedProgram("CompactLauncher");
}

QString backgroundHostExePath()
{
    return installedProgram("BackgroundHost");
}

QString updaterExePath()
{
    return installedProgram("Updater");
}

QString utility()
{
    return diviveHome() + "/utility";
}

QChar separator()
{
    return '/';
}

} // namespace krt::dirs
