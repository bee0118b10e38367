/*
 * Recolours and blurs images in place. Both kinds of effect first bring the image to 32 bits per
 * pixel. Then they either pass the colour of each pixel through blend or run a weighted average
 * along the rows and after that along the columns. Blending keeps no state between pixels, while
 * the blur reads from a copy of the line that it is changing.
 */
#include "ui/blur/BackgroundEffects.h"

#include <algorithm>
#include <array>

namespace {

// The weights add up to 1, so adding the same amount to red, green and blue raises the luminosity
// by just that amount. KLuminosityBlendingEffect depends on this.
constexpr double RedWeight = 0.3;
constexpr double GreenWeight = 0.59;
constexpr double BlueWeight = 0.11;

double luminosityOf(double red, double green, double blue)
{
    return RedWeight * red + GreenWeight * green + BlueWeight * blue;
}

// After success, each pixel can be accessed as one QRgb. The conversion can itself yield a null
// image, hence the second test.
bool prepare(QImage& image)
{
    if (image.isNull())
        return false;
    if (image.format() != QImage::Format_ARGB32_Premultiplied && image.format() != QImage::Format_RGB32)
        image = image.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    return !image.isNull();
}

using Channels = std::array<quint32, 4>;

// The order is blue, green, red, alpha, from the lowest byte up, so blur can put channel c back
// with a shift by 8 * c.
Channels channelsOf(QRgb pixel)
{
    return {pixel & 0xff, pixel >> 8 & 0xff, pixel >> 16 & 0xff, pixel >> 24};
}

// Blurs a line of pixels. Pixels farther away have less weight. The weighted sum moves along the line: each
// step adds the pixels ahead and subtracts those behind.
class LineBlur
{
public:
    LineBlur(int radius, int length)
        : m_radius(radius)
        , m_padded(size_t(length + 2 * radius + 2))
    {
        // The reciprocal of the weights' sum, as exact as 32 bits allow.
        const quint32 weights = quint32((radius + 1) * (radius + 1));
        // For radius 38, the weights add up to 39 * 39 = 1521, and the factor becomes 345 with
        // shift 19. White then gives 255 * 1521 * 345 >> 19 = 255, whereas a factor rounded down
        // to 344 would give 254.
        while (factor(weights) <= 512) {
            m_factor = factor(weights);
            ++m_shift;
        }
        --m_shift;
    }

    // The length must be the one given to the constructor, which sized m_padded for it. stride is
    // the distance in pixels between neighbours on the line.
    void blur(QRgb* line, int length, int stride)
    {
        // Beyond its ends, the line has the colour of its last pixel.
        const int start = m_radius;
        // The copy keeps the original colours, which later sums still need after the pixels have
        // been overwritten.
        for (int i = 0; i < int(m_padded.size()); ++i)
            m_padded[size_t(i)] = channelsOf(line[qBound(0, i - start, length - 1) * stride]);

        Channels sum{}, ahead{}, behind{};
        // With radius 2, the weights are 1, 2, 3, 2, 1.
        for (int offset = -m_radius; offset <= m_radius; ++offset) {
            for (size_t c = 0; c < sum.size(); ++c)
                sum[c] += quint32(m_radius + 1 - qAbs(offset)) * at(start + offset)[c];
        }
        // One step along the line raises the weight of the next m_radius + 1 pixels by one, and
        // lowers that of the current pixel and the m_radius pixels before it by one.
        for (int offset = 1; offset <= m_radius + 1; ++offset) {
            for (size_t c = 0; c < sum.size(); ++c) {
                ahead[c] += at(start + offset)[c];
                behind[c] += at(start + offset - m_radius - 1)[c];
            }
        }
        for (int i = 0; i < length; ++i) {
            const int here = start + i;
            QRgb pixel = 0;
            for (size_t c = 0; c < sum.size(); ++c) {
                pixel |= QRgb(quint64(sum[c]) * m_factor >> m_shift) << (8 * c);
                // The difference may wrap below zero, but unsigned arithmetic still gives the
                // correct sum.
                sum[c] += ahead[c] - behind[c];
                if (i + 1 < length) {
                    ahead[c] += at(here + m_radius + 2)[c] - at(here + 1)[c];
                    behind[c] += at(here + 1)[c] - at(here - m_radius)[c];
                }
            }
            line[i * stride] = pixel;
        }
    }

private:
    const Channels& at(int index) const { return m_padded[size_t(index)]; }
    quint32 factor(quint32 weights) const { return ((1u << m_shift) + weights - 1) / weights; }

