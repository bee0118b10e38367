/*
 * Checks that separators reserve room for their margins and paint the line inside them. The
 * painted line is found as the bounding box of the pixels that have exactly the given colour, so
 * the tests use pure red and blue.
 */
#include "ui/controls/KSeparatorLine.h"

#include "support/ThemedTest.h"
#include "ui/controls/NuvoSperatorWidget.h"

#include <QVBoxLayout>

namespace {

class SeparatorTest : public support::ThemedTest
{
protected:
    static QRect lineOf(QWidget& widget, const QColor& color)
    {
        const QImage image = widget.grab().toImage();
        QRect line;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                if (image.pixelColor(x, y) == color)
                    line |= QRect(x, y, 1, 1);
        return line;
    }
};

TEST_F(SeparatorTest, LineKeepsItsMarginsInALayout)
{
    QWidget window;
    auto* const layout = new QVBoxLayout(&window);
    layout->setContentsMargins(0, 0, 0, 0);
    auto* const line = new KSeparatorLine(&window, Qt::Horizontal);
    line->setMargin({4, 2, 4, 2});
    line->setLineColor(Qt::red);
    layout->addWidget(line);
    layout->addWidget(new QWidget);
    window.resize(100, 60);
    window.show();
    // The height is 2 + 1 + 2, and the line is 100 - 4 - 4 = 92 pixels long.
    EXPECT_EQ(line->height(), 5);
    EXPECT_EQ(lineOf(*line, Qt::red), QRect(4, 2, 92, 1));

    line->setOrientation(Qt::Vertical);
    line->resize(5, 40);
    // The requested width of 5 gives way to 4 + 1 + 4 = 9.
    EXPECT_EQ(line->width(), 9);
    EXPECT_EQ(lineOf(*line, Qt::red), QRect(4, 2, 1, line->height() - 4));

    // A theme colour for the class wins over setLineColor(). Under another class name the theme
    // entry no longer matches, and the red set above returns.
    setTheme("<style class='KSeparatorLine'><color name='separator' value='#0000FF'/></style>");
    EXPECT_FALSE(lineOf(*line, Qt::blue).isEmpty());
    line->setProperty("themeClassName", "Another");
    EXPECT_FALSE(lineOf(*line, Qt::red).isEmpty());
}

TEST_F(SeparatorTest, StyledSeparatorHasRoomForItsMargins)
{
    NuvoSperatorWidget separator(nullptr, Qt::Horizontal);
    EXPECT_EQ(separator.sizeHint(), QSize(6, 6));
    separator.setThinMode(true);
    EXPECT_EQ(separator.sizeHint(), QSize(5, 5));
    separator.setOrientation(Qt::Vertical);
    EXPECT_EQ(separator.sizeHint(), QSize(7, 7));
}

} // namespace
