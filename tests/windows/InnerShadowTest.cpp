/*
 * Checks that a shadow which a widget casts on its surroundings is painted by a separate widget
 * laid over the host. The tests compare a pixel beneath a bar before and after the shadow is
 * added. The manager is a shared instance, so pictures cached by one test remain for later ones.
 */
#include "ui/windows/NuvoInnerShadowMaskManager.h"

#include "DialogTest.h"

namespace {

class InnerShadowTest : public DialogTest
{
protected:
    InnerShadowTest()
    {
        host.resize(200, 100);
        bar.setGeometry(0, 0, 200, 30);
        bar.setAutoFillBackground(true);
        host.show();
    }

    // The bar covers the rows 0 to 29, so row 31 is close enough beneath it to be shaded.
    QColor below() { return host.grab().toImage().pixelColor(100, 31); }

    NuvoInnerShadowMaskManager& manager = *NuvoInnerShadowMaskManager::instance();
    QWidget host;
    QWidget bar{&host};
};

TEST_F(InnerShadowTest, FallsOnWhatLiesBesideTheWidgetWhileThatShows)
{
    const QColor plain = below();
    manager.addShadow(&bar, KInnerShadowWindow::ShadowItem::Bottom);
    EXPECT_EQ(below(), plain) << "nobody paints it yet";
    const QWidget* window = manager.createWidget(&host);
    EXPECT_EQ(manager.findWidget(&host), window);
    manager.addShadow(&bar, KInnerShadowWindow::ShadowItem::Bottom);
    EXPECT_NE(below(), plain);
    bar.hide();
    EXPECT_EQ(below(), plain);
    host.resize(300, 150);
    EXPECT_EQ(window->size(), QSize(300, 150));
}

TEST_F(InnerShadowTest, KeepsThePicturesOfRingsApart)
{
    // Written one after the other without a separator, 1 and 12 would give the same digits as 11
    // and 2.
    EXPECT_NE(manager.ringShadowCacheKey(Qt::black, 1, 12, {}, 100),
              manager.ringShadowCacheKey(Qt::black, 11, 2, {}, 100));
    const QPixmap first(1, 1);
    EXPECT_TRUE(manager.cacheShadowPattern(1, first));
    // A key that is taken keeps its first picture.
    EXPECT_FALSE(manager.cacheShadowPattern(1, QPixmap(2, 2)));
    EXPECT_EQ(manager.shadowPatternCache(1).size(), first.size());

    manager.createWidget(&host);
    const QColor plain = below();
    manager.addShadow(&bar, KInnerShadowWindow::ShadowItem::Ring);
    EXPECT_NE(below(), plain);
}

} // namespace
