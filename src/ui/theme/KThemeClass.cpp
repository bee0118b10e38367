/*
 * Holds the values of theme classes and computes them on demand. Fonts, gradients, images and
 * relative colours start as descriptions from a theme file; a lookup turns them into Qt objects
 * and keeps the result in mutable members. The const methods therefore write to the item. Colours
 * and gradients also remember the base colour they were made from, and are made again when it
 * changes.
 */
#include "ui/theme/KThemeClass.h"

#include "platform/krt/PerfSpan.h"
#include "platform/krt/i18n.h"
#include "ui/theme/CurrentSkin.h"
#include "ui/theme/IKThememLoader.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QFontDatabase>
#include <QPainter>
#include <QScopedValueRollback>
#include <QSvgRenderer>

#include <algorithm>
#include <utility>

namespace {

// Returns the path of the image in the directories. A file for one of the user's languages precedes the file
// for all languages.
QString findImage(const QStringList& directories, const QString& href)
{
    const QStringList languages = krt::i18n::languages();
    QString path;
    bool isForLanguage = false;
    for (const QString& directory : directories) {
        const QDir folder(directory);
        for (const QString& language : languages) {
            const QString candidate = folder.filePath(language + QLatin1Char('/') + href);
            if (QFileInfo::exists(candidate)) {
                path = candidate;
                isForLanguage = true;
                break;
            }
        }
        // Once a language file is found, plain files in later directories no longer count, but a
        // language file there replaces the one found.
        if (!isForLanguage && folder.exists(href))
            return folder.filePath(href);
    }
    if (isForLanguage)
        return path;
    const QString resource = QLatin1String(":/") + href;
    return QFileInfo::exists(resource) ? resource : href;
}

// Returns a null image if the file isn't SVG.
QImage paintSvg(const QString& path, const QSize& size, Qt::AspectRatioMode mode)
{
    QSvgRenderer renderer(path);
    if (!renderer.isValid())
        return QImage();
    // The image has the size of the scaled view box, not the requested one: 32 x 16 scaled to 64 x
    // 64 with Qt::KeepAspectRatio gives 64 x 32. A very flat drawing could round to a height of 0
    // and give a null image, so both sides are at least 1.
    QImage image(renderer.viewBox().size().scaled(size, mode).expandedTo(QSize(1, 1)), QImage::Format_ARGB32);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    renderer.render(&painter);
    return image;
}

template<typename Item>
void copyMissing(QHash<KThemeName, Item>& target, const QHash<KThemeName, Item>& source)
{
    for (auto item = source.begin(); item != source.end(); ++item) {
        if (!target.contains(item.key()))
            target.insert(item.key(), item.value());
    }
}

// Returns the size of the application's text in design pixels, or 0 if the theme gives none. The
// application's font itself is in screen pixels already.
int usualDesignSize()
{
    static bool isAsked = false; // "QApplication" may give no size either
    IKThememLoader* const theme = isAsked ? nullptr : KDrawHelper::currentTheme();
    if (!theme)
        return 0;
    // Building the font of "QApplication" can lead back here through KThemeFontSpec::build(). The
    // flag makes the nested call return 0 instead of recursing without end.
    const QScopedValueRollback<bool> asked(isAsked, true);
    const QFont usual = theme->getFont("QApplication", "text", QFont(), nullptr, true);
    return usual.resolve() & QFont::SizeResolved ? usual.pixelSize() : 0;
}

} // namespace

QColor KThemeColorShift::applyTo(const QColor& baseColor) const
{
    int hue = 0;
    int baseSaturation = 0;
    int baseValue = 0;
    baseColor.getHsv(&hue, &baseSaturation, &baseValue);
    // With a base saturation of 200 and a shift of 80, the sum 280 becomes 255. The opacity comes
    // from the shift alone; that of the base colour is dropped.
    return QColor::fromHsv(hue, std::clamp(baseSaturation + saturation, 0, 255),
                           std::clamp(baseValue + value, 0, 255), std::clamp(alpha, 0, 255));
}

