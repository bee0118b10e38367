#include "ui/draw/KDrawHelperIndicator.h"

#include "support/ThemedTest.h"

#include <QCheckBox>

using namespace KDrawHelper;

class KDrawHelperIndicatorTest : public support::ThemedTest
{
protected:
    // A grey frame, a white inside and a red mark in its middle.
    static QIcon checkedIcon(const QColor& inside = Qt::white)
    {
        QPixmap pixmap(16, 16);
        pixmap.fill(Qt::gray);
        QPainter painter(&pixmap);
        painter.setCompositionMode(QPainter::CompositionMode_Source);
        painter.fillRect(2, 2, 12, 12, inside);
        painter.fillRect(5, 6, 6, 4, Qt::red);
        painter.end();
        QIcon icon(pixmap);
        icon.addPixmap(pixmap, QIcon::Normal, QIcon::On);
        return icon;
    }
    QImage draw(const QRect& rect, Qt::CheckState state, const QPainterPath& clip, const QIcon& icon,
                const QWidget* widget = nullptr)
    {
        return painted({24, 24}, 1, [&](QPainter* painter) {
            drawCheckBoxIcon(painter, rect, QIcon::Normal, state, widget, false, clip, icon);
        });
    }
};

TEST_F(KDrawHelperIndicatorTest, MarkAppearsInsideTheClipPath)
{
    const QRect rect(4, 4, 16, 16);
    const auto colorAt = [&](int revealedWidth, const QPoint& point, const QColor& inside = Qt::white) {
        QPainterPath clip;
        clip.addRect(4, 4, revealedWidth, 16);
        return draw(rect, Qt::Checked, clip, checkedIcon(inside)).pixelColor(point);
    };
    const QPoint markLeft(10, 12);
    const QPoint markRight(14, 12);
    EXPECT_EQ(colorAt(8, markLeft), QColor(Qt::red));
    EXPECT_EQ(colorAt(8, markRight), QColor(Qt::white));
    EXPECT_EQ(colorAt(8, markRight, Qt::transparent).alpha(), 0);
    EXPECT_EQ(colorAt(16, markRight), QColor(Qt::red));
    for (int x : {4, 19})
        EXPECT_EQ(colorAt(8, {x, 12}), QColor(Qt::gray)) << x;
    EXPECT_EQ(draw(rect, Qt::Checked, {}, checkedIcon()).pixelColor(markRight), QColor(Qt::red));
}

TEST_F(KDrawHelperIndicatorTest, StyleDrawsWhatHasNoIcon)
{
    QCheckBox box;
    const auto isEmpty = [](const QImage& image) {
        QImage empty(image.size(), image.format());
        empty.fill(0);
        return image == empty;
    };
    const QRect rect(4, 4, 16, 16);
    const QImage unchecked = draw(rect, Qt::Unchecked, {}, QIcon(), &box);
    const QImage checked = draw(rect, Qt::Checked, {}, QIcon(), &box);
    EXPECT_FALSE(isEmpty(unchecked));
    EXPECT_NE(unchecked, checked);
    EXPECT_TRUE(isEmpty(draw(rect, Qt::Checked, {}, QIcon())));
    EXPECT_EQ(draw(rect, Qt::PartiallyChecked, {}, checkedIcon(), &box),
              draw(rect, Qt::PartiallyChecked, {}, QIcon(), &box));
}
