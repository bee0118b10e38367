/*
 * Applies values that replace those of the skin's theme. setThemeData() picks the kind of value by
 * its type string, converts the texts and passes the result to the theme; an empty list removes
 * the replacement instead. Fonts and icon colours have methods of their own, because a font can
 * also change the scaling of all text, and an icon colour also affects icons that exist already.
 * Listeners are told last, when the theme has its new value.
 */
#include "ui/skin/KSkinPrivate.h"

#include "core/UsageEvents.h"
#include "ui/skin/SuiteSkin.h"
#include "ui/theme/IKResourceLoader.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/KDrawHelperColorStrings.h"

#include <QApplication>
#include <QFontInfo>

#include <cmath>
#include <optional>

// Values of the skin that the user replaces.

namespace {

// Returns the number, or 0 if the text isn't one. Returns nothing for "inf" and "nan", which can't be drawn.
std::optional<double> number(const QString& text)
{
    const double value = text.toDouble();
    return std::isfinite(value) ? std::optional(value) : std::nullopt;
}

// Expects the kind in values[0], the start point in 1 and 2, the end point in 3 and 4, and then
// pairs of position and colour. The coordinates are read without a check of the size, so the
// caller must make sure that they are there.
std::unique_ptr<QLinearGradient> linearGradient(const QStringList& values)
{
    const auto coordinate = [&values](int index) { return number(values[index]).value_or(0); };
    auto gradient =
        std::make_unique<QLinearGradient>(coordinate(1), coordinate(2), coordinate(3), coordinate(4));
    // Coordinates are fractions of the painted object: from 0, 0 to 0, 1 runs from its top to its
    // bottom, whatever its size.
    gradient->setCoordinateMode(QGradient::ObjectBoundingMode);
    // A last position without a colour is dropped: of 8 values, only the pair at 5 and 6 is read,
    // because 7 + 1 isn't less than 8.
    for (int i = 5; i + 1 < values.size(); i += 2) {
        const std::optional<double> position = number(values[i]);
        if (position && *position >= 0 && *position <= 1)
            gradient->setColorAt(*position, KDrawHelper::stringToColor(values[i + 1]));
    }
    return gradient;
}

// Reads the size from the font itself, so the caller must have set it before.
void reportStyle(const QFont& font, const QString& values, const char* isBold, const char* isItalic,
                 const char* style)
{
    corvane::postUsageEvent("lumio_skin_font_fontset", {{"is_bold", isBold},
                                                        {"is_italic", isItalic},
                                                        {"fontsize", QString::number(font.pointSizeF())},
                                                        {"position", "KSkin setThemeData " + values}});
    NuvoSkin::writeLog(values + ": setThemeData set font " + style);
}

// Returns the application's font with the given values. scalingFactor is that of all text, which a theme's
// fonts don't contain.
QFont userFont(const QStringList& values, double scalingFactor)
{
    const QString all = values.join(';');
    // Values that aren't given stay as in the application's font. Its size has the scaling factor
    // divided out: 15 points at a factor of 1.5 become 10.
    QFont font = QApplication::font();
    // In points, because a theme scales its sizes in pixels for the screen.
    font.setPointSizeF(QFontInfo(font).pointSizeF() / scalingFactor);
    // Needs at least one value; setUserThemeFont() handles the empty list itself.
    font.setFamily(values[0]);
    // A size that is missing, not a number, infinite or not above 0 keeps the size calculated
    // above.
    const double size = number(values.value(1)).value_or(0);
    if (size > 0)
        font.setPointSizeF(size);
    // Just the exact text "true" turns bold on. Without this value, the weight of the
    // application's font remains.
    if (values.size() > 2)
        font.setBold(values[2] == "true");
    if (values.size() > 2 && font.bold())
        reportStyle(font, all, "1", font.italic() ? "1" : "0", "bold");
    if (values.size() > 3)
        font.setItalic(values[3] == "true");
    if (values.size() > 3 && font.italic())
        reportStyle(font, all, font.bold() ? "1" : "0", "1", "italic");
    return font;
}

} // namespace

