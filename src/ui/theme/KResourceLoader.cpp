#include "ui/theme/KResourceLoader.h"

#include "core/KCoreApplication.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/cachefile/KCacheFileManager.h"
#include "ui/icons/KIconLoader.h"
#include "ui/theme/IKResourceLoaderHook.h"
#include "ui/theme/SkinNames.h"

#include <QDir>
#include <QHash>
#include <QPair>
#include <QResource>
#include <QSet>
#include <QVector>

#include <functional>
#include <vector>

namespace {

// A pack's file name and its folder.
using Pack = QPair<QString, QString>;

struct PackFile
{
    QString path;
    QString mountRoot;
    // The registered bytes, if the file comes from the merged cache.
    const uchar* data = nullptr;
};

// Returns the files of this process that loaders with a duplication check have registered.
QSet<QString>& filesOfTheProcess()
{
    static QSet<QString> files;
    return files;
}

QVector<PackFile> filesOfPack(const Pack& pack)
{
    const auto& [name, root] = pack;
    QVector<PackFile> files;
    if (name.isEmpty())
        return files;
    // Qt also finds mounted resources at the root, so the files that belong there come first.
    if (!root.isEmpty())
        files.append({root + '/' + name, QString()});
    for (const QString& language : krt::i18n::languages(1, true)) {
        const QString folder = root.isEmpty() ? krt::dirs::language(language) : root + '/' + language;
        if (!folder.isEmpty() && QDir(folder).exists())
            files.append({folder + '/' + name, "/mui/" + language});
    }
    return files;
}

KCacheFileManager* cacheFileManager()
{
    const auto* application = corvane::application();
    return application ? application->getCacheFileManager() : nullptr;
}

// Returns whether the file is read through the merged cache. If the settings say so, all files are, except
// those of downloaded skins.
bool comesFromCache(const QString& path)
{
    if (krt::KCommonSettings().value("IsOnlyCheckSkinItemsPath", 0).toInt() == 0)
        return KCacheFileManager::isEnableMerge(path, true);
    const QString downloads = corvane::downloadedSkinsFolder();
    return !QDir::cleanPath(QDir().absoluteFilePath(path)).startsWith(QDir::cleanPath(downloads) + '/');
}

bool registerFile(PackFile& file)
{
    KCacheFileManager* cache = cacheFileManager();
    if (!cache || !comesFromCache(file.path))
        return QResource::registerResource(file.path, file.mountRoot);
    file.data = reinterpret_cast<const uchar*>(cache->getFileCache(file.path).data);
    return file.data && QResource::registerResource(file.data, file.mountRoot);
}

bool unregisterFile(const PackFile& file)
{
    return file.data ? QResource::unregisterResource(file.data, file.mountRoot)
                     : QResource::unregisterResource(file.path, file.mountRoot);
}

// Unregisters the file when the application's cache, which owns its bytes, is deleted.
void unregisterWithCache(const PackFile& file)
{
    const auto withdraw = [file] {
        unregisterFile(file);
        filesOfTheProcess().remove(file.path);
    };
    if (KCacheFileManager* const cache = cacheFileManager())
        QObject::connect(cache, &QObject::destroyed, withdraw);
    else
        withdraw();
}

void logResult(const QString& what, const PackFile& file, bool ok)
{
    const QString line = what + " res: key=%1, root=%2, ok=%3.";
    KxLoggerLite::writeInfo("vuvizi", line.arg(file.path, file.mountRoot, QString::number(int(ok))));
}

} // namespace

class KResourceLoader::Private
{
public:
    bool registerPack(const Pack& pack);
    void unregisterPack(const Pack& pack);
    void unregisterAll();
    void tellHooks(const std::function<void(IKResourceLoaderHook&)>& tell) const;

    QHash<Pack, QVector<PackFile>> registeredPacks;
    QSet<QString> loadedFiles;
    QVector<Pack> pendingPacks;
    bool building = false;
    bool duplicationCheck = false;

    KIconLoader* iconLoader = nullptr; // a child of the resource loader
    std::vector<std::weak_ptr<IKResourceLoaderHook>> hooks;
};

