/*
 * Pins down the pixels that the background effects produce: blending with a light colour, reducing
 * saturation and blurring. An effect changes the image in place and returns whether it could, so
 * the tests build small plain images, apply an effect and read pixels back. Most colours are
 * compared exactly, which makes the rounding part of the contract.
 */
#include "ui/blur/BackgroundEffects.h"

#include "ui/blur/BlurredWallpaper.h"

namespace {

QImage filled(const QColor& color, const QSize& size = {1, 1})
{
    QImage image(size, QImage::Format_RGB32);
    image.fill(color);
    return image;
}

QColor changed(const KAbstractEffect& effect, const QColor& color)
{
    QImage image = filled(color);
    EXPECT_TRUE(effect.apply(image));
    return image.pixelColor(0, 0);
}

TEST(BackgroundEffectsTest, ColoursBecomeLightAndNearlyGrey)
{
    const KLuminosityBlendingEffect light(QColor(240, 240, 240, 242));
    // The alpha gives the light colour a share of 242/255. For black, 240 * 242 / 255 = 227.8 is
    // cut to 227; white adds its remaining 13 and reaches 240.
    EXPECT_EQ(changed(light, Qt::black), QColor(227, 227, 227));
    EXPECT_EQ(changed(light, Qt::white), QColor(240, 240, 240));
    EXPECT_EQ(changed(light, Qt::red), QColor(255, 221, 221));
    EXPECT_EQ(changed(light, Qt::blue), QColor(226, 226, 255));
    const KSaturationEffect grey(0.7);
    // Each channel keeps 0.3 of itself and takes 0.7 of the pixel's grey value. Red has a grey of
    // about 76.2, so green and blue become 53, and red becomes 53.4 + 76.5, cut to 129.
    EXPECT_EQ(changed(grey, Qt::red), QColor(129, 53, 53));
    EXPECT_EQ(changed(grey, QColor(10, 200, 30)), QColor(89, 146, 95));
    EXPECT_EQ(changed(grey, QColor(9, 9, 9)), QColor(9, 9, 9));
}

TEST(BackgroundEffectsTest, BlurSpreadsAPixelEvenly)
{
    // The white pixel has ten pixels on either side and five above and below, more than the radius
    // of 4, so the edges don't affect the values.
    QImage image = filled(Qt::black, {21, 11});
    image.setPixelColor(10, 5, Qt::white);
    ASSERT_TRUE(KBlurEffect(4).apply(image));
    const auto value = [&image](int x, int y) { return qRed(image.pixel(x, y)); };
    // The weights in each direction add up to 25, and the pixel's own is 5.
    EXPECT_NEAR(value(10, 5), 255 / 25, 1);
    for (int distance = 1; distance < 5; ++distance) {
        EXPECT_EQ(value(10 - distance, 5), value(10 + distance, 5)) << distance;
        EXPECT_LE(value(10 + distance, 5), value(9 + distance, 5)) << distance;
    }
    // Five pixels away is the first place outside the radius.
    EXPECT_EQ(value(15, 5), 0);
}

TEST(BackgroundEffectsTest, BlurKeepsAPlainPictureUpToItsEdges)
{
    // The larger radii reach far beyond the picture. Weight lost at the edges would darken the
    // plain colour.
    for (int radius : {0, 38, 1000}) {
        for (const QSize& size : {QSize(1, 1), QSize(300, 3)}) {
            QImage image = filled(QColor(255, 130, 0), size);
            ASSERT_TRUE(KBlurEffect(radius).apply(image));
            EXPECT_EQ(image, filled(QColor(255, 130, 0), size)) << radius;
        }
    }
}

TEST(BackgroundEffectsTest, PicturesOfOtherFormatsAreConverted)
{
    QImage image(4, 4, QImage::Format_Indexed8);
    image.setColorTable({qRgb(0, 0, 0)});
    image.fill(0);
    gaussianblur::frost(image);
    // This is the value that black gets from the light blending in the first test.
    EXPECT_EQ(image.pixelColor(2, 2), QColor(227, 227, 227));
    QImage none;
    EXPECT_FALSE(KBlurEffect(4).apply(none));
    EXPECT_FALSE(KSaturationEffect(1).apply(none));
}

} // namespace
