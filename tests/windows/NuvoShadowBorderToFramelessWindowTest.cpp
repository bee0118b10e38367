/*
 * Tests a shadow that is made for frameless hosts and also cuts their corners round. The tests
 * change or delete the host and compare the geometry, visibility and masks of both windows, mostly
 * at once and without waiting. One test lets a registered function paint the host's content and
 * examines the pixels in the shadow's picture.
 */
#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"

#include "support/GuiTest.h"

#include <QSet>

namespace {

class FramelessWindowShadow : public support::GuiTest
{
protected:
    FramelessWindowShadow() { host.setGeometry(100, 100, 200, 160); }

    QWidget host;
};

TEST_F(FramelessWindowShadow, FollowsItsHostAndCutsItRound)
{
    NuvoShadowBorderToFramelessWindow shadow(&host, &host, true, 8, 10);
    host.show();
    EXPECT_TRUE(waitFor([&] { return shadow.isVisible(); }));
    EXPECT_EQ(shadow.geometry(), QRect(90, 90, 220, 180));
    host.setGeometry(150, 120, 300, 200);
    // The shadow reaches 10 pixels beyond each side: 150 - 10 = 140, 120 - 10 = 110, 300 + 20 =
    // 320 and 200 + 20 = 220. It must follow within setGeometry(), as nothing waits here.
    EXPECT_EQ(shadow.geometry(), QRect(140, 110, 320, 220));
    EXPECT_FALSE(host.mask().contains(QPoint(0, 0)));
    // The last column, halfway down the right side: only the corners may be cut.
    EXPECT_TRUE(host.mask().contains(QPoint(299, 100)));
    EXPECT_FALSE(shadow.mask().contains(shadow.rect().center())) << "the host may lie below it";
    host.showMaximized();
    EXPECT_FALSE(shadow.isVisible());
    EXPECT_TRUE(host.mask().isEmpty()) << "it fills the screen's corners";
    host.showNormal();
    EXPECT_TRUE(shadow.isVisible());
    host.hide();
    EXPECT_FALSE(shadow.isVisible());
}

TEST_F(FramelessWindowShadow, JoinsAHostThatShowsAlready)
{
    host.show();
    // Lets the host's show events pass first, so the shadow can't depend on seeing them.
    QCoreApplication::processEvents();
    NuvoShadowBorderToFramelessWindow shadow(&host, &host, true, 8, 10);
    EXPECT_TRUE(waitFor([&] { return shadow.isVisible(); }));
}

TEST_F(FramelessWindowShadow, ThePaintMethodPaintsTheHostAndItsCornersInTheShadow)
{
    NuvoShadowBorderToFramelessWindow shadow(&host, &host, false, 8, 10);
    QSet<bool> painted; // contains true if only the corners were painted
    shadow.registerHostPaintMethod(
        [&](QPainter& painter, const QRect& rect, int radius, bool corners) {
            EXPECT_EQ(rect.size(), host.size());
            EXPECT_EQ(radius, 8);
            // Fills the whole rectangle on purpose. That only the round corners appear in the
            // shadow is left to the shadow itself.
            painter.fillRect(rect, Qt::red);
            painted.insert(corners);
        },
        true);
    host.show();
    EXPECT_TRUE(waitFor([&] { return painted.size() == 2; }));
    const QImage picture = shadow.grab().toImage();
    // The host begins at (10, 10) in the picture, and with a radius of 8 its corner is rounded
    // around (18, 18). The place (13, 13) is about 7 pixels from there, inside the curve, while
    // (10, 10) is about 11 away, outside it.
    EXPECT_EQ(picture.pixelColor(13, 13).red(), 255) << "in the host's corner";
    EXPECT_LT(picture.pixelColor(10, 10).red(), 255) << "outside the round corner";
    EXPECT_LT(picture.pixelColor(110, 13).red(), 255) << "between the corners";
}

TEST_F(FramelessWindowShadow, OutlivesItsHost)
{
    auto* other = new QWidget;
    NuvoShadowBorderToFramelessWindow shadow(nullptr, other, false, 8, 10);
    other->show();
    delete other;
    // The shadow's timers still run and must not use the deleted host.
    QElapsedTimer timer;
    timer.start();
    // Keeps the event loop running for 50 milliseconds, so that timers can fire after the
    // deletion.
    EXPECT_TRUE(waitFor([&] { return timer.hasExpired(50); }));
    EXPECT_FALSE(shadow.isVisible());
}

} // namespace