void KSkin::setThemeData(const QString& type, const QString& themeClass, const QString& property,
                         const QStringList& values)
{
    IKThememLoader& theme = *getTheme();
    // An empty list means removal in each of the branches below. value(0) then gives an empty
    // text, where an index would be out of range.
    const bool isRemoved = values.isEmpty();
    const QString first = values.value(0);
    if (type == "color") {
        if (isRemoved)
            theme.removeUserColor(themeClass, property);
        else
            theme.setUserColor(themeClass, property, KDrawHelper::stringToColor(first));
    } else if (type == "gradient") {
        if (isRemoved) {
            theme.removeUserGradient(themeClass, property);
        } else if (first == "linearGradient") {
            // The shortest gradient has 7 values: the kind, four coordinates and one pair of
            // position and colour. With fewer, the theme stays as it is and no signal is emitted.
            if (values.size() < 7)
                return;
            // release() gives up ownership, so nothing here deletes the gradient after the call.
            theme.setUserGradient(themeClass, property, linearGradient(values).release());
        }
    } else if (type == "image") {
        if (isRemoved)
            theme.removeUserImageHref(themeClass, property);
        else
            theme.setUserImageHref(themeClass, property, first);
    } else if (type == "hint") {
        // A text that isn't a whole number becomes the hint 0.
        if (isRemoved)
            theme.removeUserHint(themeClass, property);
        else
            theme.setUserHint(themeClass, property, first.toInt());
    } else if (type == "font") {
        setUserThemeFont(themeClass, property, values);
    } else if (type == "icon_color") {
        setUserIconColors(themeClass, values);
    }
    Q_EMIT userThemeDataChanged(type, themeClass, property, values);
}

// Takes the family, size, bold, italic and scaling factor in this order; those after the family
// are optional.
void KSkin::setUserThemeFont(const QString& themeClass, const QString& property, const QStringList& values)
{
    if (values.isEmpty()) {
        getTheme()->removeUserFont(themeClass, property);
        // The removed font may have brought its own factor, so scaling goes back to that of the
        // desktop.
        setFontScalingFactor(corvane::desktopTextScale());
    } else {
        // Must come before the new factor is set below, because the size of the application's font
        // is divided by the factor that is still in effect. With a new factor of 2 instead of the
        // old 1.5, 15 points would become 7.5 rather than 10.
        getTheme()->setUserFont(themeClass, property, userFont(values, fontScalingFactor()));
    }
    if (values.size() > 4) {
        if (const std::optional<double> factor = number(values[4]))
            setFontScalingFactor(*factor);
        writeLog(values.join(';') + ": setThemeData set font scaling factor");
    }
    // The application's font is the user's for everything.
    if (themeClass == QLatin1String("_GlobalUserStyle"))
        updateFont();
}

// Also recolours existing icons, because other classes can inherit the colours.
void KSkin::setUserIconColors(const QString& themeClass, const QStringList& values)
{
    // Removal is for the whole class, not just for the two colours that are set here.
    if (values.isEmpty())
        getTheme()->removeUserThemeClass(themeClass);
    else
        getTheme()->setUserColor(themeClass, "IconBaseColor", KDrawHelper::stringToColor(values[0]));
    if (values.size() > 1)
        getTheme()->setUserColor(themeClass, "IconThemeColor", KDrawHelper::stringToColor(values[1]));

    // Goes through the icons of all classes, not just themeClass. Colours are looked up again for
    // each, after the theme has been changed above, so that inherited ones are current too.
    for (auto icon = d->recoloredIcons.cbegin(); icon != d->recoloredIcons.cend(); ++icon) {
        const QString& ownClass = icon.key().first;
        const QString essenceName = refEssenceThemeName(ownClass);
        QHash<QString, QColor> colors = d->iconColors(*this, essenceName, ownClass);
        getResourceLoader()->adjustIconColor(icon->cacheKey(), colors, essenceName);
    }
}
