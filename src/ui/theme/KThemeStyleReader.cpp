/*
 * Turns the style elements of a theme document into the properties of a KThemeClass.
 * readProperties chooses a reading function by the element's name. The reader keeps state between
 * calls: m_palette has literal colours and colours that overrides replaced, m_references has
 * colours found by name, and m_names has the property names. Order therefore matters: an override
 * must be read after the values it replaces, and a class whose name ends in -Clean after the
 * override whose old colours it wants.
 */
#include "ui/theme/KThemeStyleReader.h"

#include "platform/krt/dirs.h"
#include "runtime/KxLoggerLite.h"
#include "ui/theme/KDrawHelperColorStrings.h"

#include <pugixml.hpp>

#include <charconv>
#include <cmath>
#include <cstring>
#include <optional>

namespace {

// Marks both the classes that want the colours from before an override and the palette keys under
// which these are stored.
const QLatin1String CleanSuffix("-Clean");

// A missing attribute gives an empty string, so callers can't tell it from an empty one.
QString text(const pugi::xml_node& element, const char* attribute)
{
    return QString::fromUtf8(element.attribute(attribute).value());
}

// Only the exact text "true" counts; "True" and "1" don't.
bool isTrue(const pugi::xml_attribute& attribute)
{
    return std::strcmp(attribute.value(), "true") == 0;
}

// Returns the number at the start of the string and moves position behind it. Doesn't depend on the locale.
template<typename Number>
std::optional<Number> leadingNumber(const char*& position)
{
    while (*position == ' ' || *position == '\t')
        ++position;
    // std::from_chars accepts a minus sign but neither a plus sign nor leading blanks, so these
    // are skipped first.
    if (*position == '+')
        ++position;
    Number number{};
    const auto [end, error] = std::from_chars(position, position + std::strlen(position), number);
    // Covers text without a number as well as numbers that don't fit the type. By then position
    // may already have moved past blanks and a plus sign.
    if (error != std::errc())
        return std::nullopt;
    position = end;
    return number;
}

std::optional<double> decimal(const char* value)
{
    // The whole text must be the number: "12.5" is accepted and "12px" isn't. The isfinite check
    // is needed because from_chars also reads "inf" and "nan".
    const std::optional<double> number = leadingNumber<double>(value);
    return number && std::isfinite(*number) && *value == '\0' ? number : std::nullopt;
}

// Returns the whole number, without its fraction.
std::optional<int> integer(const char* value)
{
    const std::optional<int> number = leadingNumber<int>(value);
    // "12" and "12.7" both give 12, while "12px" gives nothing. What follows the dot isn't
    // checked.
    return number && (*value == '\0' || *value == '.') ? number : std::nullopt;
}

// Ignores what follows the number, which lets point pass "0.5,1" and get 0.5. Text without a
// number gives 0.
double coordinate(const char* value)
{
    return leadingNumber<double>(value).value_or(0);
}

// A single number serves for both axes: "0.5" gives (0.5, 0.5) and "0,1" gives (0, 1). An empty
// attribute gives (0, 0).
QPointF point(const pugi::xml_attribute& attribute)
{
    const char* const comma = std::strchr(attribute.value(), ',');
    const double x = coordinate(attribute.value());
    return QPointF(x, comma ? coordinate(comma + 1) : x);
}

// Returns the number. If value isn't one, returns the skin's hint of that name.
int hint(const char* value, int fallback)
{
    if (!*value)
        return fallback;
    const std::optional<int> number = integer(value);
    return number ? *number : KDrawHelper::stringToHint(QString::fromUtf8(value), fallback);
}

double pointSize(const pugi::xml_attribute& attribute)
{
    // Tries decimal first because hint would cut 10.5 down to 10. Text that isn't a number is
    // looked up as a hint, and -1 stands for no size.
    const std::optional<double> size = decimal(attribute.value());
    return size ? *size : hint(attribute.value(), -1);
}

KThemeColorShift colorShift(const pugi::xml_node& element)
{
    const pugi::xml_attribute alpha = element.attribute("trans");
    // as_int() would turn a missing attribute into 0, that is, fully transparent. Without a value
    // the colour is opaque; an explicit 0 is kept.
    return {element.attribute("ds").as_int(), element.attribute("dv").as_int(),
            *alpha.value() ? alpha.as_int() : 255};
}

KThemeFontItem readFontItem(const pugi::xml_node& element)
{
    KThemeFontSpec spec;
    spec.family = text(element, "family");
    spec.bold = text(element, "bold");
    spec.italic = text(element, "italic");
    spec.underline = text(element, "underLine");
    spec.pointSize = pointSize(element.attribute("pointSize"));
    // The size attribute is only a second choice, used when pointSize is missing or not positive.
    // If neither is positive, the spec keeps the value from pointSize.
    if (spec.pointSize <= 0) {
        const double size = pointSize(element.attribute("size"));
        if (size > 0)
            spec.pointSize = size;
    }
    spec.pixelSize = hint(element.attribute("pixelSize").value(), -1);
    const QString path = text(element, "path");
    // The path in the file is relative to the resources directory. An empty one stays empty
    // instead of becoming that directory.
    if (!path.isEmpty())
        spec.path = krt::dirs::resources() + QLatin1Char('/') + path;
    KThemeFontItem item;
    // Copies of the item share this one spec, which is why it is const.
    item.spec = std::make_shared<const KThemeFontSpec>(std::move(spec));
    return item;
}

QGradient gradientShape(const pugi::xml_node& element)
{
    if (std::strcmp(element.name(), "linearGradient") == 0)
        return QLinearGradient(point(element.attribute("start")), point(element.attribute("end")));
    const QPointF center = point(element.attribute("center"));
    if (std::strcmp(element.name(), "conicalGradient") == 0)
        return QConicalGradient(center, coordinate(element.attribute("arg").value()));
    // Takes whatever isn't linear or conical as radial, so callers must check the element's name
    // first, as readProperties does.
    return QRadialGradient(center, coordinate(element.attribute("radius").value()),
                           point(element.attribute("focal")));
}

QGradient::Spread gradientSpread(const pugi::xml_node& element)
{
    const char* const spread = element.attribute("spread").value();
    if (std::strcmp(spread, "repeat") == 0)
        return QGradient::RepeatSpread;
    // A missing or unknown spread means pad.
    return std::strcmp(spread, "reflect") == 0 ? QGradient::ReflectSpread : QGradient::PadSpread;
}

// Returns the palette's key for the colour that a property had before an override file replaced it. If
// themeClass is empty, name is the value of a colour. Returns an empty string if the value doesn't name
// another property.
QString replacedColorKey(const QString& name, const QString& themeClass = QString())
{
    if (name.isEmpty())
        return QString();
    // Both forms lead to the same key. Property "text" of class "Button" gives
    // "Button::text-Clean", and so does the colour value "Button::text". That is how replacedColor
    // finds what rememberReplacedColor stored.
    if (!themeClass.isEmpty())
        return themeClass + QLatin1String("::") + name + CleanSuffix;
    return name.contains(QLatin1String("::")) ? name + CleanSuffix : QString();
}

void reportWrongColor(const QString& themeClass, const QString& property, const QString& value)
{
    // Colours can refer to classes that the program doesn't load.
    if (!value.isEmpty() && !value.contains(QLatin1String("::")))
        KxLoggerLite::writeWarning(
            "vuvizi", QString("The skin has no valid color for %1::%2: %3").arg(themeClass, property, value));
}

} // namespace

