/*
 * Reads and changes the user's own values, which are kept in userClasses. Setters go through
 * changeUserClass, which creates the class if needed and sets userStyleChanged, the flag that
 * saveUserCfg checks; removers set it only if something was removed. The has functions look at the
 * class alone, while the get functions also search its bases and return the fallback if nothing
 * turns up. Lookups of colours, hints, fonts and images are first announced to the hooks, whose
 * return values aren't used.
 */
#include "ui/theme/KThemeLoader.h"

#include "ui/theme/IKThemeLoaderHook.h"
#include "ui/theme/KThemeLoaderPrivate.h"

// Call this only to make a change, since it marks the styles as changed even if the caller then
// stores nothing. The reference leads into userClasses, so use it before the class is removed.
KThemeClass& KThemeLoader::Private::changeUserClass(const QString& themeClass)
{
    userStyleChanged = true;
    const KThemeName name(themeClass);
    const auto [entry, isNew] = userClasses.try_emplace(name);
    // Only a new class gets its name and the loader's present image directories; an existing one
    // keeps what it has.
    if (isNew) {
        entry->second.name = name;
        entry->second.imageDirectories = imageDirectories;
    }
    return entry->second;
}

template<typename Item>
bool KThemeLoader::Private::hasUserProperty(const QString& themeClass, const QString& property,
                                            QHash<KThemeName, Item> KThemeClass::*properties) const
{
    // Doesn't walk through the bases, so a value that a get function finds in a base still counts
    // as absent here.
    const KThemeClass* const userClass = findClass(userClasses, KThemeName(themeClass));
    return userClass && findItem(*userClass, KThemeName(property), properties);
}

template<typename Item>
void KThemeLoader::Private::removeUserProperty(const QString& themeClass, const QString& property,
                                               QHash<KThemeName, Item> KThemeClass::*properties)
{
    // Uses find rather than changeUserClass, which would create a missing class and set the flag
    // for nothing. The class stays even when its last property is gone, so hasUserThemeClass still
    // returns true for it.
    const auto entry = userClasses.find(KThemeName(themeClass));
    if (entry != userClasses.end() && (entry->second.*properties).remove(KThemeName(property)) > 0)
        userStyleChanged = true;
}

// Notifies every hook of a lookup of the user's own values.
template<typename Tell>
void KThemeLoader::Private::tellHooks(Tell tell) const
{
    visitLiving(hooks, [&](IKThemeLoaderHook& hook) {
        tell(hook);
        // Keeps the visit going, so that one hook can't hide the lookup from the next.
        return false;
    });
}

bool KThemeLoader::hasUserColor(const QString& themeClass, const QString& property)
{
    d->tellHooks([&](IKThemeLoaderHook& hook) { hook.hasUserColor(themeClass, property); });
    return d->hasUserProperty(themeClass, property, &KThemeClass::colors);
}

void KThemeLoader::setUserColor(const QString& themeClass, const QString& property, const QColor& color)
{
    // Replaces the whole item. A colour that was a shift of the base colour becomes a fixed one
    // and no longer follows the base.
    KThemeColorItem item;
    item.fixed = color;
    d->changeUserClass(themeClass).colors.insert(KThemeName(property), item);
}

QColor KThemeLoader::getUserColor(const QString& themeClass, const QString& property, const QColor& fallback)
{
    d->tellHooks([&](IKThemeLoaderHook& hook) { hook.getUserColor(themeClass, property, fallback); });
    // Starts as the fallback because resolveColor leaves it untouched when it finds nothing. The
    // same pattern serves hints, fonts and gradients below.
    auto value = fallback;
    if (const KThemeClass* const userClass = findClass(d->userClasses, KThemeName(themeClass)))
        d->resolveColor(*userClass, KThemeName(property), value);
    return value;
}

void KThemeLoader::removeUserColor(const QString& themeClass, const QString& property)
{
    d->removeUserProperty(themeClass, property, &KThemeClass::colors);
}

bool KThemeLoader::hasUserHint(const QString& themeClass, const QString& property)
{
    d->tellHooks([&](IKThemeLoaderHook& hook) { hook.hasUserHint(themeClass, property); });
    return d->hasUserProperty(themeClass, property, &KThemeClass::hints);
}

void KThemeLoader::setUserHint(const QString& themeClass, const QString& property, int value)
{
    d->changeUserClass(themeClass).hints.insert(KThemeName(property), value);
}

int KThemeLoader::getUserHint(const QString& themeClass, const QString& property, int fallback)
{
    d->tellHooks([&](IKThemeLoaderHook& hook) { hook.getUserHint(themeClass, property, fallback); });
    auto value = fallback;
    // A stored 0 is a value like others and is returned instead of the fallback.
    if (const KThemeClass* const userClass = findClass(d->userClasses, KThemeName(themeClass)))
        d->resolveHint(*userClass, KThemeName(property), value);
    return value;
}

void KThemeLoader::removeUserHint(const QString& themeClass, const QString& property)
{
    d->removeUserProperty(themeClass, property, &KThemeClass::hints);
}

