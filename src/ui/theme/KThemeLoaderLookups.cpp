/*
 * Answers questions about theme values. Each getter passes lookUp() three small functions, which
 * ask a hook, resolve the property in a class and ask a sub-theme, and lookUp() applies the shared
 * order of precedence. Resolving walks from a class through its bases, so an inherited value in an
 * earlier source wins over a direct one in a later source. Looking up a loaded class can add it to
 * the class map if the theme is prepared, even in const methods. The two has-methods at the end do
 * their own, simpler searches.
 */
#include "ui/theme/KThemeLoader.h"

#include "ui/theme/IKThemeLoaderHook.h"
#include "ui/theme/KThemeLoaderPrivate.h"

#include <QVarLengthArray>

namespace {

// The user's class whose font applies to all classes.
const QString GlobalUserStyle = QStringLiteral("_GlobalUserStyle");

// Decides what happens if a sub-theme names a base for a class that this theme doesn't have.
// FollowOne looks for that base in this theme's loaded classes and then gives up. FollowAll also
// asks the sub-themes about the base, then about its base, and so on.
enum class RelatedClasses { FollowOne, FollowAll };

// Looks up a value in hooks, user classes, sub-themes and loaded classes, in this order. askHook(hook, value)
// and resolve(class, value) set value and return whether there is one. askSubTheme(subTheme, className,
// found) returns the value.
template<typename Value, typename Theme, typename AskHook, typename Resolve, typename AskSubTheme>
Value lookUp(const Theme& theme, const QString& themeClass, const Value& fallback, bool* found,
             AskHook askHook, Resolve resolve, AskSubTheme askSubTheme, bool useGlobalUserStyle = false,
             RelatedClasses related = RelatedClasses::FollowOne)
{
    // Set in advance, so that the early returns below needn't do it. Only the way out at the end
    // sets it to false.
    if (found)
        *found = true;
    Value value = fallback;
    if (visitLiving(theme.hooks, [&](IKThemeLoaderHook& hook) { return askHook(hook, value); }))
        return value;

    const auto resolveIn = [&](const KThemeClass* candidate) {
        return candidate && resolve(*candidate, value);
    };
    KThemeName name(themeClass);
    // The user's class may get the value from one of its bases. This ends the search too, before
    // any sub-theme is asked.
    if (resolveIn(findClass(theme.userClasses, name)))
        return value;
    // Comes after the user's own class but before sub-themes and loaded classes, so a global font
    // replaces the theme's fonts but not a font that the user chose for this class.
    if (useGlobalUserStyle && resolveIn(findClass(theme.userClasses, KThemeName(GlobalUserStyle))))
        return value;

    QSet<QString> followed;
    for (;;) {
        // A sub-theme's class may have a base that only this theme has.
        KThemeName relatedName;
        // Goes backwards, so the last sub-theme in the list that has the value wins. Likewise, the
        // related name comes from the last one that names a base.
        for (int i = theme.subThemes.size() - 1; i >= 0; --i) {
            const QSharedPointer<IKThememLoader> subTheme = theme.subThemes.at(i).toStrongRef();
            if (!subTheme)
                continue;
            bool isFound = false;
            value = askSubTheme(*subTheme, name.text, &isFound);
            if (isFound)
                return value;
            if (relatedName.text.isEmpty())
                relatedName = KThemeName(subTheme->getRefBaseStyleClassName(name.text));
        }
        const KThemeClass* loaded = theme.findLoaded(name);
        // The related class is only a substitute for a class that this theme lacks. A class that
        // is loaded but has no value doesn't lead to it.
        if (!loaded && !relatedName.text.isEmpty())
            loaded = theme.findLoaded(relatedName);
        if (resolveIn(loaded))
            return value;
        // If a class was loaded, its bases have already been searched, so another round is only
        // useful when neither name is known here.
        if (loaded || related == RelatedClasses::FollowOne || relatedName.text.isEmpty())
            break;
        followed.insert(name.text);
        // Stops at circles. If sub-themes name B as the base of A and A as the base of B, the
        // second round has followed A and B, finds A again and ends.
        if (followed.contains(relatedName.text))
            break;
        name = relatedName;
    }
    if (found)
        *found = false;
    // Not `value`, because a hook or sub-theme without an answer may have overwritten it.
    return fallback;
}

} // namespace