QColor KThemeColorItem::color(const QColor& baseColor) const
{
    // madeFrom starts as an invalid colour, so the first valid base colour differs from it and
    // starts the calculation.
    if (followsBase && madeFrom != baseColor) {
        fixed = shift.applyTo(baseColor);
        madeFrom = baseColor;
    }
    return fixed;
}

QFont KThemeFontSpec::build() const
{
    const auto isTrue = [](const QString& text) { return text == QLatin1String("true"); };
    QFont font;
    if (const int designSize = pointSize > 0 || pixelSize > 0 ? 0 : usualDesignSize(); designSize > 0)
        font.setPixelSize(designSize);
    if (!family.isEmpty())
        font.setFamily(family);
    if (pointSize > 0)
        font.setPointSizeF(pointSize);
    // Set after the point size, because QFont keeps only the size set last. If the theme gives
    // both, the pixels win.
    if (pixelSize > 0)
        font.setPixelSize(pixelSize);
    if (!bold.isEmpty())
        font.setBold(isTrue(bold));
    if (!italic.isEmpty())
        font.setItalic(isTrue(italic));
    if (!underline.isEmpty())
        font.setUnderline(isTrue(underline));
    if (!path.isEmpty())
        QFontDatabase::addApplicationFont(path);
    return font;
}

QFont KThemeFontItem::font() const
{
    // Cleared before build(), because building the application's own font calls this function again.
    if (const auto unbuilt = std::exchange(spec, nullptr))
        built = unbuilt->build();
    return built;
}

QGradient KThemeGradientItem::gradient(const QColor& baseColor) const
{
    if (!isBuilt || madeFrom != baseColor) {
        // setColorAt() replaces a stop at the same position, so a new base colour overwrites the
        // earlier shifted colours. The plain stops come second and win where both share a
        // position.
        for (const ShiftedStop& stop : shiftedStops)
            built.setColorAt(stop.position, stop.shift.applyTo(baseColor));
        for (const QGradientStop& stop : plainStops)
            built.setColorAt(stop.first, stop.second);
        madeFrom = baseColor;
        isBuilt = true;
    }
    return built;
}

QString KThemeImageItem::path() const
{
    if (!isResolved) {
        resolvedPath = href.isEmpty() ? href : findImage(directories, href);
        isResolved = true;
    }
    return resolvedPath;
}

QImage KThemeImageItem::image() const
{
    if (loaded.isNull())
        loaded.load(path());
    return loaded;
}

QImage KThemeImageItem::scaledImage(const QSize& size, Qt::AspectRatioMode mode) const
{
    // Only the last size and mode are kept, so a caller that alternates between two sizes scales
    // the image again each time.
    if (!scaled.isNull() && scaledFor == size && scaledMode == mode)
        return scaled;
    scaledFor = size;
    scaledMode = mode;
    if (path().endsWith(QLatin1String(".svg"))) {
        scaled = paintSvg(path(), size, mode);
        if (!scaled.isNull())
            return scaled;
    }
    const QImage original = image();
    scaled = original.isNull() ? original : original.scaled(size, mode);
    return scaled;
}

bool KThemeClass::hasProperties() const
{
    return !(colors.isEmpty() && hints.isEmpty() && fonts.isEmpty() && gradients.isEmpty() &&
             images.isEmpty());
}

void KShellThemeStyle::copyStyleProperties(KThemeClass& target, const KThemeClass* source)
{
    const krt::PerfMethodSpan span("KShellThemeStyle::copyStyleProperties");
    // To merge a chain of bases, call this for the nearest class first and the most basic one
    // last, since what the target already has is kept.
    if (!source)
        return;
    copyMissing(target.colors, source->colors);
    copyMissing(target.gradients, source->gradients);
    copyMissing(target.images, source->images);
    copyMissing(target.fonts, source->fonts);
    copyMissing(target.hints, source->hints);
}
