#include "plugins/services/kpluginplatformutil.h"

#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"

namespace kpluginplatformutil {

namespace {

QString folderOf(PluginPlatformPath kind)
{
    switch (kind) {
    case PluginPlatformPath::FrameworksAddons:
        return krt::dirs::frameworks("addons");
    case PluginPlatformPath::ResourcesAddons:
        return krt::dirs::resources("addons");
    case PluginPlatformPath::ListV3:
        return krt::dirs::addons("listV3") + '/' + krt::info::version();
    case PluginPlatformPath::Pool:
        return krt::dirs::addons("pool");
    case PluginPlatformPath::Data:
        return krt::dirs::addons("data");
    }
    return {};
}

QString siteFolder()
{
    return QStringList{"/plugin", krt::product::pluginPlatformName(), "addons/list", platformTag(),
                       krt::info::version()}
        .join('/');
}

} // namespace

QString platformTag()
{
    return krt::info::PlatformTag;
}

QString projectKey()
{
    return krt::product::pluginPlatformName() + '-' + platformTag();
}

QString getAbsolutePluginPlatformPath(const PluginPlatformPath& kind, bool create)
{
    const QString folder = folderOf(kind);
    if (create && !folder.isEmpty())
        platform::makeUserFolder(folder);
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
