/*
 * Draws menu items, buttons, progress bars, separators, item views and frames through NuvoStyle
 * and inspects the resulting pixels. A test usually sets a small theme with pure colours, fills a
 * style option by hand, renders it with control() or primitive(), and then counts a colour or
 * reads single points. The theme has to be set before drawing, since the expected colours come
 * from it. Dynamic properties on the widget switch the style between its variants, and layout
 * answers are checked as plain numbers.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "support/ThemedTest.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/KStyleOptionLiteSeprarator.h"
#include "ui/draw/style/NuvoStyle_ListWidgetDrawer.h"
#include "ui/icons/IconTypes.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QIconEngine>
#include <QMenu>
#include <QProgressBar>
#include <QPushButton>
#include <QStyleOption>
#include <QTreeWidget>

namespace {

// A widget of the toolkit, which draws itself when the style should draw a button.
class SelfDrawing : public QWidget, public INuvoStyleOptionDrawer
{
public:
    void styledDraw(const QStyleOption* option, QPainter* painter) const override
    {
        // Fills exactly the option's rectangle, so the red pixels show that the style passed the
        // option on: 20 * 20 = 400.
        painter->fillRect(option->rect, Qt::red);
    }
};

class NuvoStyleTest : public support::ThemedTest
{
protected:
    QImage control(QStyle::ControlElement element, const QStyleOption* option,
                   const QWidget* widget = nullptr, const QSize& size = {200, 40})
    {
        return painted(size, 1,
                       [&](QPainter* painter) { style.drawControl(element, option, painter, widget); });
    }
    QImage primitive(QStyle::PrimitiveElement element, const QStyleOption* option, const QWidget* widget)
    {
        return painted({200, 40}, 1,
                       [&](QPainter* painter) { style.drawPrimitive(element, option, painter, widget); });
    }

    static bool isEmpty(const QImage& image)
    {
        QImage empty(image.size(), image.format());
        empty.fill(0);
        return image == empty;
    }
    // Counts exact matches, alpha included. Pixels blended at the edges of glyphs do not count,
    // which is why text is checked for more than zero pixels and filled areas for exact numbers.
    static int countOf(const QImage& image, const QColor& color)
    {
        int count = 0;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                count += image.pixelColor(x, y) == color;
        return count;
    }

    // Fills in by hand what a menu would supply. The metrics come from the same font that is set
    // on the item, and the rectangle matches the default image size of control().
    static QStyleOptionMenuItem menuItem(const QString& text)
    {
        QStyleOptionMenuItem item;
        item.rect = QRect(0, 0, 200, 40);
        item.state = QStyle::State_Enabled;
        item.text = text;
        item.font = QApplication::font();
        item.fontMetrics = QFontMetrics(item.font);
        item.menuItemType = QStyleOptionMenuItem::Normal;
        return item;
    }

    NuvoStyle style;
};

TEST_F(NuvoStyleTest, WidgetsOfTheToolkitDrawThemselves)
{
    KStyleOptionLiteButton option;
    option.rect = QRect(10, 10, 20, 20);
    const SelfDrawing widget;
    EXPECT_EQ(countOf(control(NuvoStyle::CE_NuvoButton, &option, &widget), Qt::red), 400);
    const QPushButton plain;
    EXPECT_TRUE(isEmpty(control(NuvoStyle::CE_NuvoButton, &option, &plain)));
}

TEST_F(NuvoStyleTest, OptionsOfAnotherKindDrawNothing)
{
    QStyleOption plain;
    plain.rect = QRect(0, 0, 200, 40);
    KStyleOptionLiteButton outdated(0);
    outdated.rect = plain.rect;
    const SelfDrawing widget;
    // The inputs are no option, a plain one, and a button option built with 0. The widget would
    // paint a passed rectangle red, so the empty picture for CE_NuvoButton also shows that the
    // option is checked before it reaches styledDraw(), which reads it without a null test.
    const QStyleOption* const options[] = {nullptr, &plain, &outdated};
    for (const QStyleOption* option : options) {
        for (auto element : {NuvoStyle::CE_NuvoButton, NuvoStyle::CE_ScrollWidgetArrow,
                             NuvoStyle::CE_NuvoSperatorWidget, QStyle::CE_MenuItem, QStyle::CE_ProgressBar,
                             QStyle::CE_ProgressBarGroove, QStyle::CE_ProgressBarContents})
            EXPECT_TRUE(isEmpty(control(element, option, &widget))) << quint32(element);
        for (auto element : {NuvoStyle::PE_KShadowBorder, NuvoStyle::PE_KShadowLine})
            EXPECT_TRUE(isEmpty(primitive(element, option, &widget))) << quint32(element);
    }
}

TEST_F(NuvoStyleTest, MarkedMenuItemsHaveTheirOwnColours)
{
    setTheme("<style class='NuvoMenuItem'><color name='text' value='#000000'/>"
             "<color name='text-critical' value='#ff0000'/><color name='red-point' value='#00ff00'/>"
             "<color name='text-shortcut' value='#0000ff'/></style>");
    const auto drawn = [&](const QString& text, bool enabled = true) {
        QStyleOptionMenuItem item = menuItem(text);
        item.state.setFlag(QStyle::State_Enabled, enabled);
        return control(QStyle::CE_MenuItem, &item);
    };
    const QString critical = NuvoStyle::styleFlagSuffix_Critical();
    const QString redPoint = NuvoStyle::styleFlagSuffix_RedPoint();

    EXPECT_GT(countOf(drawn("HHH"), Qt::black), 0);
    EXPECT_EQ(countOf(drawn("HHH"), Qt::red), 0);
    EXPECT_GT(countOf(drawn("HHH" + critical), Qt::red), 0);
    EXPECT_EQ(countOf(drawn("HHH" + critical), Qt::black), 0);
    // Qt appends the shortcut to the marked text.
    EXPECT_EQ(drawn("HHH" + critical + "\tDel"), drawn("HHH\tDel" + critical));
    // The critical mark takes the shortcut out of its own colour as well. Disabling the item
    // removes the critical red, but the red point keeps its colour.
    EXPECT_EQ(countOf(drawn("HHH" + critical + "\tDel"), Qt::blue), 0);
    EXPECT_EQ(countOf(drawn("HHH" + critical, false), Qt::red), 0);
    EXPECT_GT(countOf(drawn("HHH" + redPoint, false), Qt::green), 0);
}

TEST_F(NuvoStyleTest, MenuItemUnderTheMouseIsFilled)
{
    setTheme("<style class='NuvoMenuItem'><color name='background-hover' value='#ff0000'/>"
             "<color name='border-focus' value='#00ff00'/></style>"
             "<style class='Mine_Item'><color name='background-hover' value='#0000ff'/></style>");
    QStyleOptionMenuItem item = menuItem("");
    EXPECT_EQ(countOf(control(QStyle::CE_MenuItem, &item), Qt::red), 0);
    item.state |= QStyle::State_Selected;
    const QImage hovered = control(QStyle::CE_MenuItem, &item);
    EXPECT_EQ(hovered.pixelColor(100, 20), QColor(Qt::red));
    EXPECT_EQ(hovered.pixelColor(2, 20).alpha(), 0);
    EXPECT_EQ(hovered.pixelColor(100, 1).alpha(), 0);

    item.state |= QStyle::State_HasFocus;
    const QImage focused = control(QStyle::CE_MenuItem, &item);
    // Focus replaces the fill with a frame: green at column 3, nothing in the middle.
    EXPECT_EQ(focused.pixelColor(3, 20), QColor(Qt::green));
    EXPECT_EQ(focused.pixelColor(100, 20).alpha(), 0);

    // Focus has to go first, since it would suppress the fill whose colour is read next. The
    // property value Mine then leads to the theme class Mine_Item in place of NuvoMenuItem.
    item.state &= ~QStyle::State_HasFocus;
    QMenu menu;
    menu.setProperty("themeClassName", "Mine");
    EXPECT_EQ(control(QStyle::CE_MenuItem, &item, &menu).pixelColor(100, 20), QColor(Qt::blue));
}

TEST_F(NuvoStyleTest, MenuItemsAreMirroredFromRightToLeft)
{
    setTheme("<style class='NuvoMenuItem'><color name='text' value='#000000'/>"
             "<color name='text-shortcut' value='#0000ff'/></style>");
    KDrawHelper::addIconSearchDir(IconTypeSvg, ":/shared/corvane");
    QStyleOptionMenuItem item = menuItem("HHH\tHHH");
    // The lambda holds item by reference, so it also draws the submenu item assigned further down.
    const auto drawn = [&](Qt::LayoutDirection direction) {
        item.direction = direction;
        return control(QStyle::CE_MenuItem, &item);
    };
    const QImage text = drawn(Qt::RightToLeft);
    EXPECT_GT(countOf(text.copy(0, 0, 100, 40), Qt::blue), 0);
    EXPECT_GT(countOf(text.copy(100, 0, 100, 40), Qt::black), 0);
    EXPECT_EQ(countOf(text.copy(0, 0, 100, 40), Qt::black), 0);

    item = menuItem("");
    item.menuItemType = QStyleOptionMenuItem::SubMenu;
    const QImage arrow = drawn(Qt::LeftToRight);
    EXPECT_FALSE(isEmpty(arrow));
    EXPECT_EQ(drawn(Qt::RightToLeft), arrow.mirrored(true, false));
}

TEST_F(NuvoStyleTest, MenuItemsShowIconsThatNameNoSizes)
{
    class Drawing : public QIconEngine // as Qt's own for SVG files
    {
    public:
        void paint(QPainter* painter, const QRect& rect, QIcon::Mode, QIcon::State) override
        {
            painter->fillRect(rect, Qt::red);
        }
        QIconEngine* clone() const override { return new Drawing; }
        // An empty list gives the style no size to choose from, so it has to settle on one itself:
        // 16 by 16 is expected, although maxIconWidth is 20.
        QList<QSize> availableSizes(QIcon::Mode, QIcon::State) const override { return {}; }
    };
    setTheme("");
    QStyleOptionMenuItem item = menuItem("Save");
    item.maxIconWidth = 20;
    item.icon = QIcon(new Drawing);
    EXPECT_EQ(countOf(control(QStyle::CE_MenuItem, &item), Qt::red), 16 * 16);
}

TEST_F(NuvoStyleTest, MenuItemsAreAsHighAsTheirIconRow)
{
    setTheme("<style class='QMenu'><hint name='separator' value='3'/></style>");
    QMenu menu;
    QStyleOptionMenuItem item = menuItem("Open");
    const auto height = [&](const QWidget* widget) {
        return style.sizeFromContents(QStyle::CT_MenuItem, &item, {40, 17}, widget).height();
    };
    // Padding of 8 above and below a 16 pixel icon plus 2 more on either side makes 36; the small
    // flag halves the padding and gives 28. A separator takes 3 from the theme's hint, 7 in all,
    // or 1 when no menu is passed, 5 in all.
    EXPECT_EQ(height(&menu), 8 + 16 + 8 + 2 * 2);
    menu.setProperty("menuItemSmallFlag", true);
    EXPECT_EQ(height(&menu), 4 + 16 + 4 + 2 * 2);
    item.menuItemType = QStyleOptionMenuItem::Separator;
    EXPECT_EQ(height(&menu), 3 + 2 * 2);
    EXPECT_EQ(height(nullptr), 1 + 2 * 2);
}

TEST_F(NuvoStyleTest, AMenuCanKeepThePlatformsLook)
{
    setTheme("<style class='QMenu'><color name='background' value='#ff0000'/></style>");
    QMenu menu;
    QStyleOptionMenuItem panel;
    panel.rect = QRect(0, 0, 200, 40);
    panel.styleObject = &menu;
    EXPECT_EQ(primitive(QStyle::PE_PanelMenu, &panel, &menu).pixelColor(100, 20), QColor(Qt::red));
    // The property turns the themed panel off, and PE_FrameMenu must then leave the picture empty.
    menu.setProperty("useQtStyle", true);
    EXPECT_EQ(countOf(primitive(QStyle::PE_PanelMenu, &panel, &menu), Qt::red), 0);
    EXPECT_TRUE(isEmpty(primitive(QStyle::PE_FrameMenu, &panel, &menu)));
}

TEST_F(NuvoStyleTest, ProgressBarShowsWhatIsDone)
{
    setTheme("<style class='QProgressBar'><color name='background' value='#00ff00'/></style>");
    QProgressBar bar;
    QPalette palette;
    palette.setColor(QPalette::Button, Qt::red);
    bar.setPalette(palette);
    const auto width = [&](int minimum, int maximum, int progress,
                           Qt::Orientation orientation = Qt::Horizontal) {
        QStyleOptionProgressBar option;
        option.rect = QRect(0, 0, 200, 8);
        option.minimum = minimum;
        option.maximum = maximum;
        option.progress = progress;
        option.orientation = orientation;
        const QImage image = control(QStyle::CE_ProgressBarContents, &option, &bar);
        // Red from the palette is the finished part and green from the theme the rest. Together
        // they must cover all 1600 pixels, so a gap or a blended edge would fail here.
        EXPECT_EQ(countOf(image, Qt::red) + countOf(image, Qt::green), 200 * 8);
        if (orientation == Qt::Vertical) {
            EXPECT_EQ(image.pixelColor(100, 7), QColor(Qt::red)) << "it grows from below";
        }
        return countOf(image, Qt::red) / 8;
    };
    // Half of 200 is 100. One percent would be 2 pixels but gives 8, because a started bar shows
    // at least one chunk, as long as the bar is thick. The large values guard the arithmetic:
    // 1000000000 * 200 does not fit into 32 bits, and neither does the span of 4000000000 into a
    // signed int.
    const struct
    {
        int minimum, maximum, progress, width;
    } cases[] = {
        {0, 100, 50, 100},
        {0, 100, 1, 8},
        {0, 100, 0, 0},
        {0, 100, -1, 0}, // after a reset
        {0, 100, 100, 200},
        {0, 2000000000, 1000000000, 100},
        {-2000000000, 2000000000, 0, 100},
    };
    for (const auto& entry : cases)
        EXPECT_EQ(width(entry.minimum, entry.maximum, entry.progress), entry.width) << entry.progress;
    // Upright, the bar is 200 thick but only 8 long. Half of it would be 4 rows, yet a chunk of
    // 200 fills all 8, so 1600 red pixels / 8 = 200.
    EXPECT_EQ(width(0, 200, 100, Qt::Vertical), 200) << "a chunk is as long as the bar is thick";
    // A minimum equal to the maximum means an unknown duration. The moving piece may be out of
    // sight at first, so the picture is drawn again until some red appears.
    EXPECT_TRUE(waitFor([&] { return width(0, 0, 0) > 0; })) << "a piece moves while nobody knows how long";
}

TEST_F(NuvoStyleTest, SeparatorIsALineInsideItsMargins)
{
    setTheme("<style class='QWidget'/>");
    const QWidget widget;
    KStyleOptionLiteSeprarator option;
    option.rect = QRect(0, 0, 200, 40);
    option.margins = QMargins(10, 0, 20, 0);
    const QColor grey(0xDD, 0xDD, 0xDD);
    // 200 - 10 - 20 = 170 pixels of a line one pixel thick. Upright, the top and bottom margins of
    // 0 leave all 40 rows. The theme class names no colour, so the grey is the style's own.
    EXPECT_EQ(countOf(control(NuvoStyle::CE_NuvoSperatorWidget, &option, &widget), grey), 170);
    option.orientation = Qt::Vertical;
    EXPECT_EQ(countOf(control(NuvoStyle::CE_NuvoSperatorWidget, &option, &widget), grey), 40);
}

TEST_F(NuvoStyleTest, ItemViewsCanTakeTheToolkitsLayout)
{
    QTreeWidget tree;
    tree.setIndentation(10);
    QStyleOptionViewItem item;
    item.rect = QRect(0, 0, 200, 30);
    item.features = QStyleOptionViewItem::HasDisplay | QStyleOptionViewItem::HasCheckIndicator;
    item.state = QStyle::State_Item | QStyle::State_Children;
    item.text = "Text";
    const auto rect = [&](QStyle::SubElement element) { return style.subElementRect(element, &item, &tree); };

    tree.setProperty("delegateUseLiteStyle", true);
    EXPECT_EQ(rect(QStyle::SE_ItemViewItemCheckIndicator).size(), QSize(16, 16));
    const int textLeft = rect(QStyle::SE_ItemViewItemText).left();
    tree.setIndentation(20);
    // Raising the indentation from 10 to 20 moves the text 10 to the left, so the layout takes the
    // tree's indentation off the text position. PM_TreeViewIndentation still answers 16, not the
    // tree's 20.
    EXPECT_EQ(rect(QStyle::SE_ItemViewItemText).left(), textLeft - 10);
    EXPECT_EQ(style.pixelMetric(QStyle::PM_TreeViewIndentation, nullptr, &tree), 16);

    KDrawHelper::addIconSearchDir(IconTypeSvg, ":/shared/corvane");
    item.showDecorationSelected = true;
    item.rect = QRect(100, 0, 10, 30);
    EXPECT_FALSE(isEmpty(primitive(QStyle::PE_IndicatorBranch, &item, &tree)));
    // Without State_Children the item has nothing to expand, so the branch area must stay blank.
    item.state = QStyle::State_Item;
    EXPECT_TRUE(isEmpty(primitive(QStyle::PE_IndicatorBranch, &item, &tree)));
}

TEST_F(NuvoStyleTest, ListWidgetsCanHaveARoundBackgroundForAFrame)
{
    setTheme("<style class='NuvoListWidget'><color name='frameBackground' value='#ff0000'/>"
             "<hint name='radius' value='10'/></style>");
    QWidget list;
    QStyleOptionFrame frame;
    frame.rect = QRect(0, 0, 200, 40);
    EXPECT_EQ(countOf(primitive(QStyle::PE_Frame, &frame, &list), Qt::red), 0);
    // A plain QWidget gets the themed frame once addStyleHint has marked it; before that, the same
    // call draws no red. A null widget is answered with false by both functions.
    EXPECT_TRUE(NuvoStyle_ListWidgetDrawer::addStyleHint(&list));
    const QImage image = primitive(QStyle::PE_Frame, &frame, &list);
    EXPECT_EQ(image.pixelColor(100, 0), QColor(Qt::red));
    // With a radius of 10 the corner pixel lies outside the rounded shape, while the middle of the
    // top edge is filled.
    EXPECT_EQ(image.pixelColor(0, 0).alpha(), 0);
    EXPECT_FALSE(NuvoStyle_ListWidgetDrawer::addStyleHint(nullptr));
    EXPECT_FALSE(NuvoStyle_ListWidgetDrawer::checkStyleHint(nullptr));
}

} // namespace
