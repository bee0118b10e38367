#include "ui/draw/KDrawHelperText.h"

#include "support/ThemedTest.h"

#include <QCheckBox>
#include <QFontMetricsF>
#include <QLabel>
#include <QStyleOption>

using namespace KDrawHelper;

class KDrawHelperTextTest : public support::ThemedTest
{
protected:
    static QFont font(int pixelSize)
    {
        QFont font("DejaVu Sans");
        font.setPixelSize(pixelSize);
        font.setStyleStrategy(QFont::NoSubpixelAntialias);
        return font;
    }
    static QImage draw(const std::function<void(QPainter*)>& paint) { return painted({200, 100}, 1, paint); }
    static QRect inkOf(const QImage& image)
    {
        QRect ink;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                if (image.pixelColor(x, y).alpha() > 40)
                    ink |= QRect(x, y, 1, 1);
        return ink;
    }
    static QColor strongest(const QImage& image)
    {
        QColor strongest(0, 0, 0, 0);
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                if (image.pixelColor(x, y).alpha() > strongest.alpha())
                    strongest = image.pixelColor(x, y);
        return strongest;
    }
};

TEST_F(KDrawHelperTextTest, ColourIsTheCallersOrTheThemes)
{
    setTheme("<style class='Label'><color name='text' value='#ff0000'/><color name='text-disable' "
             "value='#0000ff'/>"
             "</style>");
    QStyleOption option;
    const auto colorOf = [&](const KDrawTextColorArgs& own = {}, const QColor& color = {}) {
        return strongest(draw([&](QPainter* painter) {
            drawText(painter, {0, 0, 200, 100}, "HHH", Qt::AlignCenter, font(40), "Label", &option,
                     Qt::ElideRight, "text", own, color);
        }));
    };
    option.state = QStyle::State_Enabled;
    EXPECT_EQ(colorOf(), QColor(Qt::red));
    option.state = QStyle::State_None;
    EXPECT_EQ(colorOf(), QColor(Qt::blue));
    KDrawTextColorArgs own;
    own.useColorArgs = true;
    EXPECT_EQ(colorOf(own), QColor(Qt::blue));
    own.textDisabled = Qt::green;
    EXPECT_EQ(colorOf(own), QColor(Qt::green));
    EXPECT_EQ(colorOf(own, Qt::black), QColor(Qt::black));
}

TEST_F(KDrawHelperTextTest, TextThatIsTooWideIsElidedOrFadesOut)
{
    const auto drawWide = [&](Qt::TextElideMode mode, int fadeWidth,
                              Qt::LayoutDirection direction = Qt::LeftToRight) {
        return draw([&](QPainter* painter) {
            painter->setLayoutDirection(direction);
            drawText(painter, {0, 0, 100, 40}, QString(40, 'H'), Qt::AlignLeft | Qt::AlignVCenter, font(20),
                     "Label", nullptr, mode, "text", {}, Qt::black, 0, fadeWidth);
        });
    };
    EXPECT_LE(inkOf(drawWide(Qt::ElideRight, 0)).right(), 99);
    const QImage fading = drawWide(Qt::ElideNone, 20);
    EXPECT_EQ(strongest(fading.copy(0, 0, 78, 100)).alpha(), 255);
    EXPECT_LT(strongest(fading.copy(93, 0, 7, 100)).alpha(), 100);
    const QImage fadingToLeft = drawWide(Qt::ElideNone, 20, Qt::RightToLeft);
    EXPECT_EQ(strongest(fadingToLeft.copy(22, 0, 78, 100)).alpha(), 255);
    EXPECT_LT(strongest(fadingToLeft.copy(0, 0, 7, 100)).alpha(), 100);
}

