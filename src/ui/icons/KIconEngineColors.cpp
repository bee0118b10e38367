/*
 * Recolours icons, by different means for SVG and pixel images. For SVG, applyStyleColor()
 * collects fills and opacities for each icon mode, first from m_skinColors and then from
 * m_styleColors, and hands them to the SVG engine. Pixel images go through changePngBaseColor(),
 * which returns a changed copy.
 */
#include "ui/icons/KIconEngine.h"

#include "ui/icons/SvgIconEngine.h"

namespace {

// Roles that stand for every style class whose name begins so.
const QVector<QPair<QString, QString>>& classPrefixes()
{
    static const QVector<QPair<QString, QString>> prefixes = {{"IconBaseColor", "skinbase"},
                                                              {"IconThemeColor", "skintheme"}};
    return prefixes;
}

QColor colorOfRole(const KIconEngine::StyleColorMap& colors, const QString& role)
{
    for (auto color = colors.begin(); color != colors.end(); ++color) {
        if (color.key().compare(role, Qt::CaseInsensitive) == 0)
            return *color;
    }
    return QColor();
}

void addColors(SvgStyle& style, QIcon::Mode mode, const KIconEngine::StyleColorMap& colors,
               const QStringList& classes)
{
    for (const auto& [role, prefix] : classPrefixes()) {
        const QColor color = colorOfRole(colors, role);
        for (const QString& name : classes) {
            // Changes only the fill, so an opacity that an earlier call set for the same mode
            // remains.
            if (color.isValid() && name.startsWith(prefix))
                style[name].fill = QColor(color.rgb());
        }
    }
    // A class that is named itself has its own colour and opacity.
    for (const QString& name : classes) {
        const QColor normal = colors.value(name);
        if (!normal.isValid())
            continue;
        const QColor ofMode = colors.value(name + KIconEngine::pseudoSuffix(mode));
        const QColor color = ofMode.isValid() ? ofMode : normal;
        // The alpha moves into the opacity and the fill is opaque: alpha 51 of 255 gives opacity
        // 0.2.
        style[name] = {QColor(color.rgb()), color.alphaF()};
    }
}

// Takes hue and saturation from the base, lightness and alpha from the colour.
QRgb tinted(const QColor& base, QRgb color)
{
    const QColor old = QColor::fromRgba(color);
    // A grey base has hue -1, which qMax() turns into a valid 0. Black and white stay as they are,
    // while a mid-grey becomes pure red if the base is pure red.
    return QColor::fromHslF(qMax(0.0, base.hslHueF()), base.hslSaturationF(), old.lightnessF(), old.alphaF())
        .rgba();
}

} // namespace

void KIconEngine::applyStyleColor()
{
    const SvgIconEngine* svg = svgEngine();
    if (!svg || (m_skinColors.isEmpty() && m_styleColors.isEmpty()))
        return;
    const QStringList classes = svg->styleClasses();
    SvgIconEngine::Styles styles;
    for (const QIcon::Mode mode : {QIcon::Normal, QIcon::Disabled, QIcon::Active, QIcon::Selected}) {
        addColors(styles[mode], mode, m_skinColors, classes);
        // Comes second so that these colours replace the skin's.
        addColors(styles[mode], mode, m_styleColors, classes);
    }
    if (styles == svg->styles())
        return;
    // Cached icons and copies keep their own colours.
    m_icon.detach();
    // Gets the engine again, because detach() may have given m_icon a clone and left `svg` with
    // the other copies.
    svgEngine()->setStyles(styles);
}

QImage KIconEngine::changePngBaseColor(const QColor& base, const QImage& image)
{
    return image.colorCount() > 0 ? changePngBaseColorByTable(base, image, image.colorTable())
                                  : changePngBaseColorByPixel(base, image);
}

QImage KIconEngine::changePngBaseColorByTable(const QColor& base, const QImage& image,
                                              const QVector<QRgb>& colorTable)
{
    QVector<QRgb> table = colorTable;
    for (QRgb& color : table)
        color = tinted(base, color);
    QImage result = image;
    // The pixels are indexes into this table, so they need no change.
    result.setColorTable(table);
    return result;
}

QImage KIconEngine::changePngBaseColorByPixel(const QColor& base, const QImage& image)
{
    // This format has one unpremultiplied QRgb for each pixel, which the cast below and tinted()
    // rely on.
    QImage result = image.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < result.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(result.scanLine(y));
        for (int x = 0; x < result.width(); ++x)
            line[x] = tinted(base, line[x]);
    }
    return result;
}