void KThemeStyleReader::readProperties(KThemeClass& themeClass, const pugi::xml_node& style,
                                       const QStringList& imageDirectories, const Options& options)
{
    // Appends the new directories, so those of earlier files stay in front; removeDuplicates keeps
    // the first of equal entries.
    if (!imageDirectories.isEmpty() && themeClass.imageDirectories != imageDirectories) {
        themeClass.imageDirectories += imageDirectories;
        themeClass.imageDirectories.removeDuplicates();
    }
    const bool isCleanClass = themeClass.name.text.endsWith(CleanSuffix);
    for (const pugi::xml_node element : style.children()) {
        if (!options.loadPrivate && isTrue(element.attribute("private")))
            continue;
        const char* const kind = element.name();
        const auto isKind = [kind](const char* name) { return std::strcmp(kind, name) == 0; };
        const KThemeName& property = propertyName(element.attribute("name").value());
        if (isKind("color")) {
            readColor(themeClass, property, element, isCleanClass, options.isOverride);
        } else if (isKind("hint")) {
            themeClass.hints.insert(property, hint(element.attribute("value").value(), 0));
        } else if (isKind("font")) {
            themeClass.fonts.insert(property, readFontItem(element));
        } else if (isKind("linearGradient") || isKind("conicalGradient") || isKind("radialGradient")) {
            themeClass.gradients.insert(property, readGradientItem(element));
        } else if (isKind("image")) {
            KThemeImageItem image;
            image.href = text(element, "href");
            // A copy of the list as it is now, so the merge above has to come first. Directories
            // that later files add to the class don't reach this image.
            image.directories = themeClass.imageDirectories;
            themeClass.images.insert(property, image);
        } else if (isKind("feature")) {
            const QString value = text(element, "value");
            // "a;b" gives two entries. Splitting an empty string would give a list with one empty
            // entry, so that case is handled apart.
            themeClass.features.insert(property,
                                       value.isEmpty() ? QStringList() : value.split(QLatin1Char(';')));
        }
    }
}

