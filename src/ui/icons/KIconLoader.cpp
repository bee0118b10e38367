#include "ui/icons/KIconLoader.h"

#include "platform/Settings.h"
#include "ui/icons/IKSkinIconColorGetter.h"
#include "ui/icons/IconFolders.h"
#include "ui/icons/KCacheSkinMuiSource.h"
#include "ui/icons/KIconObj.h"

#include <QDir>
#include <QMap>

#include <algorithm>
#include <unordered_map>

namespace {

constexpr int UsualMostNames = 4000;
// Each requested name is stored, and pages can request any. No icon has a longer one.
constexpr int LongestName = 1000;

// Returns the file extension of a type, or an empty string if it has no folders.
QString extensionOf(IconType type)
{
    if (type == IconTypePng)
        return "png";
    return type == IconTypeSvg ? "svg" : QString();
}

// Adds the search path with which icon engines find resources.
void mapResources()
{
    if (!QDir::searchPaths("res").contains(":"))
        QDir::addSearchPath("res", ":");
}

QString settingsKey(const QString& iconName, const QString& skinName)
{
    return iconName + "##" + (skinName.isEmpty() ? "default" : skinName);
}

} // namespace

class KIconLoader::Private
{
public:
    // An icon that must be loaded from its files once for a skin.
    struct FlushItem
    {
        QString version;
        QString settingsPath;
    };

    KIconObj* recordOf(qint64 cacheKey) const
    {
        const auto found = recordsByKey.find(cacheKey);
        return found == recordsByKey.end() ? nullptr : found->second.get();
    }

    KIconObj* keep(KIconEngine* engine)
    {
        auto record = std::make_unique<KIconObj>(engine);
        KIconObj* kept = record.get();
        recordsByKey[kept->icon.cacheKey()] = std::move(record);
        return kept;
    }

    // Removes the record. Other code may still use the icon, even longer than the loader exists, but without
    // a cache.
    void release(const KIconObj* record)
    {
        takeCacheBack(record);
        recordsByKey.erase(record->icon.cacheKey());
    }

    // Removes unused icons. There can be many, because pages can request any name and any list of names.
    void forgetUnused()
    {
        for (auto named = recordsByName.begin(); named != recordsByName.end();) {
            const KIconObj* const record = *named;
            const bool isUsed = !record->icon.isDetached();
            named = isUsed ? std::next(named) : recordsByName.erase(named);
            if (!isUsed)
                release(record);
        }
        mostNames = std::max(UsualMostNames, 2 * recordsByName.size());
    }

    static void takeCacheBack(const KIconObj* record)
    {
        record->engine->setCacheGetter(nullptr);
        record->engine->setCacheFlushControler(nullptr);
    }

    // Has the next load search the files again, even if the icon is cached.
    void forgetFiles(const QString& iconName) { ++revisions[iconName]; }

    // Sets the engine's folders and colours.
    void setUp(KIconEngine* engine) const;

    // Returns a number that grows whenever a cached icon of that name may no longer be what its files show.
    int revisionOf(const QString& iconName) const { return revisions.value(iconName) + folderChanges; }

    // Updates the folders of all icons. Those that had no files search again when they are next painted.
    void tellFolders()
    {
        ++folderChanges;
        for (const auto& [key, record] : recordsByKey) {
            record->engine->setRevision(revisionOf(record->engine->iconName()));
            record->engine->setSearchDirs(searchDirs);
            record->engine->setSubPackageDirs(subPackageDirs);
            if (record->engine->icon().isNull())
                record->engine->unload();
        }
    }

    // Returns the first of the names that has a flush item for the current skin, or an empty string.
    QString flushedName(const QString& iconNames) const;

    QVector<IconDir> searchDirs;
    // Folders that were added separately. They precede the others after each call of setup().
    QVector<IconDir> extraSearchDirs;
    QHash<QString, QStringList> subPackageDirs;
    QMultiHash<QString, IconDir> relativeDirs;
    bool pngPriority = false;
    StyleColorMap skinColors;

    // All records, keyed by the icon's cache key.
    std::unordered_map<qint64, std::unique_ptr<KIconObj>> recordsByKey;
    QHash<QString, KIconObj*> recordsByName;
    int mostNames = UsualMostNames; // the number of names that starts the search for unused icons
    QHash<QString, int> revisions;  // numbers of removals, keyed by icon name
    int folderChanges = 0;

    // Flush items, keyed by icon name and skin name.
    QHash<QString, QMap<QString, FlushItem>> flushItems;
    // Skin names, keyed by cache source ID.
    QHash<uint, QString> skinsOfSources;
    std::unique_ptr<KCacheSkinMuiSource> cacheSource;
    IKSkinIconColorGetter* colorGetter = nullptr;
};