bool KThemeLoader::Private::resolveColor(const KThemeClass& themeClass, const KThemeName& property,
                                         QColor& color) const
{
    const KThemeColorItem* const item = findItem(themeClass, property, &KThemeClass::colors);
    // The base colour is applied at each lookup, so a call of setBaseColor() affects the next one
    // without reading the theme again.
    if (item)
        color = item->color(baseColor);
    return item;
}

bool KThemeLoader::Private::resolveGradient(const KThemeClass& themeClass, const KThemeName& property,
                                            QGradient& gradient) const
{
    const KThemeGradientItem* const item = findItem(themeClass, property, &KThemeClass::gradients);
    if (item)
        gradient = item->gradient(baseColor);
    return item;
}

bool KThemeLoader::Private::resolveHint(const KThemeClass& themeClass, const KThemeName& property,
                                        int& value) const
{
    const int* const hint = findItem(themeClass, property, &KThemeClass::hints);
    if (hint)
        value = *hint;
    return hint;
}

bool KThemeLoader::Private::resolveFont(const KThemeClass& themeClass, const QString& property,
                                        QFont& font) const
{
    // Collects the property and its shorter forms: "text-hover-selected" gives
    // "text-hover-selected", "text-hover" and "text". A dash at the start isn't split off, as that
    // would give an empty name.
    QVarLengthArray<KThemeName, 4> names{KThemeName(property)};
    for (int dash = property.lastIndexOf(QLatin1Char('-')); dash > 0;
         dash = names.last().text.lastIndexOf(QLatin1Char('-')))
        names.append(KThemeName(property.left(dash)));

    return visitWithBases(&themeClass, [&](const KThemeClass& candidate) {
        // All names are tried in one class before its base is visited. So the plain "text" font of
        // a class wins over the "text-hover" font of its base.
        for (const KThemeName& name : names) {
            const auto item = candidate.fonts.constFind(name);
            if (item == candidate.fonts.constEnd())
                continue;
            font = item->font();
            return true;
        }
        return false;
    });
}

QColor KThemeLoader::getColor(const QString& themeClass, const QString& property, const QColor& fallback,
                              bool* found, bool flag)
{
    const KThemeName name(property);
    return lookUp(
        *d, themeClass, fallback, found,
        [&](IKThemeLoaderHook& hook, QColor& color) {
            color = hook.getColor(themeClass, property, QColor());
            // An invalid colour means that the hook has no answer, and the search goes on.
            return color.isValid();
        },
        [&](const KThemeClass& candidate, QColor& color) { return d->resolveColor(candidate, name, color); },
        [&](IKThememLoader& subTheme, const QString& className, bool* isFound) {
            return subTheme.getColor(className, property, fallback, isFound, flag);
        });
}

QGradient KThemeLoader::getGradient(const QString& themeClass, const QString& property,
                                    const QGradient& fallback, bool* found) const
{
    const KThemeName name(property);
    return lookUp(
        *d, themeClass, fallback, found,
        [&](IKThemeLoaderHook& hook, QGradient& gradient) {
            gradient = hook.getGradient(themeClass, property, QGradient());
            return gradient.type() != QGradient::NoGradient;
        },
        [&](const KThemeClass& candidate, QGradient& gradient) {
            return d->resolveGradient(candidate, name, gradient);
        },
        [&](IKThememLoader& subTheme, const QString& className, bool* isFound) {
            return subTheme.getGradient(className, property, fallback, isFound);
        });
}

int KThemeLoader::getHint(const QString& themeClass, const QString& property, int fallback, bool* found)
{
    const KThemeName name(property);
    return lookUp(
        *d, themeClass, fallback, found,
        [&](IKThemeLoaderHook& hook, int& value) {
            value = hook.getHint(themeClass, property, -1);
            // As -1 stands for no answer, a hook can't provide -1 as a hint. Theme classes can,
            // because they are asked for an item and not for a special value.
            return value != -1;
        },
        [&](const KThemeClass& candidate, int& value) { return d->resolveHint(candidate, name, value); },
        [&](IKThememLoader& subTheme, const QString& className, bool* isFound) {
            return subTheme.getHint(className, property, fallback, isFound);
        },
        false, RelatedClasses::FollowAll);
}

