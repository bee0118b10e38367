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

// The named icons of a skin. A name always gives the same icon, which follows the skin: the loader keeps
// every engine that it has made and tells it where to look and in which colours. Owned by the resource
// loader.
class CORVANE_EXPORT KIconLoader : public QObject, public ICacheGetter, public ICacheFlushControler
{
    Q_OBJECT

public:
    using IconDir = KIconEngine::IconDir;
    using StyleColorMap = KIconEngine::StyleColorMap;

    explicit KIconLoader(QObject* parent = nullptr);
    ~KIconLoader() override;

    // The icon isn't loaded yet. Colours and dimension count for the first request of a name only.
    virtual QIcon getIcon(const QString& name, const StyleColorMap& colors, DimensionType dimension);
    // Loads the icon at once; null when there is none.
    virtual QIcon getIconEx(const QString& name, bool changePngBaseColor);
    // The next request for the name makes a new icon.
    virtual void removeFromIconPool(const QString& name);
    // Of an icon that this loader made, or that was made from one by recolouring.
    virtual QString getIconName(const QIcon& icon);
    virtual IconType getIconType(const QIcon& icon);
    // A copy that can have its own colours. An icon from elsewhere comes back as it is.
    virtual QIcon cloneIcon(const QIcon& icon);
    virtual void adjustIconColor(qint64 cacheKey, StyleColorMap& colors, const QString& colorName);
    // Borrowed.
    virtual void setIconSkinGetter(IKSkinIconColorGetter* getter);

    // Folders that are searched before the skin's.
    void addIconSearchDir(IconType type, const QString& folder);
    void removeIconSearchDir(IconType type, const QString& folder);
    bool hasIconSearchDir(IconType type, const QString& folder) const;
    const QVector<IconDir>& getIconSearchDir() const;
    void addSubPackageDirs(const QString& package, const QStringList& folders);
    void removeSubPackageDirs(const QString& package);
    const QHash<QString, QStringList>& getSubPackageDirs() const;

    // A skin switch calls these three in this order: the old skin's folders and colours go, the new skin's
    // come, and its icons are cached apart from those of others.
    void reset();
    void setup(const QVector<IconDir>& searchDirs, const QMultiHash<QString, IconDir>& relativeDirs,
               bool pngPriority);
    void updateCache(const QStringList& files, const QString& skinName);
    // The colours of the skin's own icons, by style class. They are taken at the next set-up.
    void setSkinColors(const StyleColorMap& colors);

    // Lets an icon be loaded from its files once for each version of the package that asks for it. The
    // settings path is where the version is remembered.
    bool addCacheFlushItem(const QString& iconName, const QString& skinName, const QString& version,
                           const QString& settingsPath);
    bool removeCacheFlushItem(const QString& iconName, const QString& skinName);
    bool getCacheFlushFlag(const QString& iconName) const override;
    bool removeCacheFlushFlag(const QString& iconName) override;
    KCacheSkinMuiSource* getCacheSource() const override;

    void resetDeviceDependentResources();
    // The two cache counters stay as they are while nothing is cached.
    void retrieveIconStatistics(uint& icons, uint& cacheUses, uint& cacheStores, uint& packages) const;

private:
    void lendCache(KIconEngine* engine);
    KIconEngine* createEngine(const QString& name);
    KIconObj* addIconEngine(KIconEngine* engine);
    KIconObj* findRecord(const QIcon& icon) const;

    class Private;
    const std::unique_ptr<Private> d;
};