bool KThemeLoader::hasUserFont(const QString& themeClass, const QString& property)
{
    d->tellHooks([&](IKThemeLoaderHook& hook) { hook.hasUserFont(themeClass, property); });
    return d->hasUserProperty(themeClass, property, &KThemeClass::fonts);
}

void KThemeLoader::setUserFont(const QString& themeClass, const QString& property, const QFont& font)
{
    // Fills built and sets no spec, unlike the items that KThemeStyleReader makes from a font
    // element.
    KThemeFontItem item;
    item.built = font;
    d->changeUserClass(themeClass).fonts.insert(KThemeName(property), item);
}

QFont KThemeLoader::getUserFont(const QString& themeClass, const QString& property, const QFont& fallback)
{
    d->tellHooks([&](IKThemeLoaderHook& hook) { hook.getUserFont(themeClass, property, fallback); });
    auto value = fallback;
    // Passes the plain property name because resolveFont also tries its shorter forms. If the user
    // has set only "text", asking for "text-title" returns that font, though hasUserFont says
    // false for "text-title".
    if (const KThemeClass* const userClass = findClass(d->userClasses, KThemeName(themeClass)))
        d->resolveFont(*userClass, property, value);
    return value;
}

void KThemeLoader::removeUserFont(const QString& themeClass, const QString& property)
{
    d->removeUserProperty(themeClass, property, &KThemeClass::fonts);
}

// The gradient functions don't notify the hooks.
bool KThemeLoader::hasUserGradient(const QString& themeClass, const QString& property)
{
    return d->hasUserProperty(themeClass, property, &KThemeClass::gradients);
}

void KThemeLoader::setUserGradient(const QString& themeClass, const QString& property, QGradient* gradient)
{
    // Takes ownership: the gradient is deleted on return, so it must come from new and the caller
    // must not use it afterwards. Null returns before changeUserClass and so neither creates a
    // class nor sets the flag.
    const std::unique_ptr<QGradient> owned(gradient);
    if (!owned)
        return;
    KThemeGradientItem item;
    // Copies the base part only, which is enough because Qt stores the data of every kind of
    // gradient there. The item's own stop lists stay empty, and that makes writeGradient take the
    // stops from built.
    item.built = *owned;
    d->changeUserClass(themeClass).gradients.insert(KThemeName(property), item);
}

QGradient KThemeLoader::getUserGradient(const QString& themeClass, const QString& property,
                                        const QGradient& fallback)
{
    auto value = fallback;
    if (const KThemeClass* const userClass = findClass(d->userClasses, KThemeName(themeClass)))
        d->resolveGradient(*userClass, KThemeName(property), value);
    return value;
}

void KThemeLoader::removeUserGradient(const QString& themeClass, const QString& property)
{
    d->removeUserProperty(themeClass, property, &KThemeClass::gradients);
}

bool KThemeLoader::hasUserImageHref(const QString& themeClass, const QString& property)
{
    d->tellHooks([&](IKThemeLoaderHook& hook) { hook.hasUserImageHref(themeClass, property); });
    return d->hasUserProperty(themeClass, property, &KThemeClass::images);
}

void KThemeLoader::setUserImageHref(const QString& themeClass, const QString& property, const QString& href)
{
    // Has to come before the lookup of the old image below, which reads from this class. For a
    // property the class doesn't have yet, value() returns a default item.
    KThemeClass& userClass = d->changeUserClass(themeClass);
    const KThemeName name(property);
    KThemeImageItem item;
    item.href = href;
    // An image that came from a file keeps its directories.
    item.directories = userClass.images.value(name).directories;
    userClass.images.insert(name, item);
}

QString KThemeLoader::getUserImageHref(const QString& themeClass, const QString& property,
                                       const QString& fallback)
{
    d->tellHooks([&](IKThemeLoaderHook& hook) { hook.getUserImageHref(themeClass, property, fallback); });
    const KThemeClass* const userClass = findClass(d->userClasses, KThemeName(themeClass));
    const KThemeImageItem* const image = userClass ? d->findImage(*userClass, KThemeName(property)) : nullptr;
    // Returns the item's path(), not the href as it was set. The fallback is returned as given.
    return image ? image->path() : fallback;
}

void KThemeLoader::removeUserImageHref(const QString& themeClass, const QString& property)
{
    d->removeUserProperty(themeClass, property, &KThemeClass::images);
}

bool KThemeLoader::hasUserThemeClass(const QString& themeClass)
{
    // True for a class that exists, even if it has no properties left.
    return findClass(d->userClasses, KThemeName(themeClass));
}

void KThemeLoader::removeUserThemeClass(const QString& themeClass)
{
    // Erases this entry only; classes that name it as their userBase aren't changed. Removing an
    // unknown class doesn't set the flag.
    if (d->userClasses.erase(KThemeName(themeClass)) > 0)
        d->userStyleChanged = true;
}

void KThemeLoader::clearUserCfg()
{
    d->userClasses.clear();
    // Set even if there were no classes, so that the next saveUserCfg deletes the file.
    setUserChangeStyle(true);
}

void KThemeLoader::setUserChangeStyle(bool changed)
{
    // Passing false makes saveUserCfg leave the file as it is until the next change.
    d->userStyleChanged = changed;
}
