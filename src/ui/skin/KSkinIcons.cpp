/*
 * Gives icons the colours of a theme class, which is chosen by the area that a widget is in. Areas
 * are registered by object, and a lookup climbs from the widget through its parents to the nearest
 * one. bindIconColor() finds the class, and recoloredIcon() then collects the colours, clones the
 * icon and stores the copy, so that the same icon and class give the same copy again. Each copy is
 * also linked to its source, which lets a copy be bound to another class or traced back. Clean
 * surface areas use the same climb, but only carry a name.
 */
#include "ui/icons/IconPictures.h"
#include "ui/skin/KSkinPrivate.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/icons/IconColorRoles.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFullPathIconMgr.h"
#include "ui/icons/KIconEngine.h"
#include "ui/skin/VuviziSkinUtil.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/KResourceLoader.h"

#include <QPixmap>

// Icons in the colours of theme classes, and areas of widgets with their own classes.

namespace {

const QString OfficialSuffix = QStringLiteral("_Official");

const QStringList& iconColorProperties()
{
    // Built once. Each role gives four names: the plain one and one for each of the three modes.
    static const QStringList properties = [] {
        QStringList names = {"IconBaseColor", "IconThemeColor"};
        names += IconColorRoles::baseStyle();
        for (const QString& role : IconColorRoles::baseStyle()) {
            for (const QIcon::Mode mode : {QIcon::Active, QIcon::Selected, QIcon::Disabled})
                names += role + KIconEngine::pseudoSuffix(mode);
        }
        return names;
    }();
    return properties;
}

const QStringList& tokenColorProperties()
{
    static const QStringList properties = {"icon-primary",
                                           "icon-secondary",
                                           "icon-quaternary",
                                           "icon-public",
                                           "icon-white",
                                           "icon-brand",
                                           "icon-ai",
                                           "icon-success",
                                           "icon-info",
                                           "icon-error",
                                           "icon-warning",
                                           "icon-highlight",
                                           "icon-blue-primary",
                                           "icon-blue-quaternary",
                                           "icon-green-primary",
                                           "icon-green-quaternary",
                                           "icon-orange-primary",
                                           "icon-orange-quaternary",
                                           "icon-red-primary",
                                           "icon-red-quaternary"};
    return properties;
}

void addColors(IKThememLoader* theme, const QString& themeName, const QStringList& properties,
               QHash<QString, QColor>& colors)
{
    if (!theme || themeName.isEmpty())
        return;
    for (const QString& property : properties) {
        // The default is an invalid colour, so a property that the theme lacks is left out.
        // Because insert() overwrites, colours that are added by a later call win over earlier
        // ones.
        const QColor color = theme->getColor(themeName, property, QColor(), nullptr, true);
        if (color.isValid())
            colors.insert(property, color);
    }
}

// Returns the value of the object or of its nearest ancestor that has one.
template<typename Entry>
auto nearest(const QHash<const QObject*, Entry>& entries, const QObject* object)
{
    for (; object; object = object->parent()) {
        const auto found = entries.constFind(object);
        // An entry whose object is gone may belong to an earlier object at this address, so the
        // search goes on to the parent.
        if (found != entries.constEnd() && found->object)
            return found->value;
    }
    // Without an entry the result is a default value, such as an empty string, which callers take
    // as "no area".
    return decltype(Entry::value)();
}

} // namespace

const QStringList& KSkin::getBaseStylePropList()
{
    return IconColorRoles::baseStyle();
}

void KSkin::regIconThemeArea(const QObject* area, const QString& themeName, bool official)
{
    if (!d->canRecolorIcons || !area)
        return;
    // Registering an area again replaces its class. Objects for which iconThemeOf() has already
    // stored a class keep that one.
    d->iconThemeAreas[area] = {area, {themeName, QString(), official}};
    connect(area, &QObject::destroyed, this, &KSkin::onIconThemeAreaDestory, Qt::UniqueConnection);
}

void KSkin::onIconThemeAreaDestory(QObject* area)
{
    // An object can be an area and also have stored classes, so its address is removed from all
    // three hashes.
    d->iconThemeAreas.remove(area);
    d->objectThemes.remove(area);
    d->officialObjectThemes.remove(area);
}

void KSkin::regNonAreaIconTheme(const QStringList& iconNames, const QString& themeName, bool official)
{
    if (!d->canRecolorIcons)
        return;
    const QString tag = "KSkin::regNonAreaIconTheme";
    if (iconNames.isEmpty()) {
        writeLog(QString("%1:empty iconNames)").arg(tag), true);
    } else if (themeName.isEmpty()) {
        writeLog(QString("%1:empty themeName(%2)").arg(tag, themeName), true);
    } else if (!KDrawHelper::hasThemeClass(themeName)) {
        // The class must exist when the icons are registered, otherwise none of the names is
        // stored.
        writeLog(QString("%1: themeName(%2) not found").arg(tag, themeName), true);
    } else {
        for (const QString& name : iconNames)
            d->nonAreaIconThemes[name] = {themeName, QString(), official};
        writeLog(
            QString("%1:%2, with icons from:%3 userId:%4").arg(tag, themeName, iconNames.first(), d->userId));
    }
}

