/*
 * Paints boxes with drawBackGround() into small images and checks single pixels. A test chooses
 * the look with setTheme(), the widget's state with option and the caller's own wishes with args;
 * box() and middle() then paint afresh, so each change shows in the next call. The cases cover
 * sharp edges at several scales, the cached corners, the choice of colour by state, clipping and
 * the focus line.
 */
#include "ui/draw/KDrawHelperBackground.h"

#include "support/ThemedTest.h"

#include <QStyleOption>

#include <array>

using namespace KDrawHelper;

namespace {

const QColor red(255, 0, 0);
// The #008000 of the themes. Qt::green is the brighter #00ff00 and wouldn't match.
const QColor green(0, 128, 0);
const QColor blue(0, 0, 255);

// Has no radius and no render hints, while roundBox has a radius of 6 and antialiasing. Tests that
// loop over both cover square and smooth drawing.
const char flatBox[] = "<style class='Box'><color name='background' value='#ff0000'/>"
                       "<color name='background-hover' value='#0000ff'/>"
                       "<color name='border' value='#008000'/></style>";
const char roundBox[] = "<style class='Box'><color name='background' value='#ff0000'/>"
                        "<color name='border' value='#008000'/><hint name='borderRadius' value='6'/>"
                        "<hint name='RenderHints' value='1'/></style>";

} // namespace

class KDrawHelperBackgroundTest : public support::ThemedTest
{
protected:
    KDrawHelperBackgroundTest() { option.state = QStyle::State_Enabled; }

    QImage box(double devicePixelRatio = 1, const QColor& behind = Qt::transparent)
    {
        // The box covers pixels 2 to 17 of 20, so a margin of two pixels on each side shows
        // anything painted too far out.
        return painted(
            {20, 20}, devicePixelRatio,
            [this](QPainter* painter) { drawBackGround(painter, QRect(2, 2, 16, 16), "Box", &option, args); },
            behind);
    }
    QColor middle() { return box().pixelColor(10, 10); }

    QStyleOption option;
    KDrawBackGroundExArgs args;
};

TEST_F(KDrawHelperBackgroundTest, BorderIsOneCrispLineInsideTheRectangle)
{
    for (const char* theme : {flatBox, roundBox}) {
        setTheme(theme);
        for (int ratio : {1, 2}) {
            SCOPED_TRACE(ratio);
            const QImage image = box(ratio);
            // With a radius of 6 the corners take up 2 to 7 and 12 to 17, so these places lie on
            // the straight part of each side.
            for (int along : {8, 9, 11}) {
                const auto at = [&](int x, int y) { return image.pixelColor(x, y); };
                // First and last device pixel of the box: 2 and 17 at scale 1, 4 and 35 at scale
                // 2. The border is one logical pixel, so at scale 2 it fills 4 and 5 as well as 34
                // and 35.
                const int near = 2 * ratio;
                const int far = 18 * ratio - 1;
                for (int pixel = 0; pixel < ratio; ++pixel) {
                    EXPECT_EQ(at(near + pixel, along * ratio), green);
                    EXPECT_EQ(at(far - pixel, along * ratio), green);
                    EXPECT_EQ(at(along * ratio, near + pixel), green);
                    EXPECT_EQ(at(along * ratio, far - pixel), green);
                }
                EXPECT_EQ(at(near - 1, along * ratio).alpha(), 0);
                EXPECT_EQ(at(far + 1, along * ratio).alpha(), 0);
                // The pixel next to the border is pure background. A blurred line would leave a
                // mixture here.
                EXPECT_EQ(at(near + ratio, along * ratio), red);
                EXPECT_EQ(at(along * ratio, far - ratio), red);
            }
        }
    }
}

// Corners are copied from a cached image. With another composition mode, the face is painted as a whole.
TEST_F(KDrawHelperBackgroundTest, RoundFacesOfAnySizeLookAsIfPaintedAsAWhole)
{
    setTheme(roundBox);
    const auto face = [this](const QSize& size, int ratio, QPainter::CompositionMode mode) {
        return painted(size + QSize(4, 4), ratio, [&](QPainter* painter) {
            painter->setCompositionMode(mode);
            // The shift and the rectangle's own offset add up to a margin of 2. Copied corners
            // must follow the painter's transformation to land in the same place as the whole
            // face.
            painter->translate(1, 1);
            drawBackGround(painter, QRect(QPoint(1, 1), size), "Box", &option, args);
        });
    };
    // With a radius of 6, two corners need 12 pixels: the first size leaves nothing between them,
    // the second a single column, and the last is too narrow for both.
    for (const QSize& size : {QSize(12, 12), QSize(13, 30), QSize(90, 27), QSize(11, 40)}) {
        for (int ratio : {1, 2}) {
            const QImage copied = face(size, ratio, QPainter::CompositionMode_SourceOver);
            const QImage whole = face(size, ratio, QPainter::CompositionMode_Source);
            int difference = 0;
            // Compares the raw bytes, so every channel of every pixel counts, transparency
            // included.
            for (int i = 0; i < copied.sizeInBytes(); ++i)
                difference = qMax(difference, qAbs(copied.constBits()[i] - whole.constBits()[i]));
            // Leaves room for rounding where smooth edges are blended.
            EXPECT_LE(difference, 2) << size.width() << " x " << size.height() << ", " << ratio;
        }
    }
}

