/*
 * Merges what the hooks and the loaded theme classes know about a class into maps from property
 * name to value. The map getters ask the hooks first and then call addProperties, which adds just
 * the names still missing, so hooks win over the theme and a class wins over its bases. Other
 * functions look up a class's base, or its nearest relative with properties. The lists of hooks
 * and sub-themes hold weak references, so whoever adds an object must keep it alive.
 */
#include "ui/theme/KThemeLoader.h"

#include "runtime/KxLoggerLite.h"
#include "ui/theme/IKThemeLoaderHook.h"
#include "ui/theme/KIconColorLoader.h"
#include "ui/theme/KThemeLoaderPrivate.h"

namespace {

// Keeps the values the map already has. With {text: red} in the map and {text: blue, border: gray}
// in more, text stays red and border is added.
template<typename Value>
void addMissing(QMap<QString, Value>& map, const QMap<QString, Value>& more)
{
    for (auto entry = more.begin(); entry != more.end(); ++entry) {
        if (!map.contains(entry.key()))
            map.insert(entry.key(), entry.value());
    }
}

void logSubTheme(const char* operation, const QString& name)
{
    KxLoggerLite::writeInfo("vuvizi",
                            QLatin1String("[KSkin][KThemeLoader]") + QLatin1String(operation) + name);
}

// Removes one entry at most, so an object that was added twice stays in the list once. Returns
// whether an entry was found.
template<typename Interface>
bool removeFirst(QVector<QWeakPointer<Interface>>& references, const QSharedPointer<Interface>& object)
{
    const int position = references.indexOf(object.toWeakRef());
    if (position != -1)
        references.remove(position);
    return position != -1;
}

} // namespace

// Adds the properties of the class and its bases. The class's own precede those of the bases.
template<typename Value, typename Item, typename Convert>
void KThemeLoader::Private::addProperties(QMap<QString, Value>& map, const QString& themeClass,
                                          QHash<KThemeName, Item> KThemeClass::*properties,
                                          Convert convert) const
{
    visitWithBases(findLoaded(KThemeName(themeClass)), [&](const KThemeClass& candidate) {
        const QHash<KThemeName, Item>& items = candidate.*properties;
        for (auto item = items.begin(); item != items.end(); ++item) {
            // This one check gives both priorities: it protects the values that came from hooks,
            // and those of a derived class, which is visited before its bases.
            if (!map.contains(item.key().text))
                map.insert(item.key().text, convert(item.value()));
        }
        // A true would end the visit and lose the properties of the remaining bases.
        return false;
    });
}

QMap<QString, int> KThemeLoader::getPropHintsMap(const QString& themeClass)
{
    QMap<QString, int> hints;
    visitLiving(d->hooks, [&](IKThemeLoaderHook& hook) {
        const bool hasHints = hook.hasPropHintsMap(themeClass);
        if (hasHints)
            hints = hook.getPropHintsMap(themeClass);
        // Ends the visit at the first hook that has hints, so hints of several hooks aren't
        // merged, unlike fonts and colours.
        return hasHints;
    });
    d->addProperties(hints, themeClass, &KThemeClass::hints, [](int value) { return value; });
    return hints;
}

QMap<QString, QFont> KThemeLoader::getPropFontsMap(const QString& themeClass)
{
    QMap<QString, QFont> fonts;
    visitLiving(d->hooks, [&](IKThemeLoaderHook& hook) {
        if (hook.hasPropFontsMap(themeClass))
            addMissing(fonts, hook.getPropFontsMap(themeClass));
        return false;
    });
    d->addProperties(fonts, themeClass, &KThemeClass::fonts,
                     [](const KThemeFontItem& font) { return font.font(); });
    return fonts;
}

QMap<QString, QColor> KThemeLoader::getPropColorsMap(const QString& themeClass)
{
    QMap<QString, QColor> colors;
    visitLiving(d->hooks, [&](IKThemeLoaderHook& hook) {
        if (hook.hasPropColorsMap(themeClass))
            addMissing(colors, hook.getPropColorsMap(themeClass));
        return false;
    });
    // Takes the fixed colour as stored. A colour that follows the base colour doesn't get its
    // shift applied here; resolveColor does that.
    d->addProperties(colors, themeClass, &KThemeClass::colors,
                     [](const KThemeColorItem& color) { return color.fixed; });
    return colors;
}

QMap<QString, QString> KThemeLoader::getPropPaletteNamesMap(const QString& themeClass)
{
    QMap<QString, QString> names;
    visitLiving(d->hooks, [&](IKThemeLoaderHook& hook) {
        if (hook.hasPropColorsMap(themeClass))
            addMissing(names, hook.getPropPaletteNamesMap(themeClass));
        return false;
    });
    // Empty palette names are added too, so a colour without one hides the name that a base has
    // for the same property.
    d->addProperties(names, themeClass, &KThemeClass::colors,
                     [](const KThemeColorItem& color) { return color.paletteName; });
    return names;
}

QString KThemeLoader::getRefBaseStyleClassName(const QString& themeClass) const
{
    const KThemeClass* const known = d->findLoaded(KThemeName(themeClass));
    // A class that isn't loaded, or has no base, falls through to the name in pendingBases.
    const KThemeClass* const base = known ? d->baseOf(*known) : nullptr;
    return base ? base->name.text : d->pendingBases.value(themeClass);
}

QString KThemeLoader::getRefEssenceStyleClassName(const QString& themeClass) const
{
    QString essence = themeClass;
    // Stops at the first class that has properties. If A has none and its base B has some, the
    // result is B. If nobody has properties, the last class visited is the result; if no class is
    // visited, the given name comes back.
    d->visitWithBases(d->findLoaded(KThemeName(themeClass)), [&](const KThemeClass& candidate) {
        essence = candidate.name.text;
        return candidate.hasProperties();
    });
    return essence;
}

QList<QColor> KThemeLoader::getIconThemeColor(const QString& name, const QColor& color)
{
    // The colour goes to the hooks only, and what they return isn't used. The result depends on
    // the name alone.
    visitLiving(d->hooks, [&](IKThemeLoaderHook& hook) {
        hook.getIconThemeColor(name, color);
        return false;
    });
    return d->iconColorLoader->iconColors(name);
}

void KThemeLoader::installHook(const QSharedPointer<IKThemeLoaderHook>& hook)
{
    // Ignores null and a hook that is already there, so one removeHook undoes repeated installs.
    if (hook && !d->hooks.contains(hook.toWeakRef()))
        d->hooks.append(hook.toWeakRef());
}

void KThemeLoader::removeHook(const QSharedPointer<IKThemeLoaderHook>& hook)
{
    removeFirst(d->hooks, hook);
}

void KThemeLoader::addSubTheme(const QSharedPointer<IKThememLoader>& theme, const QString& name)
{
    // Doesn't look for an earlier entry: a theme added twice needs two removals.
    d->subThemes.append(theme.toWeakRef());
    logSubTheme("addSubTheme:", name);
}

void KThemeLoader::removeSubTheme(const QSharedPointer<IKThememLoader>& theme, const QString& name)
{
    if (removeFirst(d->subThemes, theme))
        logSubTheme("removeSubTheme:", name);
}