// Finds the class with the colours each time, because it depends on the skin.
KSkin::ThemeInfo KSkin::findObjectIconThemeInfo(const QObject* object) const
{
    ThemeInfo info = nearest(d->iconThemeAreas, object);
    // An object outside all areas has an empty class name, which gives an empty essence name too.
    info.essenceName = refEssenceThemeName(info.themeName);
    return info;
}

QString KSkin::findObjectIconThemeName(const QObject* object)
{
    return findObjectIconThemeInfo(object).themeName;
}

QString KSkin::findNonAreaIconThemeName(const QString& iconName)
{
    return d->nonAreaIconThemes.value(iconName).themeName;
}

QIcon KSkin::generatedThemeIcon(const QObject* object, const QIcon& icon)
{
    return bindIconColor(object, icon, false);
}

// Stores the class that is found, which is then valid for the object's lifetime. An object that isn't in an
// area yet may be added to one later.
QString KSkin::iconThemeOf(const QObject* object, bool official)
{
    auto& known = official ? d->officialObjectThemes : d->objectThemes;
    const auto found = known.constFind(object);
    // If the entry's object is gone, the class is found anew and insert() below overwrites the
    // entry.
    if (found != known.constEnd() && found->object)
        return found->value;
    const ThemeInfo info = findObjectIconThemeInfo(object);
    // The area has no official look, so the ordinary class is used and stored in the ordinary
    // hash. The second call can't come here again, because its flag is false.
    if (official && !info.isOfficial)
        return iconThemeOf(object, false);
    // Nothing is stored here, so the next call searches again.
    if (info.themeName.isEmpty())
        return QString();
    // The area's slot also clears the stored classes. The connection is unique because the object
    // may be an area itself, or be stored in both hashes.
    connect(object, &QObject::destroyed, this, &KSkin::onIconThemeAreaDestory, Qt::UniqueConnection);
    // In an official area with the class "Bar", the official icons get "Bar_Official" and the
    // ordinary ones "Bar".
    return known.insert(object, {object, official ? info.themeName + OfficialSuffix : info.themeName})->value;
}

QIcon KSkin::bindIconColor(const QObject* object, const QIcon& icon, bool official)
{
    if (!d->canRecolorIcons || !object)
        return icon;

    const QString themeName = iconThemeOf(object, official);
    // Objects with this property try the manager of full path icons first. A null result falls
    // through to the ordinary way.
    if (object->property("useFullPathIcon").toBool()) {
        const QIcon bound = tryBindFullPathIconColor(icon, themeName);
        if (!bound.isNull())
            return bound;
    }
    return bindIconStyleColor(icon, themeName);
}

QIcon KSkin::tryBindFullPathIconColor(const QIcon& icon, const QString& themeName)
{
    return themeName.isEmpty() ? QIcon() : getFullPathIconMgr()->bindIconColor(icon, themeName);
}

QIcon KSkin::bindIconStyleColor(const QIcon& icon, const QString& themeName)
{
    if (icon.isNull() || themeName.isEmpty())
        return icon;
    // A copy is traced back to its source, so colours are never applied on top of others. If the
    // icon with key 7 was copied as key 12 for class A, binding 12 to class B finds 7 again and
    // stores the new copy under (B, 7).
    const auto clone = d->clones.constFind(icon.cacheKey());
    return recoloredIcon(clone == d->clones.constEnd() ? icon : clone->source, themeName);
}

QHash<QString, QColor> KSkin::Private::iconColors(KSkin& skin, const QString& essenceName,
                                                  const QString& themeName)
{
    QHash<QString, QColor> colors;
    // Without an essence name the result is empty, and recoloredIcon() then returns the icon as it
    // is.
    if (!essenceName.isEmpty()) {
        skin.getIconSkinColor(essenceName, colors);
        // Comes second, so that colours of themeName itself replace those of the essence class.
        skin.getIconSkinColor(themeName, colors);
    }
    return colors;
}

QIcon KSkin::recoloredIcon(const QIcon& icon, const QString& themeName)
{
    const QPair<QString, qint64> key(themeName, icon.cacheKey());
    const auto known = d->recoloredIcons.constFind(key);
    if (known != d->recoloredIcons.constEnd())
        return *known;

    const QString essenceName = refEssenceThemeName(themeName);
    QHash<QString, QColor> colors = d->iconColors(*this, essenceName, themeName);
    // An icon that can't be recoloured isn't stored, so a later call tries again.
    if (colors.isEmpty())
        return icon;
    const QIcon clone = getResourceLoader()->cloneIcon(icon);
    // Icons that the loader didn't create can't be recoloured.
    if (clone.isNull() || clone.cacheKey() == icon.cacheKey())
        return icon;
    // The colours are set for the copy's key. The source keeps its look for other classes and for
    // unbound use.
    getResourceLoader()->adjustIconColor(clone.cacheKey(), colors, essenceName);
    d->recoloredIcons.insert(key, clone);
    // Needed by bindIconStyleColor(), getIconSkinColor() and getIconOriginalCacheKey() to
    // recognise the copy.
    d->clones.insert(clone.cacheKey(), {icon, themeName});
    return clone;
}

