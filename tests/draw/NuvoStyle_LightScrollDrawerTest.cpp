/*
 * Checks where the handle and pages of a slim scroll bar lie and which colours are painted for it.
 * Geometry is asked for directly with options that bar() fills in, while the painting goes through
 * NuvoStyle. That style hands the bar to the drawer only after addStyleHint has marked the widget,
 * and the version stored on the same widget then picks the colour.
 */
#include "ui/draw/style/NuvoStyle_LightScrollDrawer.h"

#include "support/ThemedTest.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QScrollArea>
#include <QScrollBar>
#include <QStyleOptionSlider>

namespace {

using Drawer = NuvoStyle_LightScrollDrawer;

class LightScrollDrawerTest : public support::ThemedTest
{
protected:
    static QStyleOptionSlider bar(int length, int maximum, int position = 0)
    {
        QStyleOptionSlider option;
        // Each option starts out as a vertical bar, so a horizontal test has to replace both the
        // rectangle and the orientation.
        option.rect = QRect(0, 0, 5, length);
        option.orientation = Qt::Vertical;
        option.maximum = maximum;
        option.sliderPosition = position;
        option.state = QStyle::State_Enabled;
        option.subControls = QStyle::SC_ScrollBarSlider;
        return option;
    }
    static QRect part(const QStyleOptionSlider& option, QStyle::SubControl subControl,
                      const QWidget* widget = nullptr)
    {
        return Drawer::subControlRect(&option, subControl, widget);
    }
};

TEST_F(LightScrollDrawerTest, HandleShrinksWithTheContent)
{
    QScrollArea area;
    area.setFrameShape(QFrame::NoFrame);
    area.resize(200, 300);
    const QScrollBar* widget = area.verticalScrollBar();
    const struct
    {
        // A range of 100 takes 100 pixels off the handle, but 300 still leaves it 100, and from
        // 6000 on the minimum of 30 holds. Doubling either of the two largest values overflows a
        // 32-bit int.
        int maximum, handle;
    } cases[] = {{0, 300}, {100, 200}, {300, 100}, {600, 66}, {6000, 30}, {0x40000000, 30}, {INT_MAX, 30}};
    for (const auto& entry : cases)
        EXPECT_EQ(part(bar(300, entry.maximum), QStyle::SC_ScrollBarSlider, widget).height(), entry.handle)
            << entry.maximum;
    // The minimum of 30 gives way when the bar itself has only 20 pixels.
    EXPECT_EQ(part(bar(20, 100), QStyle::SC_ScrollBarSlider).height(), 20);
}

TEST_F(LightScrollDrawerTest, HasPagesButNoArrows)
{
    // The handle of 200 can travel 100 pixels, so position 50 of 100 puts it at 50. The three
    // parts fill the bar without a gap: 50 + 200 + 50 = 300.
    const QStyleOptionSlider option = bar(300, 100, 50);
    EXPECT_EQ(part(option, QStyle::SC_ScrollBarSubPage), QRect(0, 0, 5, 50));
    EXPECT_EQ(part(option, QStyle::SC_ScrollBarSlider), QRect(0, 50, 5, 200));
    EXPECT_EQ(part(option, QStyle::SC_ScrollBarAddPage), QRect(0, 250, 5, 50));
    EXPECT_TRUE(part(option, QStyle::SC_ScrollBarAddLine).isNull());
}

TEST_F(LightScrollDrawerTest, AHorizontalBarBeginsWhereTheTextDoes)
{
    QStyleOptionSlider option = bar(300, 100, 10);
    option.rect = QRect(0, 0, 300, 5);
    option.orientation = Qt::Horizontal;
    EXPECT_EQ(part(option, QStyle::SC_ScrollBarSlider), QRect(10, 0, 200, 5));
    option.direction = Qt::RightToLeft;
    // Mirrored, the 10 pixels lie at the right: 300 - 10 - 200 = 90.
    EXPECT_EQ(part(option, QStyle::SC_ScrollBarSlider), QRect(90, 0, 200, 5));
}

TEST_F(LightScrollDrawerTest, StyleLeavesTheBarToTheDrawerOnlyWhenAsked)
{
    setTheme("<style class='NuvoLightScrollBar'><color name='content' value='#ff0000'/>"
             "<color name='slider-background' value='#0000ff'/><hint name='slider-min-height' value='40'/>"
             "<hint name='vertical-marginLeft' value='1'/><hint name='horizontal-marginRight' "
             "value='1'/></style>");
    const NuvoStyle style;
    QScrollBar widget;
    const auto column = [&](const QStyleOptionSlider& option, int x) {
        const QImage image = painted({5, 100}, 1, [&](QPainter* painter) {
            style.drawComplexControl(QStyle::CC_ScrollBar, &option, painter, &widget);
        });
        QString colors;
        // Only exact colours get a letter, so a pixel blended at a round edge reads as a dot.
        for (int y : {0, 2, 50, 97, 99})
            colors += image.pixelColor(x, y) == QColor(Qt::red)    ? 'r'
                      : image.pixelColor(x, y) == QColor(Qt::blue) ? 'b'
                                                                   : '.';
        return colors;
    };
    QStyleOptionSlider option = bar(100, 0);
    EXPECT_EQ(column(option, 2), ".....");
    ASSERT_TRUE(Drawer::addStyleHint(&widget));
    EXPECT_EQ(column(option, 2).mid(1, 3), "rrr");
    EXPECT_EQ(column(option, 0)[0], '.') << "the ends are round";
    Drawer::setDrawerVersion(&widget, 2);
    EXPECT_EQ(column(option, 2).mid(1, 3), "bbb");
    // The hint for the left margin keeps column 0 free.
    EXPECT_EQ(column(option, 0), ".....");

    // A handle of the minimum length is complete at the end of the bar, too.
    option = bar(100, 100000, 100000);
    // The handle of 40 pixels covers rows 60 to 99. The dot in row 99 shows that its round end
    // isn't cut off.
    EXPECT_EQ(column(option, 2).mid(3, 1), "b");
    EXPECT_EQ(column(option, 1)[4], '.');
    option.state = QStyle::State_None;
    EXPECT_EQ(column(option, 2), ".....");
}

TEST_F(LightScrollDrawerTest, VersionIsAtLeastOne)
{
    QWidget widget;
    for (int version : {0, -3}) {
        widget.setProperty("scrollBarDrawerVersion", version);
        EXPECT_EQ(Drawer::drawerVersion(&widget), 1);
    }
    Drawer::setDrawerVersion(&widget, 2);
    // The setter ignores a version of 0, so the 2 stays.
    Drawer::setDrawerVersion(&widget, 0);
    EXPECT_EQ(Drawer::drawerVersion(&widget), 2);
    EXPECT_EQ(Drawer::drawerVersion(nullptr), 1);
    EXPECT_FALSE(Drawer::addStyleHint(nullptr));
}

} // namespace