void KIconLoader::Private::setUp(KIconEngine* engine) const
{
    engine->setSearchDirs(searchDirs);
    engine->setSubPackageDirs(subPackageDirs);
    engine->setRelativeDirs(relativeDirs);
    engine->setPngPriority(pngPriority);
    engine->setSkinColors(skinColors);
    engine->setRevision(revisionOf(engine->iconName()));
}

KIconLoader::KIconLoader(QObject* parent)
    : QObject(parent)
    , d(new Private)
{
    mapResources();
}

KIconLoader::~KIconLoader()
{
    for (const auto& [key, record] : d->recordsByKey)
        Private::takeCacheBack(record.get());
}

void KIconLoader::lendCache(KIconEngine* engine)
{
    engine->setCacheGetter(this);
    engine->setCacheFlushControler(this);
}

KIconEngine* KIconLoader::createEngine(const QString& name)
{
    auto* engine = new KIconEngine(name);
    lendCache(engine);
    d->setUp(engine);
    return engine;
}

QIcon KIconLoader::getIcon(const QString& name, const StyleColorMap& colors, DimensionType dimension)
{
    if (const KIconObj* record = d->recordsByName.value(name))
        return record->icon;
    if (name.size() > LongestName)
        return QIcon();
    if (d->recordsByName.size() >= d->mostNames)
        d->forgetUnused();
    KIconEngine* engine = createEngine(name);
    engine->setStyleColorMap(colors, QString());
    engine->setDimensionType(dimension);
    return addIconEngine(engine)->icon;
}

QIcon KIconLoader::getIconEx(const QString& name, bool changePngBaseColor)
{
    if (const KIconObj* record = d->recordsByName.value(name))
        return record->icon;
    std::unique_ptr<KIconEngine> engine(createEngine(name));
    engine->setEnableChangePngBaseClr(changePngBaseColor);
    return engine->load() ? addIconEngine(engine.release())->icon : QIcon();
}

KIconObj* KIconLoader::addIconEngine(KIconEngine* engine)
{
    KIconObj* record = d->keep(engine);
    d->recordsByName.insert(engine->iconName(), record);
    return record;
}

void KIconLoader::removeFromIconPool(const QString& name)
{
    IconFolders::forgetResources();
    d->forgetFiles(name);
    if (const KIconObj* record = d->recordsByName.take(name))
        d->release(record);
}

KIconObj* KIconLoader::findRecord(const QIcon& icon) const
{
    const qint64 key = d->colorGetter ? d->colorGetter->getIconOriginalCacheKey(icon) : icon.cacheKey();
    KIconObj* record = d->recordOf(key);
    // Copies have no name.
    return record && d->recordsByName.value(record->engine->iconName()) == record ? record : nullptr;
}

QString KIconLoader::getIconName(const QIcon& icon)
{
    const KIconObj* record = findRecord(icon);
    return record ? record->engine->iconName() : QString();
}

IconType KIconLoader::getIconType(const QIcon& icon)
{
    const KIconObj* record = findRecord(icon);
    return record ? record->engine->type() : IconTypeNone;
}

QIcon KIconLoader::cloneIcon(const QIcon& icon)
{
    const KIconObj* record = d->recordOf(icon.cacheKey());
    if (!record)
        return icon;
    auto* engine = static_cast<KIconEngine*>(record->engine->clone());
    lendCache(engine);
    return d->keep(engine)->icon;
}

void KIconLoader::adjustIconColor(qint64 cacheKey, StyleColorMap& colors, const QString& colorName)
{
    if (const KIconObj* record = d->recordOf(cacheKey))
        record->engine->recolor(colors, colorName);
}

void KIconLoader::setIconSkinGetter(IKSkinIconColorGetter* getter)
{
    d->colorGetter = getter;
}

void KIconLoader::addIconSearchDir(IconType type, const QString& folder)
{
    const QString extension = extensionOf(type);
    if (extension.isEmpty())
        return;
    d->searchDirs.prepend({folder, extension});
    d->extraSearchDirs.prepend({folder, extension});
    d->tellFolders();
}

void KIconLoader::removeIconSearchDir(IconType type, const QString& folder)
{
    d->searchDirs.removeOne({folder, extensionOf(type)});
    d->extraSearchDirs.removeOne({folder, extensionOf(type)});
    d->tellFolders();
}

bool KIconLoader::hasIconSearchDir(IconType type, const QString& folder) const
{
    return d->searchDirs.contains({folder, extensionOf(type)});
}

const QVector<KIconLoader::IconDir>& KIconLoader::getIconSearchDir() const
{
    return d->searchDirs;
}

void KIconLoader::addSubPackageDirs(const QString& package, const QStringList& folders)
{
    if (package.isEmpty() || folders.isEmpty())
        return;
    QStringList& known = d->subPackageDirs[package];
    for (const QString& folder : folders) {
        if (!known.contains(folder))
            known.append(folder);
    }
    d->tellFolders();
}

