#include "ui/draw/KDrawHelperIndicator.h"

#include "support/ShippedSkin.h"
#include "support/ThemedTest.h"

#include <QCheckBox>

#include <functional>

using namespace KDrawHelper;

class KDrawHelperIndicatorTest : public support::ThemedTest
{
protected:
    // Returns an icon with a grey frame and a red mark in the middle.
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

class ShippedIndicatorTest : public support::GuiTest
{
protected:
    support::ShippedSkin skin;
};

TEST_F(ShippedIndicatorTest, EveryLookHasAnIconInEverySize)
{

    const auto draw = [](int side, const std::function<void(QPainter*, const QRect&)>& drawer) {
        QImage image(side, side, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        drawer(&painter, image.rect());
        return image;
    };
    for (const int side : {16, 20}) {
        std::vector<QImage> looks;
        for (const bool highlight : {false, true}) {
            for (const Qt::CheckState state : {Qt::Unchecked, Qt::PartiallyChecked, Qt::Checked}) {
                if (state != Qt::Unchecked || !highlight)
                    looks.push_back(draw(side, [&](QPainter* painter, const QRect& rect) {
                        drawCheckBoxIcon(painter, rect, QIcon::Normal, state, nullptr, highlight);
                    }));
            }
        }
        const auto radio = [&](QIcon::State state, bool highlight, int revealedWidth) {
            QPainterPath clip;
            if (revealedWidth)
                clip.addRect(0, 0, revealedWidth, side);
            return draw(side, [&](QPainter* painter, const QRect& rect) {
                drawRadioBoxIcon(painter, rect, QIcon::Normal, state, nullptr, highlight, clip);
            });
        };
        const QImage off = radio(QIcon::Off, false, 0);
        const QImage on = radio(QIcon::On, true, 0);
        looks.insert(looks.end(), {off, radio(QIcon::On, false, 0), on});
        for (size_t i = 0; i < looks.size(); ++i) {
            EXPECT_NE(looks[i].pixelColor(side / 2, 2).alpha(), 0) << side << ' ' << i;
            EXPECT_EQ(std::count(looks.begin(), looks.end(), looks[i]), 1) << side << ' ' << i;
        }

        const QImage half = radio(QIcon::On, true, side / 2);
        EXPECT_EQ(half.pixel(side / 2 - 1, 4), on.pixel(side / 2 - 1, 4));
        EXPECT_EQ(half.pixel(side / 2, 4), off.pixel(side / 2, 4));
    }
}
