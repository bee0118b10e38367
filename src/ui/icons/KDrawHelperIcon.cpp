#include "ui/icons/KDrawHelperIcon.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/icons/KFileIconEngine.h"
#include "ui/icons/KFileIconProvider.h"
#include "ui/icons/KFullPathIconMgr.h"
#include "ui/theme/IKResourceLoader.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/NuvoSkin.h"

#include <QMetaObject>
#include <QThread>

namespace {

IKResourceLoader* resources()
{
    const NuvoSkin* skin = KDrawHelper::currentSkin();
    return skin ? skin->getResourceLoader() : nullptr;
}

QIcon namedIcon(const QString& name, DimensionType dimension = DimensionNone)
{
    IKResourceLoader* loader = resources();
    return loader ? loader->getIcon(name, dimension) : QIcon();
}

DimensionType dimensionType(KDrawHelper::IconDimension dimension)
{
    const bool known =
        dimension >= KDrawHelper::IconDimensionSmall && dimension <= KDrawHelper::IconDimensionLarge;
    return known ? DimensionType(dimension) : DimensionNone;
}

} // namespace

namespace KDrawHelper {

QIcon loadIcon(const QString& name)
{
    return namedIcon(name);
}

QIcon loadIcon(const QString& name, const QObject* object, IconDimension dimension)
{
    return bindIconStyleColor(namedIcon(name, dimensionType(dimension)), object);
}

QIcon loadIcon(const QSize& size, const QString& normal, const QString& hover, const QString& down,
               const QString& disabled, QIcon::State state)
{
    const std::pair<const QString&, QIcon::Mode> looks[] = {{normal, QIcon::Normal},
                                                            {hover, QIcon::Active},
                                                            {down, QIcon::Selected},
                                                            {disabled, QIcon::Disabled}};
    QIcon result;
    for (const auto& [name, mode] : looks) {
        if (!name.isEmpty())
            result.addPixmap(namedIcon(name).pixmap(size), mode, state);
    }
    return result;
}

QIcon loadIconFromImageHRef(const QString& themeClass, const QString& property)
{
    const NuvoSkin* skin = currentSkin();
    return skin ? namedIcon(skin->getTheme()->getImageHref(themeClass, property, QString())) : QIcon();
}

QIcon loadFullPathIcon(const QString& path)
{
    const NuvoSkin* skin = currentSkin();
    return skin ? skin->getFullPathIconMgr()->getIcon(path) : QIcon();
}

QIcon loadIcoIcon(const QString& path)
{
    return QIcon(new KFileIconEngine(path));
}

QIcon loadIcon(const QFileInfo& info, bool typeOnly, bool nonLocal)
{
    KFileIconProvider* const provider = KFileIconProvider::instance();
    return provider ? provider->icon(info, typeOnly, nonLocal) : QIcon();
}

QByteArray getSkinIconByteData(const QString& iconName, const QString& colorGroup, int width, int height)
{
    QByteArray png;
    NuvoSkin* skin = currentSkin();
    if (!skin || iconName.isEmpty())
        return png;
    const bool own = skin->thread() == QThread::currentThread();
    QMetaObject::invokeMethod(skin, "loadSkinIconByteData",
                              own ? Qt::DirectConnection : Qt::BlockingQueuedConnection,
                              Q_RETURN_ARG(QByteArray, png), Q_ARG(QString, iconName),
                              Q_ARG(QString, colorGroup), Q_ARG(int, width), Q_ARG(int, height));
    return png;
}

QIcon bindIconStyleColor(const QIcon& icon, const QString& colorGroup)
{
    NuvoSkin* skin = currentSkin();
    return skin ? skin->bindIconStyleColor(icon, colorGroup) : icon;
}

QIcon bindIconStyleColor(const QIcon& icon, const QObject* object)
{
    NuvoSkin* skin = currentSkin();
    return skin && object ? skin->generatedThemeIcon(object, icon) : icon;
}

QIcon bindIconStyleColorByIconName(const QIcon& icon, const QString& iconName)
{
    NuvoSkin* skin = currentSkin();
    const QString group = skin ? skin->findNonAreaIconThemeName(iconName) : QString();
    return group.isEmpty() ? icon : skin->bindIconStyleColor(icon, group);
}

bool regIconColorGroup(const QStringList& iconNames, const QString& groupName)
{
    NuvoSkin* skin = currentSkin();
    if (!skin || iconNames.isEmpty() || groupName.isEmpty())
        return false;
    skin->regNonAreaIconTheme(iconNames, groupName, false);
    return true;
}

bool regIconColorGroup(const QObject* object, const QString& groupName)
{
    NuvoSkin* skin = currentSkin();
    if (!skin || !object)
        return false;
    const QString name = groupName.isEmpty() ? object->metaObject()->className() : groupName;
    skin->regIconThemeArea(object, name + "_IconColor", false);
    return true;
}

QString completeIconName(const QString& name)
{
    return QString("%1;%1-hover;%1-down").arg(name);
}

bool addIconSearchDir(int type, const QString& folder)
{
    IKResourceLoader* loader = resources();
    if (loader)
        loader->addIconSearchDir(IconType(type), folder);
    return loader;
}

const QVector<QPair<QString, QString>>& getIconSearchDir()
{
    static const QVector<QPair<QString, QString>> none;
    const IKResourceLoader* loader = resources();
    return loader ? loader->getIconSearchDir() : none;
}

const QHash<QString, QStringList>& getIconSubPackageDirs()
{
    static const QHash<QString, QStringList> none;
    const IKResourceLoader* loader = resources();
    return loader ? loader->getIconSubPackageDirs() : none;
}

void removeIcon(const QString& name)
{
    if (IKResourceLoader* loader = resources())
        loader->removeIcon(name);
}

} // namespace KDrawHelper
