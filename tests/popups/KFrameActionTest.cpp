#include "ui/popups/KLabelAction.h"

#include "support/ThemedTest.h"
#include "ui/draw/style/KStyleOptionAction.h"

namespace {

class KFrameActionTest : public support::ThemedTest
{
protected:
    static QImage picture(const KFrameAction& action, const QSize& size = {40, 40})
    {
        return painted(size, 1, [&](QPainter* painter) {
            KStyleOptionAction place;
            place.rect = QRect(QPoint(), size);
            action.paint(painter, &place);
        });
    }

    // Returns the height of the painted part.
    static int paintedHeight(const QImage& image)
    {
        int first = -1;
        int last = -1;
        for (int y = 0; y < image.height(); ++y) {
            for (int x = 0; x < image.width(); ++x) {
                if (qAlpha(image.pixel(x, y)) == 0)
                    continue;
                last = y;
                if (first < 0)
                    first = y;
            }
        }
        return last - first + 1;
    }
};

TEST_F(KFrameActionTest, TellsOnlyOfRealChanges)
{
    KFrameAction action(nullptr);
    action.setRect({5, 5, 30, 20});
    EXPECT_EQ(action.iconSize(), QSize(30, 20)) << "as large as its place until it is told otherwise";
    QVector<QPair<QSize, QSize>> sizes;
    QObject::connect(&action, &KFrameAction::sizeChanged,
                     [&](const QSize& from, const QSize& to) { sizes.append({from, to}); });
    action.setSize({22, 22});
    action.setSize({22, 22});
    action.setSize({0, 0});
    EXPECT_TRUE(sizes.isEmpty());
    action.setSize({24, 22});
    EXPECT_EQ(sizes, (QVector<QPair<QSize, QSize>>{{QSize(22, 22), QSize(24, 22)}}));

    int stateChanges = 0;
    QObject::connect(&action, &KFrameAction::stateChanged, [&] { ++stateChanges; });
    action.appendState(QStyle::State_Sunken);
    action.appendState(QStyle::State_Sunken);
    action.removeState(QStyle::State_MouseOver);
    EXPECT_EQ(stateChanges, 1);
}

TEST_F(KFrameActionTest, ReactsToTheMouseWithTheThemesColors)
{
    KFrameAction action(nullptr);
    action.setBgColors({Qt::red, Qt::green, Qt::blue});
    const auto center = [&] { return picture(action).pixelColor(20, 20); };
    EXPECT_EQ(center(), QColor(Qt::red));
    action.appendState(QStyle::State_MouseOver);
    EXPECT_EQ(center(), QColor(Qt::green));
    action.appendState(QStyle::State_Sunken);
    EXPECT_EQ(center(), QColor(Qt::blue));
    action.setBgColors({Qt::red, Qt::green});
    EXPECT_EQ(center(), QColor(Qt::green));
    setTheme("<style class='KFrameAction'><color name='background-down' value='#102030'/></style>");
    EXPECT_EQ(center(), QColor(0x10, 0x20, 0x30));
}

TEST_F(KFrameActionTest, ALabelWrapsItsTextOnlyWhenItIsTold)
{
    KLabelAction label(nullptr, "some words that need several lines");
    const QSize size(80, 80);
    const int oneLine = paintedHeight(picture(label, size));
    EXPECT_GT(oneLine, 0);
    label.setWordWrap(true);
    EXPECT_GT(paintedHeight(picture(label, size)), 2 * oneLine);
}

} // namespace