bool KResourceLoader::Private::registerPack(const Pack& pack)
{
    const krt::PerfMethodSpan span("KResourceLoader::registerRes");
    bool anyRegistered = false;
    for (PackFile& file : filesOfPack(pack)) {
        if (duplicationCheck && filesOfTheProcess().contains(file.path))
            continue;
        const bool ok = registerFile(file);
        logResult("Reg", file, ok);
        if (!ok)
            continue;
        anyRegistered = true;
        registeredPacks[pack].append(file);
        loadedFiles.insert(file.path);
        if (duplicationCheck)
            filesOfTheProcess().insert(file.path);
    }
    return anyRegistered;
}

// Also removes the files from the list, because Qt counts registrations, and unregistering a file again would
// affect other loaders.
void KResourceLoader::Private::unregisterPack(const Pack& pack)
{
    const krt::PerfMethodSpan span("KResourceLoader::unregisterRes");
    for (const PackFile& file : registeredPacks.take(pack)) {
        const bool ok = unregisterFile(file);
        logResult("Unreg", file, ok);
        loadedFiles.remove(file.path);
        if (!ok) {
            const QString line =
                "Unable to unregister resource of `%1`, but it was removed from `m_loadedRcc`.";
            KxLoggerLite::writeWarning("vuvizi", line.arg(file.path));
        } else if (duplicationCheck) {
            filesOfTheProcess().remove(file.path);
        }
    }
}

void KResourceLoader::Private::unregisterAll()
{
    for (const Pack& pack : registeredPacks.keys())
        unregisterPack(pack);
}

void KResourceLoader::Private::tellHooks(const std::function<void(IKResourceLoaderHook&)>& tell) const
{
    // Copied, because a hook may remove itself.
    const auto current = hooks;
    for (const auto& weakHook : current) {
        if (const auto hook = weakHook.lock())
            tell(*hook);
    }
}

IKResourceLoader::~IKResourceLoader() = default;

KResourceLoader::KResourceLoader(QObject* parent)
    : QObject(parent)
    , d(new Private)
{
    const krt::PerfMethodSpan span("KResourceLoader::KResourceLoader");
    d->iconLoader = new KIconLoader(this);
    krt::i18n::initMuiResource();
}

// Leaves the packs registered, because other loaders of the process have skipped them.
KResourceLoader::~KResourceLoader()
{
    for (const QVector<PackFile>& files : qAsConst(d->registeredPacks)) {
        for (const PackFile& file : files) {
            if (file.data)
                unregisterWithCache(file);
        }
    }
}

bool KResourceLoader::addResource(const QString& pack, const QString& root)
{
    if (pack.isEmpty() && root.isEmpty())
        return false;
    if (!d->building)
        return d->registerPack({pack, root});
    if (!d->pendingPacks.contains({pack, root}))
        d->pendingPacks.append({pack, root});
    return true;
}

void KResourceLoader::removeResource(const QString& pack, const QString& root)
{
    if (d->building)
        d->pendingPacks.removeAll({pack, root});
    else
        d->unregisterPack({pack, root});
}

bool KResourceLoader::isHasResource(const QString& pack, const QString& root)
{
    const QVector<PackFile> files = filesOfPack({pack, root});
    return std::any_of(files.begin(), files.end(),
                       [this](const PackFile& file) { return d->loadedFiles.contains(file.path); });
}

void KResourceLoader::term()
{
    d->unregisterAll();
}

void KResourceLoader::setResourceBuilding(bool building)
{
    d->building = building;
}

void KResourceLoader::setResourceDuplicationCheck(bool check)
{
    d->duplicationCheck = check;
}

void KResourceLoader::refreshResource()
{
    const krt::PerfMethodSpan span("KResourceLoader::refreshStyleResource");
    d->unregisterAll();
    for (const Pack& pack : qAsConst(d->pendingPacks))
        d->registerPack(pack);
    d->pendingPacks.clear();
}

QIcon KResourceLoader::getIcon(const QString& name, DimensionType dimension)
{
    d->tellHooks([&](IKResourceLoaderHook& hook) { hook.getIcon(name); });
    return d->iconLoader->getIcon(name, {}, dimension);
}

QIcon KResourceLoader::getIconEx(const QString& name, bool changePngBaseColor)
{
    d->tellHooks([&](IKResourceLoaderHook& hook) { hook.getIconEx(name); });
    return d->iconLoader->getIconEx(name, changePngBaseColor);
}

QIcon KResourceLoader::getIconBias(const QString& name, const QHash<QString, QColor>& colors)
{
    d->tellHooks([&](IKResourceLoaderHook& hook) { hook.getIconBias(name, colors); });
    return d->iconLoader->getIcon(name, colors, DimensionNone);
}