TEST_F(KDrawHelperBackgroundTest, RoundBordersAreSharpAtFractionalScales)
{
    setTheme(roundBox);
    for (double ratio : {1.25, 1.5, 1.75}) {
        const QImage image = box(ratio);
        // Edges are expected at the nearest device pixel. At 1.25 the box would run from 2.5 to
        // 22.5; rounding gives 3 and 23, so the last pixel is 22. The border is one device pixel
        // wide at all three scales.
        const int near = qRound(2 * ratio);
        const int far = qRound(18 * ratio) - 1;
        const int middle = image.width() / 2;
        for (const auto& [line, outside, inside] :
             {std::array{near, near - 1, near + 1}, std::array{far, far + 1, far - 1}}) {
            SCOPED_TRACE(QString("%1 at %2").arg(line).arg(ratio).toStdString());
            EXPECT_EQ(image.pixelColor(outside, middle).alpha(), 0);
            EXPECT_EQ(image.pixelColor(line, middle), green);
            EXPECT_EQ(image.pixelColor(middle, line), green);
            EXPECT_EQ(image.pixelColor(middle, inside), red);
        }
    }
}

TEST_F(KDrawHelperBackgroundTest, RoundShapesAreSharpAtFractionalScales)
{
    setTheme("<style class='Box'><color name='background' value='#ff0000'/>"
             "<hint name='borderRadius' value='6'/><hint name='RenderHints' value='1'/></style>");
    for (double ratio : {1.25, 1.75}) {
        const QImage image = box(ratio);
        for (int x = 0; x < image.width(); ++x) {
            // At 1.25 the left edge falls on 2.5. Painted there unrounded, it would leave a
            // half-transparent column, so only 0 and 255 are accepted.
            const int alpha = image.pixelColor(x, image.height() / 2).alpha();
            EXPECT_TRUE(alpha == 0 || alpha == 255) << x << " at " << ratio << ": " << alpha;
        }
    }
}

TEST_F(KDrawHelperBackgroundTest, BorderWithoutABackgroundHasFourSides)
{
    setTheme("<style class='Box'><color name='border' value='#008000'/></style>");
    const QImage image = box();
    // The first and last pixel of the box. Without a background the border is all there is to see.
    for (int side : {2, 17}) {
        EXPECT_EQ(image.pixelColor(side, 10), green) << side;
        EXPECT_EQ(image.pixelColor(10, side), green) << side;
    }
}

TEST_F(KDrawHelperBackgroundTest, AThickBorderLiesInsideTheRectangle)
{
    // The border must lie in the same place whether or not there is a face beneath it.
    for (const char* background : {"", "<color name='background' value='#ff0000'/>"}) {
        setTheme(
            "<style class='Box'><color name='border' value='#008000'/><hint name='borderWidth' value='2'/>" +
            QByteArray(background) + "</style>");
        const QImage image = box();
        for (int side : {2, 3, 16, 17}) {
            EXPECT_EQ(image.pixelColor(side, 10), green) << side;
            EXPECT_EQ(image.pixelColor(10, side), green) << side;
        }
        // The pixels on either side of each two-pixel line. What they show depends on the
        // background, so the test only rules out the border's colour.
        for (int beside : {1, 4, 15, 18})
            EXPECT_NE(image.pixelColor(beside, 10), green) << beside;
    }
}

TEST_F(KDrawHelperBackgroundTest, ColourFollowsTheStateAndTheHoverAnimation)
{
    setTheme(flatBox);
    EXPECT_EQ(middle(), red);
    // No hover progress has been set, so the state alone decides and the full hover colour
    // appears.
    option.state |= QStyle::State_MouseOver;
    EXPECT_EQ(middle(), blue);
    args.hoverProgress = 0.5;
    // Halfway between red and blue, 127.5 in both channels is cut to 127.
    EXPECT_EQ(middle(), QColor(127, 0, 127));
    // A given progress outranks the state: at 0 the plain colour returns although the mouse is
    // still over the box.
    args.hoverProgress = 0;
    EXPECT_EQ(middle(), red);
}

TEST_F(KDrawHelperBackgroundTest, PrefixedBorderKeepsItsColourInEveryState)
{
    setTheme("<style class='Box'><color name='border' value='#ff0000'/><color name='border-hover' "
             "value='#ff0000'/>"
             "<color name='warn-border' value='#0000ff'/><color name='background' value='#ffffff'/></style>");
    // The prefixed border has no hover variant. The unprefixed border-hover must not step in for
    // it, neither fully nor mixed in by the animation.
    args.propPrefix = "warn-";
    const auto border = [this] { return box().pixelColor(2, 10); };
    EXPECT_EQ(border(), blue);
    option.state |= QStyle::State_MouseOver;
    EXPECT_EQ(border(), blue);
    args.hoverProgress = 0.5;
    EXPECT_EQ(border(), blue);
}

