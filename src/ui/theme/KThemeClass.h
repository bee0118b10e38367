#pragma once

#include <QColor>
#include <QFont>
#include <QGradient>
#include <QHash>
#include <QImage>
#include <QSize>
#include <QStringList>

#include <memory>
#include <unordered_map>
#include <vector>

// The name of a class or property, stored with its hash. A lookup in a class and its bases then calculates
// the hash only once.
struct KThemeName
{
    KThemeName() = default;
    explicit KThemeName(const QString& name)
        : text(name)
        , hash(qHash(name))
    {}

    QString text;
    uint hash = 0; // Qt's hash of an empty string
};

inline bool operator==(const KThemeName& left, const KThemeName& right)
{
    return left.hash == right.hash && left.text == right.text;
}

inline uint qHash(const KThemeName& name, uint seed = 0)
{
    return name.hash ^ seed;
}

// A change of the base colour's saturation and value, each limited to 0 to 255.
struct KThemeColorShift
{
    int saturation = 0;
    int value = 0;
    int alpha = 255;

    QColor applyTo(const QColor& baseColor) const;
};

// A colour of a theme class. It is either fixed, or relative to the theme's base colour and computed by the
// first lookup.
struct KThemeColorItem
{
    bool followsBase = false; // whether shift defines the colour
    KThemeColorShift shift;
    mutable QColor fixed;
    mutable QColor madeFrom;
    // The value as written in the theme file, if it names another property. Otherwise, and if the theme was
    // loaded without such names, an empty string.
    QString paletteName;

    QColor color(const QColor& baseColor) const;
};

// A font of a theme class as the theme file describes it.
struct KThemeFontSpec
{
    QString family;
    // "true" for bold text, an empty string if the theme doesn't define it, and any other string for ordinary
    // text. italic and underline have the same values.
    QString bold;
    QString italic;
    QString underline;
    double pointSize = -1;
    int pixelSize = -1;
    QString path; // the path of a font file to register

    // Returns the font. Values that the theme doesn't set are those of the application's font.
    QFont build() const;
};

// A font of a theme class, built by the first lookup.
struct KThemeFontItem
{
    mutable std::shared_ptr<const KThemeFontSpec> spec;
    mutable QFont built;

    QFont font() const;
};

// A gradient of a theme class, built by the first lookup and again when the theme's base colour changes.
struct KThemeGradientItem
{
    struct ShiftedStop
    {
        double position;
        KThemeColorShift shift;
    };

    mutable QGradient built;
    mutable QColor madeFrom;
    mutable bool isBuilt = false;
    std::vector<ShiftedStop> shiftedStops;
    std::vector<QGradientStop> plainStops;

    QGradient gradient(const QColor& baseColor) const;
};

// An image of a theme class, found and loaded by the first lookup.
struct KThemeImageItem
{
    QString href; // as written in the theme file
    QStringList directories;
    mutable QString resolvedPath;
    mutable bool isResolved = false;
    mutable QImage loaded;
    mutable QImage scaled;
    mutable QSize scaledFor;
    mutable Qt::AspectRatioMode scaledMode = Qt::IgnoreAspectRatio;

    QString path() const;
    QImage image() const;
    QImage scaledImage(const QSize& size, Qt::AspectRatioMode mode) const;
};

// A style class of a theme.
struct KThemeClass
{
    KThemeName name;
    // The class that this one inherits from. The pointer is safe, since all loaded classes are deleted
    // together.
    const KThemeClass* base = nullptr;
    // The user's class that this one inherits from. It precedes base while it exists.
    KThemeName userBase;
    QStringList imageDirectories;
    bool keepPaletteNames = false;

    QHash<KThemeName, KThemeColorItem> colors;
    QHash<KThemeName, KThemeGradientItem> gradients;
    QHash<KThemeName, KThemeFontItem> fonts;
    QHash<KThemeName, KThemeImageItem> images;
    QHash<KThemeName, int> hints;
    QHash<KThemeName, QStringList> features;

    // Returns whether the class has any property other than features.
    bool hasProperties() const;
};

struct KThemeNameHash
{
    size_t operator()(const KThemeName& name) const noexcept { return name.hash; }
};

// A map whose classes keep their addresses, so that others can point to them.
using KThemeClassMap = std::unordered_map<KThemeName, KThemeClass, KThemeNameHash>;

inline const KThemeClass* findClass(const KThemeClassMap& classes, const KThemeName& name)
{
    const auto entry = classes.empty() ? classes.end() : classes.find(name);
    return entry == classes.end() ? nullptr : &entry->second;
}

namespace KShellThemeStyle {

// Copies the properties that target doesn't have, except features.
void copyStyleProperties(KThemeClass& target, const KThemeClass* source);

} // namespace KShellThemeStyle
