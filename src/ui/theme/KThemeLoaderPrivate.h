#pragma once

#include "ui/theme/KThemeClass.h"
#include "ui/theme/KThemeLoader.h"
#include "ui/theme/KThemeStyleReader.h"
#include "ui/theme/PreparedTheme.h"

#include <QMap>
#include <QPointer>
#include <QSet>
#include <QVector>
#include <QWeakPointer>

class KIconColorLoader;

// Calls the visitor with each object that still exists, until the visitor returns true. Returns whether it
// did. The visitor may change the list.
template<typename Interface, typename Visitor>
bool visitLiving(const QVector<QWeakPointer<Interface>>& references, Visitor visitor)
{
    if (references.isEmpty())
        return false;
    const QVector<QWeakPointer<Interface>> copy = references;
    return std::any_of(copy.begin(), copy.end(), [&](const QWeakPointer<Interface>& reference) {
        const QSharedPointer<Interface> object = reference.toStrongRef();
        return object && visitor(*object);
    });
}

// The data that the source files of KThemeLoader share.
class KThemeLoader::Private
{
public:
    explicit Private(KThemeLoader* owner);

    // Returns the class of the theme files, or null.
    const KThemeClass* findLoaded(const KThemeName& name) const
    {
        const KThemeClass* const known = findClass(classes, name);
        return known || !prepared ? known : prepared->read(name, classes);
    }

    const KThemeClass* baseOf(const KThemeClass& themeClass) const
    {
        const KThemeClass* const userBase =
            themeClass.userBase.text.isEmpty() ? nullptr : findClass(userClasses, themeClass.userBase);
        return userBase ? userBase : themeClass.base;
    }

    // Visits the class and its bases until the visitor returns true. The user's classes can be bases of each
    // other, so the number of steps is limited to the number of classes.
    template<typename Visitor>
    bool visitWithBases(const KThemeClass* themeClass, Visitor visitor) const
    {
        for (size_t left = classes.size() + userClasses.size(); themeClass && left > 0; --left) {
            if (visitor(*themeClass))
                return true;
            themeClass = baseOf(*themeClass);
        }
        return false;
    }

    // Returns the property of the class or of the nearest base that has it, or null.
    template<typename Item>
    const Item* findItem(const KThemeClass& themeClass, const KThemeName& property,
                         QHash<KThemeName, Item> KThemeClass::*properties) const
    {
        const Item* found = nullptr;
        visitWithBases(&themeClass, [&](const KThemeClass& candidate) {
            const auto item = (candidate.*properties).constFind(property);
            if (item != (candidate.*properties).constEnd())
                found = &*item;
            return found != nullptr;
        });
        return found;
    }
    // Sets `color` to the property's value. Returns false if neither the class nor a base has it.
    bool resolveColor(const KThemeClass& themeClass, const KThemeName& property, QColor& color) const;
    bool resolveGradient(const KThemeClass& themeClass, const KThemeName& property,
                         QGradient& gradient) const;
    bool resolveHint(const KThemeClass& themeClass, const KThemeName& property, int& value) const;
    // Sets `font` to the property's value. If a class has no font for a state, the plain property's font is
    // used.
    bool resolveFont(const KThemeClass& themeClass, const QString& property, QFont& font) const;
    const KThemeImageItem* findImage(const KThemeClass& themeClass, const KThemeName& property) const
    {
        return findItem(themeClass, property, &KThemeClass::images);
    }

    template<typename Value, typename Item, typename Convert>
    void addProperties(QMap<QString, Value>& map, const QString& themeClass,
                       QHash<KThemeName, Item> KThemeClass::*properties, Convert convert) const;

    // Returns the user's class for writing. Creates it if necessary.
    KThemeClass& changeUserClass(const QString& themeClass);
    template<typename Item>
    bool hasUserProperty(const QString& themeClass, const QString& property,
                         QHash<KThemeName, Item> KThemeClass::*properties) const;
    template<typename Item>
    void removeUserProperty(const QString& themeClass, const QString& property,
                            QHash<KThemeName, Item> KThemeClass::*properties);
    template<typename Tell>
    void tellHooks(Tell tell) const;
    void restoreUserClass(const pugi::xml_node& style, KThemeStyleReader& reader);

    mutable KThemeClassMap classes; // classes of a prepared theme are added when they are first looked up
    KThemeClassMap userClasses;
    std::unique_ptr<PreparedTheme> prepared;
    QStringList themeFiles; // the files that were read, without their imports
    // Names of base classes that weren't loaded yet when a class named them, keyed by this class.
    QHash<QString, QString> pendingBases;
    QMap<QString, QString> overrideFiles; // keyed by file name in lower case
    QSet<QString> loadedFiles;

    QColor baseColor;
    QString themeRelatedName;
    QString relativeResourcePath;
    QStringList relatedNamesRead;
    QStringList imageDirectories;
    QPointer<KIconSearchPathParser> iconPathParser;
    QPointer<KFontLoader> fontLoader;
    KIconColorLoader* const iconColorLoader;
    bool userStyleChanged = false;
    bool ignoreImports = false;

    QVector<QWeakPointer<IKThemeLoaderHook>> hooks;
    QVector<QWeakPointer<IKThememLoader>> subThemes;
};
