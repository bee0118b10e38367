#include "plugins/instance/PluginFolders.h"

#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "platform/krt/product.h"
#include "plugins/instance/AttributeFile.h"
#include "runtime/FunctionLog.h"

#include <QCoreApplication>
#include <QDir>
#include <QRegularExpression>

namespace corvane {

QString getPluginRelativeDir(int kind, const QString& name)
{
    const auto folder = [](const char* list) {
        return QString("/addons/%1/%2").arg(QLatin1String(list), QLatin1String(krt::info::PlatformTag));
    };
    switch (kind) {
    case PluginFolder_ApplicationList:
        return folder("list") + '/' + krt::info::version() + '/' +
               (name.isEmpty() ? QCoreApplication::applicationName() : name);
    case PluginFolder_List:
        return folder("list") + '/' + krt::info::version();
    case PluginFolder_Pool:
        return folder("pool");
    case PluginFolder_Data:
        return folder("data");
    case PluginFolder_Installed:
        return "/addons";
    case PluginFolder_ChannelList:
        return folder("listV2") + '/' + krt::info::version();
    default:
        return QString();
    }
}

QString getPluginDirPath(int kind, bool create, const QString& name)
{
    const QString folder = getPluginRelativeDir(kind, name);
    if (folder.isEmpty())
        return QString();
    const QString base = kind == PluginFolder_Installed
                             ? krt::dirs::frameworks()
                             : krt::dirs::halvaneHome() + '/' + krt::product::pluginPlatformName();
    if (create)
        platform::makeUserFolder(base + folder);
    return base + folder;
}

} // namespace corvane

QString versionStoragePath(const QString& name, const QString& version, bool isSetup)
{
    if (!platform::isPlainFileName(name) || (!isSetup && !platform::isPlainFileName(version)))
        return QString();
    const int kind = isSetup ? corvane::PluginFolder_Installed : corvane::PluginFolder_Pool;
    return corvane::getPluginDirPath(kind, false) + '/' + name + (isSetup ? QString() : '_' + version);
}

QString installedResourcePath(const QString& name)
{
    return platform::isPlainFileName(name) ? krt::dirs::resources("addons/" + name) : QString();
}

QString installedLibrary(const QString& plugin, const QString& library)
{
    const QString folder = krt::pluginconfig::getPluginPath(plugin, QString());
    const QString path = folder + '/' + krt::getLibFileName(library.isEmpty() ? plugin : library);
    return !folder.isEmpty() && QFileInfo(path).isFile() ? path : QString();
}

bool isSetupPluginDll(const QString& plugin)
{
    QString library = installedLibrary(plugin);
    if (library.isEmpty() && platform::isPlainFileName(plugin))
        library = krt::dirs::frameworks(krt::getLibFileName(plugin));
    const bool isThere = QFileInfo(library).isFile();
    if (isThere)
        FunctionLog("kpluginmgr").info(__func__, "curr plugin is setupplugin: " + library);
    return isThere;
}

QStringList downloadedVersions(const QString& name)
{
    static const QRegularExpression version("^\\d+(\\.\\d+){3}$");
    const QDir pool(corvane::getPluginDirPath(corvane::PluginFolder_Pool, false));
    QStringList versions;
    // The folders of a plug-in "chart_tools" also begin with "chart_", but don't belong to "chart".
    for (const QString& folder : pool.entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Unsorted)) {
        const QString rest = folder.mid(name.size() + 1);
        if (folder.startsWith(name + '_') && version.match(rest).hasMatch() &&
            QFile::exists(pool.filePath(folder + '/' + AttributeFileName)))
            versions << rest;
    }
    return versions;
}