TEST_F(KDrawHelperTextTest, WrappedLinesKeepTheirSpacing)
{
    const int fontHeight = int(QFontMetricsF(font(16)).height());
    const auto linesOf = [&](double spacing, int flags, const QString& text = "H H H") {
        const QImage image = draw([&](QPainter* painter) {
            drawText(painter, {10, 0, 15, 100}, text, flags | Qt::TextWordWrap, font(16), "Label", nullptr,
                     Qt::ElideNone, "text", {}, Qt::black, spacing);
        });
        QVector<int> tops;
        bool inside = false;
        for (int y = 0; y < image.height(); ++y) {
            const bool ink = !inkOf(image.copy(0, y, 200, 1)).isNull();
            if (ink && !inside)
                tops.append(y);
            inside = ink;
        }
        return tops;
    };
    const QVector<int> spaced = linesOf(6, Qt::AlignTop);
    ASSERT_EQ(spaced.size(), 3);
    EXPECT_EQ(spaced[0], linesOf(0, Qt::AlignTop)[0]);
    EXPECT_EQ(spaced[1] - spaced[0], fontHeight + 6);
    EXPECT_EQ(spaced[2] - spaced[1], fontHeight + 6);
    EXPECT_EQ(linesOf(6, Qt::AlignBottom)[0] - spaced[0], 100 - 3 * fontHeight - 12);
    EXPECT_EQ(linesOf(6, Qt::AlignTop, "H\nH").size(), 2);
    EXPECT_EQ(linesOf(6, Qt::AlignTop | Qt::TextHideMnemonic, "&H").size(), 1);
}

TEST_F(KDrawHelperTextTest, TheUsualTextSizeIsRaisedByOnePixel)
{
    const auto topOf = [&](int size) {
        const QFont used = font(size);
        const int themed = inkOf(draw([&](QPainter* painter) {
                               drawText(painter, {0, 10, 100, 40}, "H", Qt::AlignTop, used, "Label", nullptr,
                                        Qt::ElideNone, "text", {}, Qt::black);
                           })).top();
        const int plain = inkOf(draw([&](QPainter* painter) {
                              painter->setFont(used);
                              drawColorText(*painter, Qt::black, {0, 10, 100, 40}, Qt::AlignTop, "H");
                          })).top();
        return themed - plain;
    };
    EXPECT_EQ(topOf(14), -1);
    EXPECT_EQ(topOf(13), 0);
    EXPECT_EQ(getDesignTextLineHeight(font(14)), 22);
    EXPECT_EQ(getDesignTextLineHeight(font(18)), qMax(20, QFontMetrics(font(18)).height()));
}

TEST_F(KDrawHelperTextTest, WrapsWordsAndElidesTheLastLine)
{
    const QFontMetricsF metrics(font(16));
    const int twoWords = int(metrics.horizontalAdvance("word word")) + 2;
    EXPECT_EQ(elidedWrapText(metrics, "short", twoWords, 2), "short");
    const QString fits = "word word word word";
    EXPECT_EQ(elidedWrapText(metrics, fits, twoWords, 2), fits);
    EXPECT_EQ(elidedWrapText(metrics, fits, twoWords, 3), fits);
    const QString elided = elidedWrapText(metrics, fits + " word", twoWords, 2);
    EXPECT_TRUE(elided.startsWith("word word wo")) << elided.toStdString();
    EXPECT_TRUE(elided.endsWith(QChar(0x2026))) << elided.toStdString();
    EXPECT_EQ(elidedWrapText(metrics, "incomprehensibilities word", twoWords, 2).back(), QChar(0x2026));
}

TEST_F(KDrawHelperTextTest, ElidingAgainKeepsTheFullText)
{
    QLabel label("a rather long label");
    const QString full = label.text();
    const QFontMetrics metrics(label.font());
    const int width = metrics.horizontalAdvance(full);
    setElideContent(&label, metrics, width / 2, Qt::ElideRight);
    EXPECT_NE(label.text(), full);
    setElideContent(&label, metrics, width / 3, Qt::ElideRight);
    EXPECT_EQ(label.toolTip(), full);
    setElideContent(&label, metrics, width, Qt::ElideRight);
    EXPECT_EQ(label.text(), full);
    EXPECT_EQ(label.toolTip(), QString());

    QCheckBox fits("short");
    setElideContent(&fits, metrics, 500, Qt::ElideRight);
    EXPECT_EQ(fits.toolTip(), QString());
}
