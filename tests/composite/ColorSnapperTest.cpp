/*
 * Runs the colour picker on a virtual display, first against a real window of a known colour and
 * then with pictures made by hand. The fixture waits until a screen capture really shows the
 * window, because the picker can only take what is on the screen. run() starts the picker modally
 * and acts on it from inside its event loop. The order of the fixtures' base classes matters,
 * since the display and the scale have to be set up before GuiTest.
 */
#include "platform/desktop/ScreenCapture.h"
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/VirtualDisplay.h"
#include "ui/composite/NuvoColorSnapperWidget.h"

#include <QTimer>

namespace {

// Tests on a display with a coloured window.
class ColorSnapperTest : support::VirtualDisplay, public support::GuiTest
{
protected:
    ColorSnapperTest()
    {
        // Without a window manager the window stands exactly where it is put. It covers 100 to 399
        // in both directions, so the point (200, 200) that the tests click lies inside it.
        window.setWindowFlag(Qt::BypassWindowManagerHint);
        window.setGeometry(100, 100, 300, 300);
        window.setPalette(QColor(100, 200, 129));
        window.show();
        waitFor([&] {
            const auto pictures = platform::captureScreens();
            return pictures.size() == 1 && pictures[0].image.pixelColor(200, 200) == QColor(100, 200, 129);
        });
    }
    // Runs the picker, calls act when it is visible, and returns its result.
    int run(NuvoColorSnapperWidget& picker, const std::function<void()>& act)
    {
        // exec() blocks until the picker closes, so the action is queued first and runs inside the
        // event loop of exec().
        QTimer::singleShot(0, &picker, [&] {
            EXPECT_TRUE(waitFor([&] { return picker.isVisible(); }));
            act();
        });
        return picker.exec();
    }

    QWidget window;
};

TEST_F(ColorSnapperTest, AClickTakesTheColourUnchanged)
{
    NuvoColorSnapperWidget picker(&window);
    picker.setIsReproducible(true);
    QList<QColor> colors;
    QObject::connect(&picker, &NuvoColorSnapperWidget::colorSnapped,
                     [&](const QColor& color) { colors << color; });
    EXPECT_EQ(run(picker, [&] { support::click(&picker, {200, 200}); }), 0);
    EXPECT_EQ(picker.getSnappedColor(), QColor(100, 200, 129));
    EXPECT_EQ(colors, QList<QColor>({QColor(100, 200, 129)}));
    // A right click also ends with 0 but leaves no valid colour and sends no signal. Of the
    // endings tried here, Escape alone returns 1.
    EXPECT_EQ(run(picker, [&] { support::click(&picker, {200, 200}, Qt::RightButton); }), 0);
    EXPECT_FALSE(picker.getSnappedColor().isValid());
    EXPECT_EQ(run(picker, [&] { support::press(&picker, Qt::Key_Escape); }), 1);
    EXPECT_EQ(run(picker, [&] { picker.hide(); }), 0);
    EXPECT_EQ(colors.size(), 1);
    picker.setZoomingFactor(9);
    EXPECT_EQ(picker.zoomingFactor(), 8);
}

TEST_F(ColorSnapperTest, EachPixelOfAScaledScreenCanBeTaken)
{
    struct Picker : NuvoColorSnapperWidget
    {
        using NuvoColorSnapperWidget::currentColor;
        using NuvoColorSnapperWidget::setPictures;
        using NuvoColorSnapperWidget::setTargetPos;
    } picker;
    platform::ScreenPicture picture;
    // The screen is 2 units wide and its image 4 pixels, so position 0.5 is pixel 1, the red one,
    // and position 1 is pixel 2, which is white.
    picture.geometry = QRect(0, 0, 2, 1);
    picture.image = QImage(4, 2, QImage::Format_RGB32);
    picture.image.fill(Qt::white);
    picture.image.setPixelColor(1, 0, Qt::red);
    picker.setPictures({picture});
    picker.setTargetPos(QPointF(0.5, 0));
    EXPECT_EQ(picker.currentColor(), QColor(Qt::red));
    picker.setTargetPos(QPointF(1, 0));
    EXPECT_EQ(picker.currentColor(), QColor(Qt::white));
}

// Qt reads this variable when the application object is created. As bases are constructed from
// left to right, it has to stand before GuiTest in the list.
struct DoubleScale
{
    DoubleScale() { qputenv("QT_SCALE_FACTOR", "2"); }
};

class ScaledScreensTest : support::VirtualDisplay, DoubleScale, public support::GuiTest
{};

TEST_F(ScaledScreensTest, AreShownInTheirPlaces)
{
    struct Picker : NuvoColorSnapperWidget
    {
        using NuvoColorSnapperWidget::setPictures;
    } picker;
    picker.show();
    ASSERT_TRUE(waitFor([&] { return picker.isVisible(); }));
    const auto pictureAt = [](int left, const QColor& color) {
        QImage image(800, 600, QImage::Format_RGB32);
        image.fill(color);
        return platform::ScreenPicture{{left, 0, 400, 300}, image};
    };
    // Each screen is 400 units wide at a scale of 2, which makes 800 pixels. The second one starts
    // at 800, which counts as pixels here: red ends at pixel 799 and blue begins at 800, not at
    // 1600.
    picker.setPictures({pictureAt(0, Qt::red), pictureAt(800, Qt::blue)});
    const QImage shown = picker.grab().toImage();
    EXPECT_EQ(shown.pixelColor(799, 10), QColor(Qt::red));
    EXPECT_EQ(shown.pixelColor(800, 10), QColor(Qt::blue));
}

} // namespace
