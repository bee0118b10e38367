/*
 * Stores the user's colours in one file for each skin, and the font and scale of text in settings
 * shared by all skins. A change is stored first, then the skin is loaded again, and the restore
 * functions bring the stored values back. setAccentHue() only puts new colours into the skin and
 * leaves storing and reloading to saveColors().
 */
#include "OwnLook.h"

#include "platform/Settings.h"
#include "platform/krt/dirs.h"
#include "ui/draw/Scaling.h"
#include "ui/skin/KSkin.h"
#include "ui/skin/SuiteSkin.h"
#include "ui/theme/IKThememLoader.h"

#include <QFile>

#include <cmath>

namespace ownlook {

namespace {

const QString Palette = QStringLiteral("CommonThemePalette");

QString colorFile(const QString& skinName)
{
    return krt::dirs::diviveData() + "/themes/gallery-" + skinName + ".kuip";
}

platform::Settings settings()
{
    return platform::Settings(QSettings::UserScope, "Halvane", "Gallery");
}

// Returns the brightness that people perceive.
double luminance(const QColor& color)
{
    // Undoes the sRGB curve, because the weights below hold only for linear light. Black gives 0
    // and white gives 1.
    const auto linear = [](double part) {
        return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF()) + 0.0722 * linear(color.blueF());
}

// Returns the colour in another hue with the same brightness, so that text on it stays readable.
QColor inHue(const QColor& color, int hue)
{
    const double saturation = color.hslSaturationF();
    double low = 0;
    double high = 1;
    QColor result = color;
    // Searches by halving, which works because luminance grows with lightness while hue and
    // saturation stay the same. It tries 0.5, then 0.25 or 0.75, and after twelve steps the range
    // is 1/4096 wide.
    for (int step = 0; step < 12; ++step) {
        const double lightness = (low + high) / 2;
        result = QColor::fromHslF(hue / 360.0, saturation, lightness, color.alphaF());
        (luminance(result) < luminance(color) ? low : high) = lightness;
    }
    return result;
}

} // namespace

void restoreColors(KSkin& skin, const QString& skinName)
{
    if (QFile::exists(colorFile(skinName)))
        skin.restoreUserCfg(colorFile(skinName));
}

void restoreText(KSkin& skin)
{
    const Text own = text();
    QStringList values;
    if (!own.family.isEmpty())
        values =
            QStringList{own.family, QString::number(KSkin::getDefaultFont().pointSizeF()), "false", "false"};
    // The list is empty if the user has no font of their own.
    skin.setThemeData("font", "_GlobalUserStyle", "text", values);
    // An own scale of 1.2 on a desktop with 1.5 gives 1.8.
    const double scale = own.scale * corvane::desktopTextScale();
    Scaling::setUIFontScaleFactor(scale); // scales everything that depends on the size of text
    skin.setFontScalingFactor(scale);
}

void saveColors(KSkin& skin)
{
    // The name is kept for the delayed call, which then loads the skin whose colours were saved.
    // As the skin is also the call's context, the call is dropped if the skin is deleted first.
    const QString name = skin.getSkinInfo().name;
    skin.saveUserCfg(colorFile(name));
    // The widget with which the user has changed a colour may be deleted while the skin is loaded, so this
    // runs later.
    QMetaObject::invokeMethod(
        &skin, [&skin, name] { skin.switchSkin(name, true); }, Qt::QueuedConnection);
}

void setAccentHue(KSkin& skin, int hue)
{
    for (const char* name : {"accent", "accent-hover", "accent-down", "accent-on", "accent-soft",
                             "accent-soft-hover", "accent-text", "accent-mark", "zq-color-public-hover"}) {
        // Removes the user's colour first, so that the new one is derived from the skin's own and
        // repeated changes don't add up. With a hue of -1, it stays removed.
        skin.setThemeData("color", Palette, name, {});
        const QColor color = skin.getTheme()->getColor(Palette, name, QColor());
        if (hue >= 0)
            skin.setThemeData("color", Palette, name, {inHue(color, hue).name()});
    }
    saveColors(skin);
}

int accentHue(const KSkin& skin)
{
    return skin.getTheme()->hasUserColor(Palette, "accent")
               ? skin.getTheme()->getColor(Palette, "accent", QColor()).hslHue()
               : -1;
}

void setText(KSkin& skin, const Text& text)
{
    settings().setValue("textFamily", text.family);
    settings().setValue("textScale", text.scale);
    // Must come after both values are stored, because restoreText() reads them from the settings.
    skin.switchSkin(skin.getSkinInfo().name, true);
}

Text text()
{
    return {settings().value("textFamily").toString(), settings().value("textScale", 1.0).toDouble()};
}

} // namespace ownlook
