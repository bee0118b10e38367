/*
 * Renders widgets into images and reads single pixels to check theme colours, borders, shadows,
 * palettes and icons, and counts how often delayed contents are built. The pictures start out
 * white, so a white pixel means that the widget painted nothing there. The delayed widget needs no
 * picture, because it records what happens inside init().
 */
#include "ui/controls/NuvoWidget.h"

#include "support/ThemedTest.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/draw/VuviZiDelayInit.h"

#include <QFrame>

namespace {

class NuvoWidgetTest : public support::ThemedTest
{
protected:
    static QImage pictureOf(QWidget& widget)
    {
        QImage image(widget.size(), QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::white);
        // The empty flags leave out the window background that Qt would otherwise fill in, so only
        // the widget's own painting shows.
        widget.render(&image, QPoint(), QRegion(), QWidget::RenderFlags());
        return image;
    }
};

TEST_F(NuvoWidgetTest, PaintsItsThemeClassInsideItsShadow)
{
    setTheme("<style class='Card'><color name='background' value='#ff0000'/>"
             "<color name='border' value='#0000ff'/><color name='shadow' value='#000000'/></style>");
    NuvoWidget widget;
    widget.resize(60, 60);
    widget.applyThemeClass("Card");
    QImage picture = pictureOf(widget);
    EXPECT_EQ(picture.pixelColor(0, 30), QColor(Qt::blue));
    EXPECT_EQ(picture.pixelColor(30, 30), QColor(Qt::red));

    widget.setThemeBorderEnabled(false);
    EXPECT_EQ(pictureOf(widget).pixelColor(0, 30), QColor(Qt::red));

    widget.setShadowMargin(10);
    picture = pictureOf(widget);
    EXPECT_EQ(picture.pixelColor(10, 30), QColor(Qt::red));
    EXPECT_NE(picture.pixelColor(9, 30), QColor(Qt::white));
    // The shadow darkens the pixel beside the card but lets some of the white through.
    EXPECT_GT(picture.pixelColor(9, 30).red(), 0);
    widget.setShadowMargin(-5);
    EXPECT_EQ(widget.getShadowMargin(), 0);
}

TEST_F(NuvoWidgetTest, WithoutAThemeClassThePaletteCanStandIn)
{
    NuvoWidget widget;
    widget.resize(20, 20);
    QPalette palette;
    palette.setColor(QPalette::Window, Qt::green);
    widget.setPalette(palette);
    EXPECT_EQ(pictureOf(widget).pixelColor(10, 10), QColor(Qt::white));
    widget.setFallbackBackgroundEnabled(true);
    EXPECT_EQ(pictureOf(widget).pixelColor(10, 10), QColor(Qt::green));
}

TEST_F(NuvoWidgetTest, IconWidgetIsAsLargeAsItsIconAndMargins)
{
    QPixmap pixmap(16, 16);
    pixmap.fill(Qt::red);
    NuvoIconWidget widget;
    widget.setContentsMargins(2, 2, 2, 2);
    widget.setIcon(pixmap);
    // The icon's 16 pixels and a margin of 2 on either side make 20, so (2, 2) is the icon's first
    // pixel and (1, 1) is still margin.
    EXPECT_EQ(widget.sizeHint(), QSize(20, 20));
    widget.resize(widget.sizeHint());
    EXPECT_EQ(pictureOf(widget).pixelColor(2, 2), QColor(Qt::red));
    EXPECT_EQ(pictureOf(widget).pixelColor(1, 1), QColor(Qt::white));
    // An opacity below 0 acts like 0.
    widget.setPainterOpacity(-0.2);
    EXPECT_EQ(pictureOf(widget).pixelColor(2, 2), QColor(Qt::white));

    widget.setEnabled(false);
    EXPECT_EQ(widget.actualIconMode(), QIcon::Disabled);
    // The explicit mode wins although the widget is still disabled.
    widget.setExplicitIconMode(QIcon::Normal);
    EXPECT_EQ(widget.actualIconMode(), QIcon::Normal);
}

class Late : public VuviZiDelayInit<QFrame>
{
public:
    using VuviZiDelayInit::VuviZiDelayInit;

    int builds = 0;
    bool announced = false;

protected:
    void init() override
    {
        ++builds;
        announced = property("_initializing_").toBool();
        // Showing the widget from within init() must not start a second build.
        show();
    }
};

TEST_F(NuvoWidgetTest, DelayedContentsAreBuiltOnceByTheFirstShow)
{
    Late widget;
    widget.hide();
    EXPECT_EQ(widget.builds, 0);
    // Hiding a widget that was never shown neither builds its contents nor creates the property.
    EXPECT_FALSE(widget.property("_initializing_").isValid());
    widget.show();
    widget.hide();
    widget.show();
    EXPECT_EQ(widget.builds, 1);
    EXPECT_TRUE(widget.announced);
    EXPECT_FALSE(widget.property("_initializing_").toBool());
}

} // namespace