    const int m_radius;
    std::vector<Channels> m_padded;
    quint32 m_factor = 0;
    int m_shift = 9;
};

} // namespace

KAbstractEffect::~KAbstractEffect() = default;

bool KAbstractBlendingEffect::apply(QImage& image) const
{
    if (!prepare(image))
        return false;
    for (int y = 0; y < image.height(); ++y) {
        auto* const line = reinterpret_cast<QRgb*>(image.scanLine(y));
        std::transform(line, line + image.width(), line, [this](QRgb pixel) {
            uchar red = uchar(qRed(pixel)), green = uchar(qGreen(pixel)), blue = uchar(qBlue(pixel));
            blend(red, green, blue);
            return qRgba(red, green, blue, qAlpha(pixel));
        });
    }
    return true;
}

void KCompositeBlendingEffect::addEffect(std::unique_ptr<KAbstractBlendingEffect> effect)
{
    m_effects.push_back(std::move(effect));
}

// The order of addEffect matters, as each effect gets the colour that the previous one produced.
void KCompositeBlendingEffect::blend(uchar& red, uchar& green, uchar& blue) const
{
    for (const auto& effect : m_effects)
        effect->blend(red, green, blue);
}

KLuminosityBlendingEffect::KLuminosityBlendingEffect(const QColor& color)
    : m_luminosity(luminosityOf(color.redF(), color.greenF(), color.blueF()))
    , m_strength(color.alphaF())
{}

void KLuminosityBlendingEffect::blend(uchar& red, uchar& green, uchar& blue) const
{
    constexpr double tiny = 1e-12;
    std::array<double, 3> color = {red / 255.0, green / 255.0, blue / 255.0};
    const double shift = m_strength * (m_luminosity - luminosityOf(color[0], color[1], color[2]));
    for (double& value : color)
        value += shift;
    // Colours outside the valid range lose saturation, but not brightness.
    const double luminosity = luminosityOf(color[0], color[1], color[2]);
    const auto [least, most] = std::minmax({color[0], color[1], color[2]});
    // A grey colour equals its own luminosity, so the comparison with tiny prevents a division by
    // zero.
    if (least < 0 && luminosity - least > tiny) {
        for (double& value : color)
            value = luminosity + (value - luminosity) * luminosity / (luminosity - least);
    }
    // For example, pure blue with a shift of 0.789 becomes (0.789, 0.789, 1.789) with luminosity
    // 0.899. Scaling the distances from 0.899 by 0.114 brings blue to 1 and the others to 0.886.
    if (most > 1 && most - luminosity > tiny) {
        for (double& value : color)
            value = luminosity + (value - luminosity) * (1 - luminosity) / (most - luminosity);
    }
    const auto byte = [](double value) { return uchar(qBound(0.0, value * 255, 255.0)); };
    red = byte(color[0]);
    green = byte(color[1]);
    blue = byte(color[2]);
}

KSaturationEffect::KSaturationEffect(double reduction)
    : m_reduction(qBound(0.0, reduction, 1.0))
{}

void KSaturationEffect::blend(uchar& red, uchar& green, uchar& blue) const
{
    // Grey has no saturation to lose, and returning here spares it the truncation below.
    if (red == green && green == blue)
        return;
    // With a reduction of 0.7, (200, 100, 50) has grey 124 and becomes (146, 116, 101).
    const int grey = int(luminosityOf(red, green, blue));
    for (uchar* const value : {&red, &green, &blue})
        *value = uchar((1 - m_reduction) * *value + m_reduction * grey);
}

KBlurEffect::KBlurEffect(int radius)
    : m_radius(qBound(2, radius, 254))
{}

bool KBlurEffect::apply(QImage& image) const
{
    if (!prepare(image))
        return false;
    const int width = image.width();
    const int height = image.height();
    const int stride = image.bytesPerLine() / int(sizeof(QRgb));
    auto* const pixels = reinterpret_cast<QRgb*>(image.bits());
    LineBlur rows(m_radius, width);
    for (int y = 0; y < height; ++y)
        rows.blur(pixels + y * stride, width, 1);
    // The columns are blurred from the result of the rows, which spreads each pixel in both
    // directions.
    LineBlur columns(m_radius, height);
    for (int x = 0; x < width; ++x)
        columns.blur(pixels + x, height, stride);
    return true;
}