void KThemeStyleReader::readColor(KThemeClass& themeClass, const KThemeName& property,
                                  const pugi::xml_node& element, bool isCleanClass, bool isOverride)
{
    KThemeColorItem item = readColorItem(element, themeClass.keepPaletteNames);
    if (!item.followsBase && !item.fixed.isValid())
        reportWrongColor(themeClass.name.text, property.text, text(element, "value"));
    // Must run before storeColor, since it takes the old colour from the class.
    if (isOverride)
        rememberReplacedColor(themeClass, property, text(element, "value"));
    // A class with the suffix gets the colour from before the override. With the value
    // "Button::text" it takes what is stored as "Button::text-Clean", if there is such an entry,
    // and keeps the colour just read otherwise. The a attribute has no effect on a replaced
    // colour.
    if (isCleanClass) {
        const auto replaced = replacedColor(text(element, "value"));
        if (replaced) {
            item.followsBase = false;
            item.fixed = *replaced;
        }
    }
    // The property is a reference into m_names, and propertyName can insert there for the aliases.
    // Finish using it before the loop.
    storeColor(themeClass, property, item);
    for (const pugi::xml_node alias : element.children("subItem"))
        storeColor(themeClass, propertyName(alias.attribute("name").value()), item);
}

void KThemeStyleReader::storeColor(KThemeClass& themeClass, const KThemeName& property,
                                   const KThemeColorItem& item)
{
    // Creates an item if there is none. Its fixed colour is invalid, so a first definition doesn't
    // clear the cache; only a change of a valid colour does.
    KThemeColorItem& stored = themeClass.colors[property];
    // Classes that are read later use the new colour.
    if (stored.fixed.isValid() && stored.fixed != item.fixed)
        m_references.clear();
    stored = item;
}

