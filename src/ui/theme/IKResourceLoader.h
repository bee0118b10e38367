#pragma once

#include "platform/Export.h"
#include "ui/icons/IconTypes.h"

#include <QHash>
#include <QPair>
#include <QStringList>
#include <QVector>

#include <memory>

class IKResourceLoaderHook;
class IKSkinIconColorGetter;
class QColor;
class QIcon;

// The resources and the named icons of a skin.
class CORVANE_EXPORT IKResourceLoader
{
public:
    virtual ~IKResourceLoader();

    // Registers the resource file named `pack` in the folder `root`. Its contents are available below ":/".
    // Files with the same name in subfolders for interface languages are also registered, and available below
    // ":/mui/<language>". Returns whether any file was registered.
    virtual bool addResource(const QString& pack, const QString& root) = 0;
    virtual void removeResource(const QString& pack, const QString& root) = 0;
    virtual bool isHasResource(const QString& pack, const QString& root) = 0;
    // Unregisters all packs.
    virtual void term() = 0;

public: // Icons, see KIconLoader
    virtual QIcon getIcon(const QString& name, DimensionType dimension) = 0;
    virtual QIcon getIconEx(const QString& name, bool changePngBaseColor) = 0;
    virtual QIcon getIconBias(const QString& name, const QHash<QString, QColor>& colors) = 0;
    virtual QString getIconName(const QIcon& icon) const = 0;
    virtual IconType getIconType(const QIcon& icon) const = 0;
    virtual QIcon cloneIcon(const QIcon& icon) = 0;
    virtual void removeIcon(const QString& name) = 0;
    virtual bool isNeedScaledIcon() const = 0;
    virtual void setIconSkinGetter(IKSkinIconColorGetter* getter) = 0;
    virtual void adjustIconColor(qint64 cacheKey, QHash<QString, QColor>& colors,
                                 const QString& colorName) = 0;

    virtual void addIconSearchDir(IconType type, const QString& folder) = 0;
    virtual void removeIconSearchDir(IconType type, const QString& folder) = 0;
    virtual bool hasIconSearchDir(IconType type, const QString& folder) const = 0;
    virtual const QVector<QPair<QString, QString>>& getIconSearchDir() const = 0;
    virtual void addIconSubPackageDirs(const QString& package, const QStringList& folders) = 0;
    virtual void removeIconSubPackageDirs(const QString& package) = 0;
    virtual const QHash<QString, QStringList>& getIconSubPackageDirs() const = 0;

    virtual bool addIconFlushItem(const QString& iconName, const QString& skinName, const QString& version,
                                  const QString& settingsPath) = 0;
    virtual bool removeIconFlushItem(const QString& iconName, const QString& skinName) = 0;
    virtual void resetDeviceDependentResources() = 0;
    virtual void retrieveIconStatistics(uint& icons, uint& cacheUses, uint& cacheStores,
                                        uint& packages) const = 0;

    // Notifies the hook of every request for an icon. Doesn't take ownership of the hook.
    virtual void installHook(const std::shared_ptr<IKResourceLoaderHook>& hook) = 0;
    virtual void removeHook(const std::shared_ptr<IKResourceLoaderHook>& hook) = 0;
};