QString KResourceLoader::getIconName(const QIcon& icon) const
{
    return d->iconLoader->getIconName(icon);
}

IconType KResourceLoader::getIconType(const QIcon& icon) const
{
    return d->iconLoader->getIconType(icon);
}

QIcon KResourceLoader::cloneIcon(const QIcon& icon)
{
    return d->iconLoader->cloneIcon(icon);
}

void KResourceLoader::removeIcon(const QString& name)
{
    d->iconLoader->removeFromIconPool(name);
}

bool KResourceLoader::isNeedScaledIcon() const
{
    return false;
}

void KResourceLoader::setIconSkinGetter(IKSkinIconColorGetter* getter)
{
    d->iconLoader->setIconSkinGetter(getter);
}

void KResourceLoader::adjustIconColor(qint64 cacheKey, QHash<QString, QColor>& colors,
                                      const QString& colorName)
{
    d->iconLoader->adjustIconColor(cacheKey, colors, colorName);
}

void KResourceLoader::addIconSearchDir(IconType type, const QString& folder)
{
    d->iconLoader->addIconSearchDir(type, folder);
}

void KResourceLoader::removeIconSearchDir(IconType type, const QString& folder)
{
    d->iconLoader->removeIconSearchDir(type, folder);
}

bool KResourceLoader::hasIconSearchDir(IconType type, const QString& folder) const
{
    return d->iconLoader->hasIconSearchDir(type, folder);
}

const QVector<QPair<QString, QString>>& KResourceLoader::getIconSearchDir() const
{
    return d->iconLoader->getIconSearchDir();
}

void KResourceLoader::addIconSubPackageDirs(const QString& package, const QStringList& folders)
{
    d->iconLoader->addSubPackageDirs(package, folders);
}

void KResourceLoader::removeIconSubPackageDirs(const QString& package)
{
    d->iconLoader->removeSubPackageDirs(package);
}

const QHash<QString, QStringList>& KResourceLoader::getIconSubPackageDirs() const
{
    return d->iconLoader->getSubPackageDirs();
}

bool KResourceLoader::addIconFlushItem(const QString& iconName, const QString& skinName,
                                       const QString& version, const QString& settingsPath)
{
    return d->iconLoader->addCacheFlushItem(iconName, skinName, version, settingsPath);
}

bool KResourceLoader::removeIconFlushItem(const QString& iconName, const QString& skinName)
{
    return d->iconLoader->removeCacheFlushItem(iconName, skinName);
}

void KResourceLoader::resetDeviceDependentResources()
{
    d->iconLoader->resetDeviceDependentResources();
}

void KResourceLoader::retrieveIconStatistics(uint& icons, uint& cacheUses, uint& cacheStores,
                                             uint& packages) const
{
    d->iconLoader->retrieveIconStatistics(icons, cacheUses, cacheStores, packages);
}

void KResourceLoader::installHook(const std::shared_ptr<IKResourceLoaderHook>& hook)
{
    d->hooks.push_back(hook);
}

void KResourceLoader::removeHook(const std::shared_ptr<IKResourceLoaderHook>& hook)
{
    const auto found = std::find_if(d->hooks.begin(), d->hooks.end(),
                                    [&](const auto& weakHook) { return weakHook.lock() == hook; });
    if (found != d->hooks.end())
        d->hooks.erase(found);
}

void KResourceLoader::setIconColors(const QHash<QString, QColor>& colors)
{
    d->iconLoader->setSkinColors(colors);
}

void KResourceLoader::setupIconLoader(const QVector<QPair<QString, QString>>& searchDirs,
                                      const QMultiHash<QString, QPair<QString, QString>>& relativeDirs,
                                      bool pngPriority)
{
    const krt::PerfMethodSpan span("KResourceLoader::setupIconLoader");
    d->iconLoader->setup(searchDirs, relativeDirs, pngPriority);
}

void KResourceLoader::updateIconCachePaths(const QStringList& paths, const QString& skinName)
{
    const krt::PerfMethodSpan span("KResourceLoader::updateIconCachePaths");
    d->iconLoader->updateCache(paths, skinName);
}

void KResourceLoader::resetIconLoader()
{
    d->iconLoader->reset();
}

#include "moc_KResourceLoader.cpp"
