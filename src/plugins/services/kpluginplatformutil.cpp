#include "plugins/services/kpluginplatformutil.h"

#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"

#include <QDir>

namespace kpluginplatformutil {

namespace {

QString productName()
{
    static const QString name = krt::kcmc::value("PluginPlatformProductName", "value");
    return name.isEmpty() ? QStringLiteral("vek") : name;
}

QString localFolder(const QString& name)
{
    return QStringList{krt::dirs::halvaneHome(), productName(), "addons", name, platformTag()}.join('/');
}

QString folderOf(PluginPlatformPath kind)
{
    switch (kind) {
    case PluginPlatformPath::FrameworksAddons:
        return krt::dirs::frameworks("addons");
    case PluginPlatformPath::ResourcesAddons:
        return krt::dirs::resources("addons");
    case PluginPlatformPath::ListV3:
        return localFolder("listV3") + '/' + krt::info::version();
    case PluginPlatformPath::Pool:
        return localFolder("pool");
    case PluginPlatformPath::Data:
        return localFolder("data");
    }
    return {};
}

QString siteFolder()
{
    return QStringList{"/plugin", productName(), "addons/list", platformTag(), krt::info::version()}.join(
        '/');
}

} // namespace

QString platformTag()
{
    return QStringLiteral("win-x64");
}

QString projectKey()
{
    return productName() + '-' + platformTag();
}

QString getAbsolutePluginPlatformPath(const PluginPlatformPath& kind, bool create)
{
    const QString folder = folderOf(kind);
    if (create && !folder.isEmpty())
        QDir().mkpath(folder);
    return folder;
}

QString getPlgxIndexIniSourceSitePath()
{
    return siteFolder() + "/_plgpack/index.ini";
}

QString getIdleIndexIniSourceSitePath()
{
    return siteFolder() + "/index.ini";
}

bool isForbidDispatchPluginPlatform()
{
    return !krt::kcmc::support("PluginsPlatformV2");
}

bool isSupportOnlinePlugin()
{
    return krt::kcmc::support("OnlineModePlugin");
}

} // namespace kpluginplatformutil
