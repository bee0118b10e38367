#pragma once

#include "ui/theme/IKResourceLoader.h"

#include <QMultiHash>
#include <QObject>

// The resource packs and the icon loader of a skin. Owned by the skin. When the skin changes, the new packs
// are collected first, and then replace all others in one step.
class CORVANE_EXPORT KResourceLoader : public QObject, public IKResourceLoader
{
    Q_OBJECT

public:
    explicit KResourceLoader(QObject* parent = nullptr);
    ~KResourceLoader() override;

    bool addResource(const QString& pack, const QString& root) override;
    void removeResource(const QString& pack, const QString& root) override;
    bool isHasResource(const QString& pack, const QString& root) override;
    void term() override;

    QIcon getIcon(const QString& name, DimensionType dimension) override;
    QIcon getIconEx(const QString& name, bool changePngBaseColor) override;
    QIcon getIconBias(const QString& name, const QHash<QString, QColor>& colors) override;
    QString getIconName(const QIcon& icon) const override;
    IconType getIconType(const QIcon& icon) const override;
    QIcon cloneIcon(const QIcon& icon) override;
    void removeIcon(const QString& name) override;
    bool isNeedScaledIcon() const override;
    void setIconSkinGetter(IKSkinIconColorGetter* getter) override;
    void adjustIconColor(qint64 cacheKey, QHash<QString, QColor>& colors, const QString& colorName) override;

    void addIconSearchDir(IconType type, const QString& folder) override;
    void removeIconSearchDir(IconType type, const QString& folder) override;
    bool hasIconSearchDir(IconType type, const QString& folder) const override;
    const QVector<QPair<QString, QString>>& getIconSearchDir() const override;
    void addIconSubPackageDirs(const QString& package, const QStringList& folders) override;
    void removeIconSubPackageDirs(const QString& package) override;
    const QHash<QString, QStringList>& getIconSubPackageDirs() const override;

    bool addIconFlushItem(const QString& iconName, const QString& skinName, const QString& version,
                          const QString& settingsPath) override;
    bool removeIconFlushItem(const QString& iconName, const QString& skinName) override;
    void resetDeviceDependentResources() override;
    void retrieveIconStatistics(uint& icons, uint& cacheUses, uint& cacheStores,
                                uint& packages) const override;

    // Sets the colours of a skin's icons, keyed by the style classes in the icons' files. Call before
    // setupIconLoader().
    void setIconColors(const QHash<QString, QColor>& colors);
    // Sets the folders of a skin's icons, each with the type "png" or "svg". If pngPriority is set, PNG icons
    // precede SVG icons.
    void setupIconLoader(const QVector<QPair<QString, QString>>& searchDirs,
                         const QMultiHash<QString, QPair<QString, QString>>& relativeDirs, bool pngPriority);
    // Caches the skin's icons until one of the files at `paths` changes. An empty list turns the cache off.
    void updateIconCachePaths(const QStringList& paths, const QString& skinName);
    void resetIconLoader();

    // If `building` is set, addResource() collects packs for refreshResource() instead of registering them.
    void setResourceBuilding(bool building);
    // If `check` is set, skips files that another loader with this check has registered.
    void setResourceDuplicationCheck(bool check);
    // Unregisters all packs and registers the collected ones.
    void refreshResource();

public Q_SLOTS:
    void installHook(const std::shared_ptr<IKResourceLoaderHook>& hook) override;
    void removeHook(const std::shared_ptr<IKResourceLoaderHook>& hook) override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