// The official icons of an area use the class that the ordinary ones inherit their colours from, with the
// suffix.
QString KSkin::refEssenceThemeName(const QString& themeName) const
{
    // Read once, so a change of the setting has no effect until the program is started again.
    static const bool isOn =
        VuviziSkinUtil::getInstance().getCommonSettingsValue("skinRefEssenceTheme", true).toBool();
    if (themeName.isEmpty() || !isOn)
        return QString();
    IKThememLoader* const theme = getTheme();
    if (!theme)
        return themeName;
    // Ordinary classes, and official ones that the theme defines itself, are looked up directly.
    if (!themeName.endsWith(OfficialSuffix) || theme->hasThemeClass(themeName))
        return theme->getRefEssenceStyleClassName(themeName);
    // If the theme has no "Bar_Official", the suffix is cut off to get "Bar". If "Bar" refers to
    // "Base", the class that is looked up in the end is "Base_Official".
    const QString ordinaryName = themeName.left(themeName.size() - OfficialSuffix.size());
    return theme->getRefEssenceStyleClassName(theme->getRefEssenceStyleClassName(ordinaryName) +
                                              OfficialSuffix);
}

void KSkin::getIconSkinColor(const QString& themeName, QHash<QString, QColor>& colors)
{
    // Colours already in the hash stay unless the class has the same property, so callers can
    // layer several classes.
    addColors(getTheme(), themeName, iconColorProperties(), colors);
}

void KSkin::getZQIconSkinColor(const QString& themeName, QHash<QString, QColor>& colors)
{
    addColors(getTheme(), themeName, tokenColorProperties(), colors);
}

void KSkin::getIconSkinColor(const QIcon& icon, QHash<QString, QColor>& colors, QString& themeName)
{
    const auto clone = d->clones.constFind(icon.cacheKey());
    // For an icon that isn't a recoloured copy, both output arguments stay as they were.
    if (clone == d->clones.constEnd())
        return;
    // The caller gets the essence class and not the one that the icon was bound to. It is set
    // first because the next line reads it.
    themeName = refEssenceThemeName(clone->themeName);
    colors = d->iconColors(*this, themeName, clone->themeName);
}

qint64 KSkin::getIconOriginalCacheKey(const QIcon& icon)
{
    const auto clone = d->clones.constFind(icon.cacheKey());
    // An icon that isn't a copy is its own original.
    return clone == d->clones.constEnd() ? icon.cacheKey() : clone->source.cacheKey();
}

QByteArray KSkin::loadSkinIconByteData(const QString& iconName, const QString& themeName, int width,
                                       int height)
{
    if (iconName.isEmpty() || width < 1 || height < 1)
        return QByteArray();
    // The first of several names is that of the normal look.
    QIcon icon = KDrawHelper::loadIcon(iconName.section(';', 0, 0));
    // Pages can request any name. An icon in other colours is stored, so it must exist.
    if (icon.actualSize(QSize(width, height)).isEmpty())
        return QByteArray();
    // Without a class the icon is returned in its own colours.
    if (!themeName.isEmpty())
        icon = KDrawHelper::bindIconStyleColor(icon, themeName);
    return toPng(iconPixels(icon, QSize(width, height)).toImage());
}

void KSkin::regCleanSurfaceArea(const QObject* area, const QString& name)
{
    if (!area)
        return;
    // The name is never stored empty, because checkOnCleanSurfaceArea() takes an empty name as
    // "not in an area".
    const QString areaName = name.isEmpty() ? QString(area->metaObject()->className()) : name;
    writeLog(QString("regCleanSurfaceArea:%1, userId:%2").arg(areaName, d->userId));
    d->cleanSurfaceAreas.insert(area, {area, areaName});
    connect(area, &QObject::destroyed, this, &KSkin::onCleanSurfaceAreaDestory, Qt::UniqueConnection);
}

void KSkin::removeCleanSurfaceArea(const QObject* area)
{
    // The connection to destroyed() stays. Its slot then finds nothing to remove, which does no
    // harm.
    d->cleanSurfaceAreas.remove(area);
}

void KSkin::onCleanSurfaceAreaDestory(QObject* area)
{
    d->cleanSurfaceAreas.remove(area);
}

QString KSkin::findCleanSurfaceAreaName(const QObject* object) const
{
    return nearest(d->cleanSurfaceAreas, object);
}

bool KSkin::checkOnCleanSurfaceArea(const QObject* object) const
{
    return !findCleanSurfaceAreaName(object).isEmpty();
}
