/*
 * Checks the helpers that carry theme values over to widgets and layouts, reduce the state of a
 * view's item to one value, and paint small shapes. The first tests set a theme, apply it to real
 * widgets and read back their palette, font or margins. The shape test paints into small images
 * and compares them pixel by pixel, so a change of pen or rectangle by one pixel shows.
 */
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/draw/KDrawHelperShapes.h"

#include "support/ThemedTest.h"

#include <QCheckBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QListView>
#include <QPushButton>

using namespace KDrawHelper;

class KDrawHelperWidgetTest : public support::ThemedTest
{};

TEST_F(KDrawHelperWidgetTest, LabelsAndButtonsTakeTheirColoursFromTheTheme)
{
    setTheme(
        "<style class='Note'><color name='text' value='#ff0000'/><font name='text' pixelSize='21'/></style>");
    const auto themed = [](QWidget* widget) {
        widget->setProperty("themeClassName", "Note");
        setWidgetPaletteFromTheme(widget);
        return widget->palette();
    };
    QLabel label;
    // Taken before the theme is applied, to show that the text colour changes and the window
    // colour does not.
    const QColor window = label.palette().color(QPalette::Window);
    EXPECT_EQ(themed(&label).color(QPalette::WindowText), QColor(Qt::red));
    EXPECT_EQ(label.palette().color(QPalette::Window), window);
    EXPECT_EQ(label.font().pixelSize(), 21);
    QPushButton button;
    EXPECT_EQ(themed(&button).color(QPalette::ButtonText), QColor(Qt::red));
    // A button takes the colour of the theme but, unlike a label, not its font.
    EXPECT_NE(button.font().pixelSize(), 21);
    QCheckBox box;
    const QPalette before = box.palette();
    // A check box is neither a label nor a push button, so its palette stays as it was.
    EXPECT_EQ(themed(&box), before);
    setWidgetPaletteFromTheme(nullptr);
}

TEST_F(KDrawHelperWidgetTest, LayoutTakesMarginsAndSpacing)
{
    setTheme(
        "<style class='Row'><hint name='marginLeft' value='4'/><hint name='spacing' value='7'/></style>");
    QWidget widget;
    QHBoxLayout layout(&widget);
    setLayoutFromTheme(&layout, "Row");
    // Sides without a hint become 0 instead of keeping the margins of the widget's style.
    EXPECT_EQ(layout.contentsMargins(), QMargins(4, 0, 0, 0));
    EXPECT_EQ(layout.spacing(), 7);
    resetLayout(&layout);
    EXPECT_EQ(layout.contentsMargins(), QMargins());
    EXPECT_EQ(layout.spacing(), 0);
    // Left swaps with top and right swaps with bottom.
    EXPECT_EQ(rotateMargins90({1, 2, 3, 4}), QMargins(2, 1, 4, 3));
}

TEST_F(KDrawHelperWidgetTest, ItemsOfAViewHaveOneState)
{
    QListView view;
    QStyleOptionViewItem option;
    option.widget = &view;
    const QStyle::State enabled = QStyle::State_Enabled;
    option.state = enabled | QStyle::State_HasFocus | QStyle::State_Selected;
    // Several flags may be set at once; focus wins over selection.
    EXPECT_EQ(itemViewDrawState(option), StateFocus);
    option.state = enabled | QStyle::State_MouseOver;
    EXPECT_EQ(itemViewDrawState(option), StateHover);
    // In a view that allows no selection, an item under the mouse is drawn as a normal one, though
    // the option is unchanged.
    view.setSelectionMode(QAbstractItemView::NoSelection);
    EXPECT_EQ(itemViewDrawState(option), StateNormal);
    // Without State_Enabled the item is disabled, whatever else is set.
    option.state = QStyle::State_Sunken;
    EXPECT_EQ(itemViewDrawState(option), StateDisable);
}

TEST_F(KDrawHelperWidgetTest, SmallShapesCoverTheirPixels)
{
    // Turns an image into text, one string a row, where # is a pixel with any alpha above 0, so a
    // failure shows the shape itself.
    const auto rowsOf = [](const QImage& image) {
        QStringList rows;
        for (int y = 0; y < image.height(); ++y) {
            QString row;
            for (int x = 0; x < image.width(); ++x)
                row += image.pixelColor(x, y).alpha() ? '#' : '.';
            rows += row;
        }
        return rows;
    };
    // A rectangle of 4 by 8 needs an image of 5 by 9, because the outline reaches one pixel past
    // its right and lower edges.
    const QImage arrow = painted({5, 9}, 1, [](QPainter* painter) {
        drawRightArraw(*painter, {0, 0, 4, 8}, QPen(Qt::red), QBrush(Qt::red));
    });
    EXPECT_EQ(rowsOf(arrow),
              QStringList({"#....", "##...", "###..", "####.", "#####", "####.", "###..", "##...", "#...."}));
    const QImage cross = painted({5, 5}, 1, [](QPainter* painter) {
        drawCross(*painter, {0, 0, 5, 5}, Qt::red, 1);
    });
    EXPECT_EQ(rowsOf(cross), QStringList({"#...#", ".#.#.", "..#..", ".#.#.", "#...#"}));

    QPixmap face(10, 10);
    face.fill(Qt::blue);
    const QImage avatar = drawCirclePixmap(face, {20, 20}, {2, 2, 2, 2}, QColor()).toImage();
    EXPECT_EQ(avatar.pixelColor(10, 10), QColor(Qt::blue));
    // Row 1 lies in the margin of 2 around the picture and is white although the colour passed is
    // invalid; the corner outside the circle stays transparent.
    EXPECT_EQ(avatar.pixelColor(10, 1), QColor(Qt::white));
    EXPECT_EQ(avatar.pixelColor(0, 0).alpha(), 0);
}
