#pragma once

#include "platform/Export.h"
#include "ui/icons/ICacheFlushControler.h"
#include "ui/icons/ICacheGetter.h"
#include "ui/icons/KIconEngine.h"

#include <QObject>

#include <functional>
#include <memory>

class IKSkinIconColorGetter;
struct KIconObj;

// The named icons of a skin. A name always has the same icon, which follows the skin. To do this, the loader
// stores the engines of all icons, and sets their folders and colours. Owned by the resource loader.
class CORVANE_EXPORT CORVANE_OWN_NAME KIconLoader : public QObject,
                                                    public ICacheGetter,
                                                    public ICacheFlushControler
{
    Q_OBJECT

public:
    using IconDir = KIconEngine::IconDir;
    using StyleColorMap = KIconEngine::StyleColorMap;

    explicit KIconLoader(QObject* parent = nullptr);
    ~KIconLoader() override;

    // Returns the icon, which is loaded when it is first used. `colors` and `dimension` are only used by the
    // first request for a name.
    virtual QIcon getIcon(const QString& name, const StyleColorMap& colors, DimensionType dimension);
    // Loads the icon immediately and returns it, or a null icon if there is none.
    virtual QIcon getIconEx(const QString& name, bool changePngBaseColor);
    // Removes the stored icon. The next request for the name creates a new one.
    virtual void removeFromIconPool(const QString& name);
    // Returns the name of an icon that this loader created, or of which it created a recoloured copy.
    virtual QString getIconName(const QIcon& icon);
    virtual IconType getIconType(const QIcon& icon);
    // Returns a copy that can have other colours, or `icon` itself if this loader didn't create it.
    virtual QIcon cloneIcon(const QIcon& icon);
    virtual void adjustIconColor(qint64 cacheKey, StyleColorMap& colors, const QString& colorName);
    // Doesn't take ownership of `getter`.
    virtual void setIconSkinGetter(IKSkinIconColorGetter* getter);

    // Adds a folder that is searched before the skin's.
    void addIconSearchDir(IconType type, const QString& folder);
    void removeIconSearchDir(IconType type, const QString& folder);
    bool hasIconSearchDir(IconType type, const QString& folder) const;
    const QVector<IconDir>& getIconSearchDir() const;
    void addSubPackageDirs(const QString& package, const QStringList& folders);
    void removeSubPackageDirs(const QString& package);
    const QHash<QString, QStringList>& getSubPackageDirs() const;

    // Removes the old skin's folders and colours. Called first when the skin changes.
    void reset();
    // Sets the new skin's folders. Called after reset().
    void setup(const QVector<IconDir>& searchDirs, const QMultiHash<QString, IconDir>& relativeDirs,
               bool pngPriority);
    // Caches icons separately for each skin. Called after setup().
    void updateCache(const QStringList& files, const QString& skinName);
    // Sets the colours of the skin's own icons, keyed by style class, for the next call of setup().
    void setSkinColors(const StyleColorMap& colors);

    // Makes the next use of an icon load it from its files, even if it is cached. Does so once for each
    // version of the icon's package. The last version is stored in the settings at settingsPath.
    bool addCacheFlushItem(const QString& iconName, const QString& skinName, const QString& version,
                           const QString& settingsPath);
    bool removeCacheFlushItem(const QString& iconName, const QString& skinName);
    bool getCacheFlushFlag(const QString& iconName) const override;
    bool removeCacheFlushFlag(const QString& iconName) override;
    KCacheSkinMuiSource* getCacheSource() const override;

    void resetDeviceDependentResources();
    // Returns the numbers of icons, cache uses and packages. Leaves the two cache counters unchanged if
    // caching is off.
    void retrieveIconStatistics(uint& icons, uint& cacheUses, uint& cacheStores, uint& packages) const;

private:
    void lendCache(KIconEngine* engine);
    KIconEngine* createEngine(const QString& name);
    KIconObj* addIconEngine(KIconEngine* engine);
    KIconObj* findRecord(const QIcon& icon) const;

    class Private;
    const std::unique_ptr<Private> d;
};