void KThemeStyleReader::rememberReplacedColor(const KThemeClass& themeClass, const KThemeName& property,
                                              const QString& value)
{
    const QString key = replacedColorKey(property.text, themeClass.name.text);
    if (key.isEmpty())
        return;
    const auto existing = themeClass.colors.constFind(property);
    if (existing == themeClass.colors.constEnd()) {
        // The class doesn't have the property yet, so there is no old colour of its own. If the
        // new value names a property that was itself replaced, that property's old colour is
        // passed on.
        if (const std::optional<QColor> replaced = replacedColor(value))
            m_palette.insert(key, *replaced);
    } else if (!m_palette.contains(key)) {
        // Only the first replacement is recorded. If overrides turn red into blue and then blue
        // into green, the key keeps red.
        m_palette.insert(key, existing->fixed);
    }
}

std::optional<QColor> KThemeStyleReader::replacedColor(const QString& value) const
{
    const QString key = replacedColorKey(value);
    const auto replaced = key.isEmpty() ? m_palette.constEnd() : m_palette.constFind(key);
    return replaced == m_palette.constEnd() ? std::nullopt : std::optional<QColor>(*replaced);
}

KThemeColorItem KThemeStyleReader::readColorItem(const pugi::xml_node& element, bool keepPaletteName)
{
    KThemeColorItem item;
    // Both attributes need text. The value and a attributes are then ignored.
    if (*element.attribute("ds").value() && *element.attribute("dv").value()) {
        item.followsBase = true;
        item.shift = colorShift(element);
        return item;
    }
    const char* const value = element.attribute("value").value();
    // Literal colours have no palette name to keep.
    if (keepPaletteName && *value != '#')
        item.paletteName = QString::fromUtf8(value);
    item.fixed = colorFromValue(value);
    const std::optional<double> alpha = decimal(element.attribute("a").value());
    if (alpha && item.fixed.isValid())
        item.fixed.setAlpha(qRound(std::clamp(*alpha, 0.0, 1.0) * 255));
    return item;
}

KThemeGradientItem KThemeStyleReader::readGradientItem(const pugi::xml_node& element)
{
    KThemeGradientItem item;
    item.built = gradientShape(element);
    // Makes the coordinates relative to the painted shape, with 0 to 1 spanning its bounding box.
    item.built.setCoordinateMode(QGradient::ObjectBoundingMode);
    item.built.setSpread(gradientSpread(element));
    for (const pugi::xml_node stop : element.children("color")) {
        const double position = coordinate(stop.attribute("position").value());
        const KThemeColorShift shift = colorShift(stop);
        // A stop without ds and dv, or with both 0, has a fixed colour. The stops go into the
        // item's lists rather than into built, because the shifted ones need a base colour that
        // isn't known here.
        if (shift.saturation == 0 && shift.value == 0)
            item.plainStops.emplace_back(position, colorFromValue(stop.attribute("value").value()));
        else
            item.shiftedStops.push_back({position, shift});
    }
    return item;
}

QColor KThemeStyleReader::colorFromValue(const char* value)
{
    const QString key = QString::fromUtf8(value);
    // The palette comes first, so a value that is itself a key ending in -Clean finds the
    // remembered colour.
    for (const QHash<QString, QColor>* known : {&m_palette, &m_references}) {
        const auto color = known->constFind(key);
        if (color != known->constEnd())
            return *color;
    }
    const QColor color = KDrawHelper::stringToColor(key);
    // Literals don't depend on other colours, so they go into m_palette, which storeColor never
    // clears. Named colours go into m_references, and only if valid, so a name that can't be
    // resolved yet is tried again next time.
    if (*value == '#')
        m_palette.insert(key, color);
    else if (color.isValid())
        m_references.insert(key, color);
    return color;
}

const KThemeName& KThemeStyleReader::propertyName(const char* name)
{
    // Wraps the name without copying it, for the lookup only. The insert below makes its own copy,
    // so the cache doesn't depend on the memory of the document.
    const auto known = m_names.constFind(QByteArray::fromRawData(name, int(std::strlen(name))));
    if (known != m_names.constEnd())
        return *known;
    return *m_names.insert(name, KThemeName(QString::fromUtf8(name)));
}
