/*
 * Paints the shadow primitives of NuvoStyle onto transparent images and judges them by the alpha
 * or colour of chosen pixels. rings() builds the usual option, border() and painted() turn an
 * option into an image, and the tests read single pixels or compare whole images. The sample
 * points follow from the 120 by 100 rectangle and the shadow's depth. A few checks call
 * calculations directly, without painting.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "support/GuiTest.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/draw/style/NuvoStyleOptionShadowLine.h"

#include <QImage>
#include <QPainter>

namespace {

class NuvoStyleShadowTest : public support::GuiTest
{
protected:
    QImage painted(const QStyleOption& option, QStyle::PrimitiveElement element,
                   const QSize& size = {120, 100})
    {
        QImage image(size, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        style.drawPrimitive(element, &option, &painter);
        // Both checks hold drawPrimitive to handing the painter back without a leftover transform
        // or clip, either of which would spoil the caller's next drawing.
        EXPECT_TRUE(painter.transform().isIdentity());
        EXPECT_FALSE(painter.hasClipping());
        return image;
    }
    QImage border(const NuvoStyleOptionShadowBorder& option)
    {
        return painted(option, NuvoStyle::PE_KShadowBorder);
    }
    // With depth 20 and no offset, the free window inside the rectangle covers columns 20 to 99
    // and rows 20 to 79.
    static NuvoStyleOptionShadowBorder rings(int depth, const QPoint& offset = {})
    {
        NuvoStyleOptionShadowBorder option;
        option.rect = QRect(0, 0, 120, 100);
        option.shadowStyle = NuvoStyleOptionShadowBorder::ConcentricRings;
        option.drawShadow = true;
        option.shadowWidth = depth;
        option.shadowOffset = offset;
        option.radius = 6;
        return option;
    }
    static int alphaAt(const QImage& image, int x, int y) { return image.pixelColor(x, y).alpha(); }

    static QImage nothing()
    {
        QImage image(120, 100, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        return image;
    }

    // Returns the largest difference between the alpha values of two images.
    static int difference(const QImage& a, const QImage& b)
    {
        int largest = 0;
        for (int y = 0; y < a.height(); ++y)
            for (int x = 0; x < a.width(); ++x)
                largest = qMax(largest, qAbs(alphaAt(a, x, y) - alphaAt(b, x, y)));
        return largest;
    }

    const NuvoStyle style;
};

TEST_F(NuvoStyleShadowTest, RingsGrowDarkerTowardsTheWindowAndLeaveItFree)
{
    for (bool layered : {false, true}) {
        NuvoStyleOptionShadowBorder option = rings(20);
        option.layered = layered;
        const QImage image = border(option);
        for (int x = 1; x < 20; ++x)
            EXPECT_GE(alphaAt(image, x, 50), alphaAt(image, x - 1, 50)) << x;
        EXPECT_GT(alphaAt(image, 19, 50), 40) << layered;
        for (const QPoint& inWindow : {QPoint(20, 50), QPoint(99, 50), QPoint(60, 20), QPoint(60, 79)})
            EXPECT_EQ(alphaAt(image, inWindow.x(), inWindow.y()), 0) << inWindow.x() << ' ' << inWindow.y();
    }
    EXPECT_EQ(border(rings(0)), nothing());
}

TEST_F(NuvoStyleShadowTest, AWindowLiesToOneSideOfAShadowWithAnOffset)
{
    const QImage image = border(rings(20, {0, 8}));
    // The offset of 8 moves the window up: it spans rows 20 - 8 = 12 to 79 - 8 = 71, leaving 12
    // rows of shadow above and 28 below.
    EXPECT_EQ(alphaAt(image, 60, 12), 0);
    EXPECT_EQ(alphaAt(image, 60, 71), 0);
    EXPECT_GT(alphaAt(image, 60, 72), alphaAt(image, 60, 11));
}

TEST_F(NuvoStyleShadowTest, StretchedPictureLooksLikeTheShadow)
{
    for (int shadowStyle : {0, 1}) {
        for (const QPoint& offset : {QPoint(), QPoint(3, 6)}) {
            NuvoStyleOptionShadowBorder option = rings(16, shadowStyle ? offset : QPoint());
            option.shadowStyle = shadowStyle;
            option.blendLeft = option.blendTop = option.blendRight = option.blendBottom = 15;
            const QImage direct = border(option);
            // The reference picture is painted before useCache is set. Drawing with it fills
            // option.cache, although border() takes a const option, and the result may differ by
            // one alpha step.
            option.useCache = true;
            EXPECT_LE(difference(border(option), direct), 1) << shadowStyle << ' ' << offset.x();
            EXPECT_FALSE(option.cache.isNull());
            // The cached image of the earlier shadow must not be used.
            option.shadowWidth = 12;
            // The copy with its cache cleared has to be painted afresh at depth 12, so it shows
            // what option, still holding the picture for depth 16, must produce.
            NuvoStyleOptionShadowBorder changed = option;
            changed.clearCache();
            EXPECT_LE(difference(border(option), border(changed)), 1);
        }
    }
}

TEST_F(NuvoStyleShadowTest, InvisibleShadowStillTakesTheMouse)
{
    NuvoStyleOptionShadowBorder option = rings(20);
    option.opacity = 0;
    option.hasBorder = true;
    option.activeBorderColor = Qt::red;
    const QImage image = border(option);
    // Alpha 1 is invisible to the eye but not zero; Windows, for one, lets clicks through the
    // fully transparent pixels of a layered window. The border in column 19 is not affected by the
    // opacity of 0.
    EXPECT_EQ(alphaAt(image, 10, 50), 1);
    EXPECT_EQ(image.pixelColor(19, 50), QColor(Qt::red));
}

TEST_F(NuvoStyleShadowTest, OnlyCornersWithAGradientGetAPiece)
{
    NuvoStyleOptionShadowBorder option = rings(20);
    option.hasBorder = true;
    option.cornerExtent = 4;
    option.topLeftInnerGradient = QRadialGradient();
    const QImage image = border(option);
    // The two points mirror each other: 119 - 28 = 91 and 99 - 28 = 71. The first lies at the
    // corner whose gradient was replaced by a default one, the second at an untouched corner.
    EXPECT_EQ(alphaAt(image, 28, 28), 0);
    EXPECT_GT(alphaAt(image, 91, 71), 0);
}

TEST_F(NuvoStyleShadowTest, ASideWithoutAGradientHasNoShadow)
{
    NuvoStyleOptionShadowBorder option = rings(20);
    option.shadowStyle = NuvoStyleOptionShadowBorder::GradientStrips;
    option.radius = 0;
    option.leftGradient = QLinearGradient();
    const QImage image = border(option);
    // Columns 18 and 101 are equally far from the outer edges, so the replaced left gradient makes
    // the difference.
    EXPECT_EQ(alphaAt(image, 18, 50), 0);
    EXPECT_GT(alphaAt(image, 101, 50), 40);
}

TEST_F(NuvoStyleShadowTest, TheColourOfARampFadesBetweenItsStops)
{
    struct Style : NuvoStyle
    {
        using NuvoStyle::_getColorFromGradient;
    };
    const QGradient ramp = NuvoStyleOptionShadowBorder().leftGradient;
    EXPECT_EQ(Style::_getColorFromGradient(ramp, 0.3), QColor(0, 0, 0, 42));
    EXPECT_EQ(Style::_getColorFromGradient(ramp, 1.0).alpha(), 0);
    EXPECT_FALSE(Style::_getColorFromGradient(QLinearGradient(), 0.5).isValid());
}

TEST_F(NuvoStyleShadowTest, AFrameHasTwoColoursOrNone)
{
    NuvoStyleOptionShadowBorder option;
    option.rect = QRect(0, 0, 120, 100);
    option.borderRect = QRect(10, 10, 100, 80);
    option.captionHeight = 20;
    option.borderColor = Qt::red;
    option.activeBorderColor = Qt::blue;
    EXPECT_EQ(border(option), nothing());
    option.hasBorder = true;
    const QImage image = border(option);
    // The border starts at row 10, and a caption of 20 takes rows 10 to 29. Row 20 therefore shows
    // borderColor, while row 60 and the bottom row 10 + 80 - 1 = 89 show activeBorderColor.
    EXPECT_EQ(image.pixelColor(10, 20), QColor(Qt::red));
    EXPECT_EQ(image.pixelColor(109, 60), QColor(Qt::blue));
    EXPECT_EQ(image.pixelColor(60, 89), QColor(Qt::blue));
}

TEST_F(NuvoStyleShadowTest, ALineCastsItsShadowToOneSide)
{
    NuvoStyleOptionShadowLine option;
    option.rect = QRect(0, 0, 120, 10);
    // The lambda captures option by reference, so each call paints the fields as they stand at
    // that moment.
    const auto shadow = [&] { return painted(option, NuvoStyle::PE_KShadowLine); };
    const QImage none = shadow();
    EXPECT_EQ(alphaAt(none, 60, 0), 0);
    option.valid = true;
    EXPECT_GT(alphaAt(shadow(), 60, 0), alphaAt(shadow(), 60, 9));
    option.side = Qt::AlignTop;
    EXPECT_LT(alphaAt(shadow(), 60, 0), alphaAt(shadow(), 60, 9));
    option.side = Qt::AlignCenter;
    EXPECT_EQ(shadow(), none);
}

TEST_F(NuvoStyleShadowTest, RadiiSnapToThoseThatLookEven)
{
    // Radii can move either way: 13 goes up to 14, 21 down to 19, and 16 stays.
    const struct
    {
        int radius;
        bool withBorder;
        int snapped;
    } cases[] = {{0, false, 0},   {13, false, 14}, {16, false, 16}, {21, false, 19}, {44, false, 40},
                 {50, false, 48}, {51, false, 51}, {12, true, 12},  {19, true, 17}};
    for (const auto& entry : cases)
        EXPECT_EQ(NuvoStyle::adjustedQtRingShadowRadius(entry.radius, entry.withBorder), entry.snapped)
            << entry.radius;
}

} // namespace