QFont KThemeLoader::getFont(const QString& themeClass, const QString& property, const QFont& fallback,
                            bool* found, bool ignoreGlobalUserStyle)
{
    static const QFont noFont;
    return lookUp(
        *d, themeClass, fallback, found,
        [&](IKThemeLoaderHook& hook, QFont& font) {
            font = hook.getFont(themeClass, property, noFont);
            // A hook that returns a font equal to the default-constructed one counts as having no
            // answer.
            return font != noFont;
        },
        [&](const KThemeClass& candidate, QFont& font) { return d->resolveFont(candidate, property, font); },
        [&](IKThememLoader& subTheme, const QString& className, bool* isFound) {
            return subTheme.getFont(className, property, fallback, isFound, false);
        },
        !ignoreGlobalUserStyle);
}

QImage KThemeLoader::getImage(const QString& themeClass, const QString& property, const QImage& fallback,
                              bool* found)
{
    const KThemeName name(property);
    return lookUp(
        *d, themeClass, fallback, found,
        [&](IKThemeLoaderHook& hook, QImage& image) {
            image = hook.getImage(themeClass, property, QImage());
            return !image.isNull();
        },
        [&](const KThemeClass& candidate, QImage& image) {
            const KThemeImageItem* const item = d->findImage(candidate, name);
            if (item)
                image = item->image();
            // An item ends the search whatever image it returns, even a null one. Only a hook's
            // null image is passed over.
            return item != nullptr;
        },
        [&](IKThememLoader& subTheme, const QString& className, bool* isFound) {
            return subTheme.getImage(className, property, fallback, isFound);
        });
}

QImage KThemeLoader::getScaledImage(const QString& themeClass, const QString& property, const QSize& size,
                                    Qt::AspectRatioMode mode, const QImage& fallback, bool* found)
{
    const KThemeName name(property);
    return lookUp(
        *d, themeClass, fallback, found,
        [&](IKThemeLoaderHook& hook, QImage& image) {
            // Hooks aren't told the size, so their image is returned as it is. Size and mode only
            // reach theme items and sub-themes.
            image = hook.getImage(themeClass, property, QImage());
            return !image.isNull();
        },
        [&](const KThemeClass& candidate, QImage& image) {
            const KThemeImageItem* const item = d->findImage(candidate, name);
            if (item)
                image = item->scaledImage(size, mode);
            return item != nullptr;
        },
        [&](IKThememLoader& subTheme, const QString& className, bool* isFound) {
            return subTheme.getScaledImage(className, property, size, mode, fallback, isFound);
        });
}

QString KThemeLoader::getImageHref(const QString& themeClass, const QString& property,
                                   const QString& fallback, bool* found)
{
    const KThemeName name(property);
    return lookUp(
        *d, themeClass, fallback, found,
        [&](IKThemeLoaderHook& hook, QString& path) {
            path = hook.getImageHref(themeClass, property, QString());
            return !path.isEmpty();
        },
        [&](const KThemeClass& candidate, QString& path) {
            const KThemeImageItem* const item = d->findImage(candidate, name);
            if (item)
                path = item->path();
            return item != nullptr;
        },
        [&](IKThememLoader& subTheme, const QString& className, bool* isFound) {
            return subTheme.getImageHref(className, property, fallback, isFound);
        });
}

bool KThemeLoader::hasThemeClass(const QString& themeClass)
{
    // The user's classes don't count here, so a class that only the user has changed is reported
    // as missing.
    return visitLiving(d->hooks, [&](IKThemeLoaderHook& hook) { return hook.hasThemeClass(themeClass); }) ||
           visitLiving(d->subThemes,
                       [&](IKThememLoader& subTheme) { return subTheme.hasThemeClass(themeClass); }) ||
           d->findLoaded(KThemeName(themeClass));
}

bool KThemeLoader::hasThemeImage(const QString& themeClass)
{
    visitLiving(d->hooks, [&](IKThemeLoaderHook& hook) {
        hook.hasThemeImage(themeClass);
        return false;
    });
    const KThemeName name(themeClass);
    const auto hasImage = [](const KThemeClass& candidate) { return !candidate.images.isEmpty(); };
    // An inherited image is enough. Either class may be null, in which case no class is visited
    // and the result is false.
    return d->visitWithBases(findClass(d->userClasses, name), hasImage) ||
           d->visitWithBases(d->findLoaded(name), hasImage);
}
