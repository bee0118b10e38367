#include "ui/draw/KDrawHelperImage.h"

#include "support/ThemedTest.h"

#include <QIconEngine>
#include <QStyleOption>

using namespace KDrawHelper;

class KDrawHelperImageTest : public support::ThemedTest
{
protected:
    KDrawHelperImageTest()
    {
        option.state = QStyle::State_Enabled;
        saveImage("red.png", {4, 4}, Qt::red);
        saveImage("blue.png", {4, 4}, Qt::blue);
    }

    void saveImage(const QString& name, const QSize& size, const QColor& color)
    {
        QImage image(size, QImage::Format_ARGB32);
        image.fill(color);
        image.setPixelColor(0, 0, Qt::green); // marks where a copy begins
        image.save(folder.filePath(name));
    }

    void setImageTheme(const QByteArray& hints)
    {
        setTheme("<style class='Box'><image name='bgImage' href='red.png'/>" + hints + "</style>");
    }

    QImage draw(const QRect& rect, const KDrawBackGroundExArgs& args = {})
    {
        return painted({30, 30}, 1, [&](QPainter* painter) {
            drawn = drawMultiStateImage(painter, rect, "Box", &option, args);
        });
    }

    static QVector<QPoint> pointsOf(const QImage& image, const QColor& color)
    {
        QVector<QPoint> points;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                if (image.pixelColor(x, y) == color)
                    points.append({x, y});
        return points;
    }

    QStyleOption option;
    bool drawn = false;
};

TEST_F(KDrawHelperImageTest, CopiesStartAtThePositionAndStayInTheRectangle)
{
    const QRect rect(10, 10, 10, 10);
    const struct
    {
        const char* mode;
        const char* position;
        QVector<QPoint> starts;
    } cases[] = {
        {"0", "9", {{10, 10}}},
        {"0", "18", {{12, 12}}},
        {"0", "36", {{16, 16}}},
        {"1", "9", {{10, 10}, {14, 10}, {18, 10}}},
        {"1", "36", {{12, 16}, {16, 16}}},
        {"2", "9", {{10, 10}, {10, 14}, {10, 18}}},
        {"3", "36", {{12, 12}, {16, 12}, {12, 16}, {16, 16}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.mode) + " at " + c.position);
        setImageTheme(QByteArray("<hint name='img_repeatmode_bgImage' value='") + c.mode +
                      "'/><hint name='img_position_bgImage' value='" + c.position + "'/>");
        const QImage image = draw(rect);
        EXPECT_TRUE(drawn);
        EXPECT_EQ(pointsOf(image, Qt::green), c.starts);
        for (const QPoint& point : pointsOf(image, Qt::red))
            EXPECT_TRUE(rect.contains(point)) << point.x() << ' ' << point.y();
    }
}

TEST_F(KDrawHelperImageTest, ScaledImagesFillOrFitTheRectangle)
{
    const QRect rect(5, 5, 20, 10);
    const struct
    {
        const char* mode;
        QRect covered;
    } cases[] = {{"4", rect}, {"5", rect}, {"6", QRect(5, 5, 10, 10)}};
    for (const auto& c : cases) {
        setImageTheme(QByteArray("<hint name='img_repeatmode_bgImage' value='") + c.mode + "'/>");
        const QImage image = draw(rect);
        for (int y = 0; y < 30; ++y)
            for (int x = 0; x < 30; ++x)
                EXPECT_EQ(image.pixelColor(x, y).alpha() > 0, c.covered.contains(x, y))
                    << c.mode << " at " << x << ' ' << y;
    }
}

TEST_F(KDrawHelperImageTest, OverlaysNeedABackgroundImage)
{
    const QByteArray overlay = "<image name='bgImage_3' href='blue.png'/>";
    setTheme("<style class='Box'>" + overlay + "</style>");
    EXPECT_TRUE(pointsOf(draw({0, 0, 10, 10}), Qt::blue).isEmpty());
    EXPECT_FALSE(drawn);
    setImageTheme(overlay);
    EXPECT_EQ(pointsOf(draw({0, 0, 10, 10}), Qt::blue).size(), 15);
}

TEST_F(KDrawHelperImageTest, ImageNeedsRoomForItsMargins)
{
    setImageTheme(
        "<hint name='img_topmargin_bgImage' value='4'/><hint name='img_botmargin_bgImage' value='4'/>");
    draw({0, 0, 20, 11});
    EXPECT_FALSE(drawn);
    EXPECT_EQ(pointsOf(draw({0, 0, 20, 12}), Qt::green), QVector<QPoint>({{0, 4}}));
}

TEST_F(KDrawHelperImageTest, PopupContinuesTheMainWindowsImage)
{
    saveImage("red.png", {40, 40}, Qt::red);
    setImageTheme(
        "<hint name='img_repeatmode_bgImage' value='7'/><hint name='mainWindowImgWidth' value='40'/>"
        "<hint name='mainWindowImgHeight' value='40'/>");
    QWidget window;
    window.setGeometry(12, 11, 100, 100);
    KDrawBackGroundExArgs args;
    args.mainWindowImageRect = QRect(14, 14, 80, 60);
    EXPECT_TRUE(pointsOf(draw({0, 0, 20, 20}, args), Qt::red).isEmpty());
    EXPECT_TRUE(drawn);
    args.mainWindow = &window;
    EXPECT_EQ(pointsOf(draw({0, 0, 20, 20}, args), Qt::green),
              QVector<QPoint>({{2, 3}, {3, 3}, {2, 4}, {3, 4}}));
}

TEST_F(KDrawHelperImageTest, IconFallsBackToItsNormalLook)
{
    // Has an image for the normal mode only.
    class NormalOnly : public QIconEngine
    {
    public:
        explicit NormalOnly(QVector<QIcon::Mode>* painted)
            : m_painted(painted)
        {}
        void paint(QPainter*, const QRect&, QIcon::Mode mode, QIcon::State) override
        {
            m_painted->append(mode);
        }
        QList<QSize> availableSizes(QIcon::Mode mode, QIcon::State) const override
        {
            return mode == QIcon::Normal ? QList<QSize>{{16, 16}} : QList<QSize>();
        }
        QIconEngine* clone() const override { return new NormalOnly(*this); }

    private:
        QVector<QIcon::Mode>* m_painted;
    };
    QVector<QIcon::Mode> modes;
    const QIcon icon(new NormalOnly(&modes));
    painted({16, 16}, 1, [&](QPainter* painter) {
        option.state = QStyle::State_Enabled | QStyle::State_MouseOver;
        drawIcon(painter, {0, 0, 16, 16}, icon, &option, true);
        drawIcon(painter, {0, 0, 16, 16}, icon, &option, false);
        option.state = QStyle::State_None;
        drawIcon(painter, {0, 0, 16, 16}, icon, &option, true);
    });
    EXPECT_EQ(modes, QVector<QIcon::Mode>({QIcon::Normal, QIcon::Active, QIcon::Disabled}));
}