TEST_F(KDrawHelperBackgroundTest, GradientOfAStateReplacesThePlainOne)
{
    // Both stops are the same blue, so the result doesn't depend on where the pixel lies in the
    // gradient.
    const QByteArray stops = "<color position='0' value='#0000ff'/><color position='1' value='#0000ff'/>";
    setTheme(
        "<style class='Box'><color name='background' value='#ff0000'/><linearGradient name='background-down' "
        "start='0,0' end='0,1'>" +
        stops + "</linearGradient></style>");
    EXPECT_EQ(middle(), red);
    option.state |= QStyle::State_Sunken;
    EXPECT_EQ(middle(), blue);
}

TEST_F(KDrawHelperBackgroundTest, ClassesThatAreNotDrawnStayEmpty)
{
    setTheme("<style class='Box'><color name='background' value='#ff0000'/>"
             "<hint name='disableDrawBackground' value='1'/></style>");
    EXPECT_EQ(middle().alpha(), 0);
    // Drawing as a layer ignores the hint that disables the background.
    args.layer = true;
    EXPECT_EQ(middle(), red);
    setTheme("<style class='Other'/>");
    // The theme no longer knows Box. With layer still set, even the caller's colours paint
    // nothing; without it they do.
    args.colorArgs.useColorArgs = true;
    args.colorArgs.bgNormal = blue;
    EXPECT_EQ(middle().alpha(), 0);
    args.layer = false;
    EXPECT_EQ(middle(), blue);
}

TEST_F(KDrawHelperBackgroundTest, ColoursOfTheCallersOwnWinOverTheThemes)
{
    setTheme(flatBox);
    args.colorArgs.useColorArgs = true;
    args.colorArgs.bgNormal = green;
    args.colorArgs.bgHover = blue;
    EXPECT_EQ(middle(), green);
    option.state |= QStyle::State_MouseOver;
    EXPECT_EQ(middle(), blue);
    option.state |= QStyle::State_Sunken;
    // No colour was given for the pressed state. The caller's normal colour is used, not the hover
    // colour and not the theme's, though the mouse flag is still set.
    EXPECT_EQ(middle(), green);
}

TEST_F(KDrawHelperBackgroundTest, NothingIsPaintedOutsideTheCallersClip)
{
    // A hole over columns 4 to 7 and rows 8 to 11, inside the clip set below.
    args.clipOutPath.addRect(4, 8, 4, 4);
    for (const char* theme : {flatBox, roundBox}) {
        setTheme(theme);
        const QImage image = painted({20, 20}, 1, [this](QPainter* painter) {
            painter->setClipRect(0, 0, 10, 20);
            drawBackGround(painter, QRect(0, 0, 20, 20), "Box", &option, args);
            // The painter must come back as it was: the hole and the theme's antialiasing may not
            // outlast the call.
            EXPECT_EQ(painter->clipBoundingRect(), QRectF(0, 0, 10, 20));
            EXPECT_FALSE(painter->testRenderHint(QPainter::Antialiasing));
        });
        EXPECT_EQ(image.pixelColor(9, 15), red);
        EXPECT_EQ(image.pixelColor(5, 9).alpha(), 0);
        // Column 10 is the first beyond the caller's clip, which ends at 9.
        for (int y = 0; y < 20; ++y)
            EXPECT_EQ(image.pixelColor(10, y).alpha(), 0) << y;
    }
}

// A smooth corner may only mix the border with what lies on either side of it.
TEST_F(KDrawHelperBackgroundTest, NothingShinesThroughBetweenBorderAndBackground)
{
    setTheme(roundBox);
    const QImage image = box(1, Qt::white);
    for (int offset = 4; offset < 10; ++offset)
        EXPECT_EQ(image.pixelColor(offset, offset).blue(), 0) << offset;
}

TEST_F(KDrawHelperBackgroundTest, FocusLineLiesOnePixelInside)
{
    setTheme(
        "<style class='Box'><color name='background' value='#ff0000'/><color name='focus' value='#0000ff'/>"
        "</style>");
    option.state |= QStyle::State_HasFocus;
    const QImage image = box();
    // One pixel in from the box's edges at 2 and 17, which keep the background colour.
    for (int x : {3, 16}) {
        EXPECT_EQ(image.pixelColor(x, 10), blue) << x;
        EXPECT_EQ(image.pixelColor(10, x), blue) << x;
    }
    EXPECT_EQ(image.pixelColor(2, 10), red);
    EXPECT_EQ(image.pixelColor(17, 10), red);
}
