#pragma once

#include <QColor>
#include <QFont>
#include <QGradient>
#include <QHash>
#include <QImage>
#include <QSize>
#include <QStringList>

#include <memory>
#include <vector>

// The name of a class or a property with its hash, so that a look-up along many bases hashes it once.
struct KThemeName
{
    KThemeName() = default;
    explicit KThemeName(const QString& name)
        : text(name)
        , hash(qHash(name))
    {}

    QString text;
    uint hash = 0; // as Qt's of an empty text
};

inline bool operator==(const KThemeName& left, const KThemeName& right)
{
    return left.hash == right.hash && left.text == right.text;
}

inline uint qHash(const KThemeName& name, uint seed = 0)
{
    return name.hash ^ seed;
}

// Moves the base colour in saturation and value, each kept within 0 to 255.
struct KThemeColorShift
{
    int saturation = 0;
    int value = 0;
    int alpha = 255;

    QColor applyTo(const QColor& baseColor) const;
};

// The properties of a class as the theme file describes them. What costs time is made of them on the first
// look-up and then kept: hence the mutable members.

struct KThemeColorItem
{
    // A colour that follows the theme's base colour has a shift; color() makes it.
    bool followsBase = false;
    KThemeColorShift shift;
    mutable QColor fixed;
    mutable QColor madeFrom;
    // The colour's value as written, when it names another property and the load keeps such names.
    QString paletteName;

    QColor color(const QColor& baseColor) const;
};

struct KThemeFontSpec
{
    QString family;
    // "true", anything else for false, or empty to leave the style as it is.
    QString bold;
    QString italic;
    QString underline;
    double pointSize = -1;
    int pixelSize = -1;
    // A font file to register.
    QString path;

    // What isn't said here is as in the application's font.
    QFont build() const;
};

struct KThemeFontItem
{
    mutable std::shared_ptr<const KThemeFontSpec> spec;
    mutable QFont built;

    QFont font() const;
};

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

struct KThemeImageItem
{
    // As written in the theme file; the path is searched in the directories once.
    QString href;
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

// One style class of a theme.
struct KThemeClass
{
    KThemeName name;
    // The class that this one inherits from. Loaded classes live and die together, so a pointer is safe among
    // them.
    const KThemeClass* base = nullptr;
    // The user's classes come and go: such a base is linked by name and goes before the other while it
    // exists.
    KThemeName userBase;
    QStringList imageDirectories;
    bool keepPaletteNames = false;

    QHash<KThemeName, KThemeColorItem> colors;
    QHash<KThemeName, KThemeGradientItem> gradients;
    QHash<KThemeName, KThemeFontItem> fonts;
    QHash<KThemeName, KThemeImageItem> images;
    QHash<KThemeName, int> hints;
    QHash<KThemeName, QStringList> features;

    // Features don't count.
    bool hasProperties() const;
};

namespace KShellThemeStyle {

// Copies every property that the target lacks, features excepted.
void copyStyleProperties(KThemeClass& target, const KThemeClass* source);

} // namespace KShellThemeStyle
