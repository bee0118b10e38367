/*
 * Finds one property by walking from a class through its bases and taking the first definition
 * met, so a class hides what its bases define. The resolve functions return whether they found a
 * value and write to their last argument only then, so callers can put a fallback there
 * beforehand. findImage hands out a pointer to the stored item instead.
 */
#include "ui/theme/KThemeLoaderPrivate.h"

#include <QVarLengthArray>

bool KThemeLoader::Private::resolveColor(const KThemeClass& themeClass, const KThemeName& property,
                                         QColor& color) const
{
    return visitWithBases(&themeClass, [&](const KThemeClass& candidate) {
        const auto item = candidate.colors.constFind(property);
        if (item == candidate.colors.constEnd())
            return false;
        // Computed from baseColor at the time of the call, so a result that a caller keeps can
        // become outdated when baseColor changes.
        color = item->color(baseColor);
        return true;
    });
}

bool KThemeLoader::Private::resolveGradient(const KThemeClass& themeClass, const KThemeName& property,
                                            QGradient& gradient) const
{
    return visitWithBases(&themeClass, [&](const KThemeClass& candidate) {
        const auto item = candidate.gradients.constFind(property);
        if (item == candidate.gradients.constEnd())
            return false;
        gradient = item->gradient(baseColor);
        return true;
    });
}

bool KThemeLoader::Private::resolveHint(const KThemeClass& themeClass, const KThemeName& property,
                                        int& value) const
{
    return visitWithBases(&themeClass, [&](const KThemeClass& candidate) {
        const auto hint = candidate.hints.constFind(property);
        if (hint == candidate.hints.constEnd())
            return false;
        value = *hint;
        return true;
    });
}

bool KThemeLoader::Private::resolveFont(const KThemeClass& themeClass, const QString& property,
                                        QFont& font) const
{
    // Lists the property and its shorter forms, longest first: "text-title-bold" gives
    // "text-title-bold", "text-title" and "text". The loop stops at a dash in first place, since
    // cutting there would leave an empty name.
    QVarLengthArray<KThemeName, 4> names{KThemeName(property)};
    for (int dash = property.lastIndexOf(QLatin1Char('-')); dash > 0;
         dash = names.last().text.lastIndexOf(QLatin1Char('-')))
        names.append(KThemeName(property.left(dash)));

    return visitWithBases(&themeClass, [&](const KThemeClass& candidate) {
        // Tries all the names in one class before going on to its base. A "text" font of the class
        // itself therefore wins over a "text-title" font of the base.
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

const KThemeImageItem* KThemeLoader::Private::findImage(const KThemeClass& themeClass,
                                                        const KThemeName& property) const
{
    const KThemeImageItem* image = nullptr;
    visitWithBases(&themeClass, [&](const KThemeClass& candidate) {
        const auto item = candidate.images.constFind(property);
        // The pointer leads into the class's own hash. Use it before that hash changes or the
        // class is removed.
        if (item != candidate.images.constEnd())
            image = &*item;
        return image != nullptr;
    });
    return image;
}
