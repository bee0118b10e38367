/*
 * Remembers which icons are to be loaded anew once for a skin, and up to which version. Adding an
 * item compares its version with the one in its settings file. Clearing the flag writes that
 * version there and removes the item, so adding the same version again is refused. The flag
 * functions work for the skin of the current cache source, so updateCache must have run with files
 * that the source accepted.
 */
#include "ui/icons/KIconLoader.h"

#include "platform/Settings.h"
#include "ui/icons/KIconLoaderPrivate.h"

namespace {

QString settingsKey(const QString& iconName, const QString& skinName)
{
    // An icon "app" without a skin gives "app##default".
    return iconName + "##" + (skinName.isEmpty() ? "default" : skinName);
}

} // namespace

void KIconLoader::updateCache(const QStringList& files, const QString& skinName)
{
    // This destroys the previous source, so a pointer from getCacheSource is valid until the next
    // call at most.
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
    // The first item for a skin stays. Another version is refused until that item is removed.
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
    // Tries the whole text first, then its parts: "a;b" is looked up as "a;b", "a" and "b".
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
        // This ends the loop, because flushedName would otherwise return the same name again.
        removeCacheFlushItem(name, skinName);
        removed = true;
    }
    return removed;
}
