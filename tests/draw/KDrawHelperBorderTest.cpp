/*
 * Checks borders, focus rings and plain backgrounds by reading a row of pixels as text. frame()
 * paints into an image with a margin of two pixels, and colorsAlong() turns the start of its
 * middle row into letters, so an expected string shows position, width and colour of each line at
 * once.
 */
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"

#include "support/ThemedTest.h"

using namespace KDrawHelper;

namespace {

// Returns the colours of the middle row from the left, one letter each.
QString colorsAlong(const QImage& image, int count)
{
    QString row;
    for (int x = 0; x < count; ++x) {
        const QColor color = image.pixelColor(x, image.height() / 2);
        // The letter f is the blue that focus rings have when the theme names no colour, and a dot
        // is full transparency. The match must be exact, so a blurred edge shows up as a question
        // mark.
        const struct
        {
            QColor color;
            char letter;
        } names[] = {
            {Qt::red, 'r'}, {QColor(59, 137, 255), 'f'}, {Qt::white, 'w'}, {QColor(0, 0, 0, 0), '.'}};
        char letter = '?';
        for (const auto& name : names) {
            if (name.color == color)
                letter = name.letter;
        }
        row += letter;
    }
    return row;
}

} // namespace

class KDrawHelperBorderTest : public support::ThemedTest
{
protected:
    QImage frame(const std::function<void(QPainter*, const QRect&)>& paint, double devicePixelRatio = 1)
    {
        // The rectangle covers pixels 2 to 27, so at scale 1 every row starts with two dots.
        return painted({30, 30}, devicePixelRatio,
                       [&](QPainter* painter) { paint(painter, QRect(2, 2, 26, 26)); });
    }
};

TEST_F(KDrawHelperBorderTest, RingWithoutAThemeHasTheGivenWidth)
{
    const auto ring = [this](int width, int radius) {
        return colorsAlong(frame([&](QPainter* painter, const QRect& rect) {
                               // With no class and no option there is nothing to look up, so width
                               // and colour come from the last arguments. A width of 0 paints no
                               // ring.
                               drawBorder(painter, rect, {}, nullptr, AllCorners, radius, -1, "border", {},
                                          width, Qt::red);
                           }),
                           7);
    };
    EXPECT_EQ(ring(3, 3), "..rrr..");
    EXPECT_EQ(ring(2, 8), "..rr...");
    EXPECT_EQ(ring(0, 8), ".......");
}

TEST_F(KDrawHelperBorderTest, LineBorderIsCrispAtEveryScale)
{
    setTheme("<style class='Box'><color name='border' value='#ff0000'/></style>");
    QStyleOption option;
    option.state = QStyle::State_Enabled;
    for (bool smooth : {false, true}) {
        const auto border = [&](QPainter* painter, const QRect& rect) {
            // The caller's setting may not matter: the line must be equally sharp with
            // antialiasing on and off.
            painter->setRenderHint(QPainter::Antialiasing, smooth);
            drawBorder(painter, rect, "Box", &option, AllCorners, 5, -1, "border");
        };
        EXPECT_EQ(colorsAlong(frame(border), 5), "..r..") << smooth;
        // At scale 2 the margin takes four device pixels and the border of one logical pixel takes
        // two.
        EXPECT_EQ(colorsAlong(frame(border, 2), 8), "....rr..") << smooth;
    }
}

TEST_F(KDrawHelperBorderTest, FocusRingHasAWhiteLineOnSolidButtons)
{
    KStyleOptionLiteButton option;
    const auto focus = [&] {
        return colorsAlong(frame([&](QPainter* painter, const QRect& rect) {
                               drawFocusBorder(painter, rect, "Box", &option, AllCorners, 6);
                           }),
                           7);
    };
    setTheme("<style class='Box'/>");
    // Without a background in the theme, the ring is two pixels of the standard colour.
    EXPECT_EQ(focus(), "..ff...");
    setTheme("<style class='Box'><color name='background' value='#123456'/></style>");
    // On a filled button a white pixel follows, which sets the ring apart from the face.
    EXPECT_EQ(focus(), "..ffw..");
    setTheme("<style class='Box'><color name='background' value='#123456'/>"
             "<color name='border-focus' value='#ff0000'/></style>");
    // A focus colour from the theme fills all three pixels, and the white line is dropped.
    EXPECT_EQ(focus(), "..rrr..");
    const QImage tooSmall = frame([&](QPainter* painter, const QRect&) {
        // A box of four by four pixels has no room for the ring, so nothing is painted.
        drawFocusBorder(painter, {2, 2, 4, 4}, "Box", &option, AllCorners, 0);
    });
    EXPECT_EQ(tooSmall.pixelColor(2, 2).alpha(), 0);
}

TEST_F(KDrawHelperBorderTest, PlainBackgroundWithABorderOfOnePixel)
{
    for (int radius : {0, 6}) {
        const auto box = [&](const QColor& border) {
            return colorsAlong(frame([&](QPainter* painter, const QRect& rect) {
                                   drawBackGroundPlus(painter, rect, QColor(Qt::white), border, radius,
                                                      AllCorners);
                               }),
                               5);
        };
        EXPECT_EQ(box(Qt::red), "..rww") << radius;
        // An invalid colour means no border, and the background then reaches the edge of the
        // rectangle.
        EXPECT_EQ(box(QColor()), "..www") << radius;
    }
    EXPECT_EQ(colorsAlong(frame([&](QPainter* painter, const QRect& rect) {
                              // The width of 2 grows inwards: pixels 2 and 3 are red, and the
                              // margin stays empty.
                              drawRoundedRectBorder(*painter, rect, 8, Qt::red, 2);
                          }),
                          6),
              "..rr..");
}