// Icons of the package stay in the pool and continue to follow the skin. If an icon was only painted in other
// colours, only its copy knows the package.
void KIconLoader::removeSubPackageDirs(const QString& package)
{
    if (!d->subPackageDirs.remove(package))
        return;
    for (const auto& [key, record] : d->recordsByKey) {
        const QString name = record->engine->iconName();
        if (record->engine->relatedSubPackage() == package && d->recordsByName.remove(name))
            d->forgetFiles(name);
    }
    d->tellFolders();
}

const QHash<QString, QStringList>& KIconLoader::getSubPackageDirs() const
{
    return d->subPackageDirs;
}

void KIconLoader::reset()
{
    IconFolders::forgetResources();
    d->searchDirs.clear();
    d->relativeDirs.clear();
    for (const auto& [key, record] : d->recordsByKey)
        record->engine->reset();
}

void KIconLoader::setup(const QVector<IconDir>& searchDirs, const QMultiHash<QString, IconDir>& relativeDirs,
                        bool pngPriority)
{
    IconFolders::forgetResources();
    d->searchDirs = d->extraSearchDirs + searchDirs;
    const QString preferred = extensionOf(pngPriority ? IconTypePng : IconTypeSvg);
    std::stable_partition(d->searchDirs.begin(), d->searchDirs.end(),
                          [&](const IconDir& dir) { return dir.second == preferred; });
    d->relativeDirs = relativeDirs;
    d->pngPriority = pngPriority;
    for (const auto& [key, record] : d->recordsByKey) {
        d->setUp(record->engine);
        record->engine->unload(); // its files may have changed
        if (!d->colorGetter)
            continue;
        StyleColorMap colors;
        QString colorName;
        d->colorGetter->getIconSkinColor(record->icon, colors, colorName);
        adjustIconColor(key, colors, colorName);
    }
}

void KIconLoader::setSkinColors(const StyleColorMap& colors)
{
    d->skinColors = colors;
}

void KIconLoader::resetDeviceDependentResources()
{
    for (const auto& [key, record] : d->recordsByKey)
        record->engine->resetDeviceDependentResources();
}

void KIconLoader::retrieveIconStatistics(uint& icons, uint& cacheUses, uint& cacheStores,
                                         uint& packages) const
{
    icons = uint(d->recordsByKey.size());
    packages = uint(d->subPackageDirs.size());
    if (d->cacheSource) {
        cacheUses = d->cacheSource->useCount();
        cacheStores = d->cacheSource->storeCount();
    }
}

void KIconLoader::updateCache(const QStringList& files, const QString& skinName)
{
    d->cacheSource = std::make_unique<KCacheSkinMuiSource>();
    if (d->cacheSource->setSourceFiles(files))
        d->skinsOfSources.insert(d->cacheSource->sourceId(), skinName);
}

KCacheSkinMuiSource* KIconLoader::getCacheSource() const
{
    return d->cacheSource.get();
}

bool KIconLoader::addCacheFlushItem(const QString& iconName, const QString& skinName, const QString& version,
                                    const QString& settingsPath)
{
    if (iconName.isEmpty() || version.isEmpty() || settingsPath.isEmpty())
        return false;
    if (platform::Settings(settingsPath).value(settingsKey(iconName, skinName)).toString() == version)
        return false;
    auto& items = d->flushItems[iconName];
    if (items.contains(skinName))
        return false;
    items.insert(skinName, {version, settingsPath});
    return true;
}

bool KIconLoader::removeCacheFlushItem(const QString& iconName, const QString& skinName)
{
    const auto items = d->flushItems.find(iconName);
    return items != d->flushItems.end() && items->remove(skinName) > 0;
}

QString KIconLoader::Private::flushedName(const QString& iconNames) const
{
    if (!cacheSource || !skinsOfSources.contains(cacheSource->sourceId()) || flushItems.isEmpty())
        return QString();
    const QString skinName = skinsOfSources.value(cacheSource->sourceId());
    for (const QString& name : QStringList(iconNames) + iconNames.split(';')) {
        if (flushItems.value(name).contains(skinName))
            return name;
    }
    return QString();
}

bool KIconLoader::getCacheFlushFlag(const QString& iconName) const
{
    return !d->flushedName(iconName).isEmpty();
}

bool KIconLoader::removeCacheFlushFlag(const QString& iconName)
{
    bool removed = false;
    for (QString name = d->flushedName(iconName); !name.isEmpty(); name = d->flushedName(iconName)) {
        const QString skinName = d->skinsOfSources.value(d->cacheSource->sourceId());
        const Private::FlushItem item = d->flushItems.value(name).value(skinName);
        platform::Settings(item.settingsPath).setValue(settingsKey(name, skinName), item.version);
        removeCacheFlushItem(name, skinName);
        removed = true;
    }
    return removed;
}

#include "moc_KIconLoader.cpp"
