#include "ui/draw/KDrawHelperCache.h"
#include "ui/draw/KDrawHelperBackground.h"

#include "support/ThemedTest.h"

#include <QStyleOption>

using namespace KDrawHelper;

class KDrawHelperCacheTest : public support::ThemedTest
{
protected:
    KDrawHelperCacheTest()
        : cache(KDrawHelperCache::instance())
    {}

    static KDrawHelperCacheKey key(const QString& themeClass, int width)
    {
        KDrawHelperCacheKey key;
        key.themeClass = themeClass;
        key.size = QSize(width, 500);
        return key;
    }
    void insert(const QString& themeClass, int width)
    {
        cache->insert(key(themeClass, width), QPixmap(1, 1));
    }
    bool has(const QString& themeClass, int width) { return !cache->find(key(themeClass, width)).isNull(); }

    KDrawHelperCache* cache;
};

TEST_F(KDrawHelperCacheTest, KeepsFivePicturesOfAClassAndThirtyInAll)
{
    for (int width = 0; width < 6; ++width)
        insert("A", width);
    EXPECT_FALSE(has("A", 0));
    EXPECT_TRUE(has("A", 1));
    for (int other = 0; other < 30; ++other)
        insert(QString::number(other), 0);
    for (int width = 0; width < 6; ++width)
        EXPECT_FALSE(has("A", width));
    EXPECT_TRUE(has("0", 0));
    insert("last", 0);
    EXPECT_FALSE(has("0", 0));
}

TEST_F(KDrawHelperCacheTest, ForgetsWhatTheUserOrTheSkinChanges)
{
    insert("A", 1);
    insert("B", 1);
    cache->onUserThemeDataChanged({}, "A", {}, {});
    EXPECT_FALSE(has("A", 1));
    EXPECT_TRUE(has("B", 1));

    Q_EMIT skin.inner_skinChanged();
    EXPECT_FALSE(has("B", 1));

    NuvoSkin other;
    UpdateDrawHlpSkinScope scope(&other);
    insert("B", 1);
    KDrawHelperCache::instance();
    EXPECT_FALSE(has("B", 1));
    insert("B", 1);
    Q_EMIT other.inner_skinChanged();
    EXPECT_FALSE(has("B", 1));
}

// The theme is changed between the calls, so its new colour shows what isn't from the cache.
TEST_F(KDrawHelperCacheTest, LargeBackgroundsWithImagesArePaintedOnce)
{
    QImage picture(4, 4, QImage::Format_ARGB32);
    picture.fill(Qt::blue);
    picture.save(folder.filePath("blue.png"));
    QStyleOption option;
    option.state = QStyle::State_Enabled;
    const auto setColor = [&](const char* color) {
        setTheme(
            QByteArray("<style class='Box'><image name='bgImage' href='blue.png'/><color name='background' "
                       "value='") +
            color + "'/></style>");
    };
    const auto colorOf = [&](const QRect& rect, const KDrawBackGroundExArgs& args = {}) {
        return painted({800, 600}, 1,
                       [&](QPainter* painter) { drawBackGround(painter, rect, "Box", &option, args); })
            .pixelColor(rect.center());
    };

    const QRect large(10, 10, 601, 401);
    setColor("#ff0000");
    EXPECT_EQ(colorOf(large), QColor(Qt::red));
    EXPECT_EQ(colorOf({0, 0, 601, 400}), QColor(Qt::red));
    setColor("#ffffff");
    EXPECT_EQ(colorOf(large), QColor(Qt::red));
    EXPECT_EQ(colorOf({0, 0, 601, 400}), QColor(Qt::white));

    KDrawBackGroundExArgs args;
    args.borderMode = KDrawBackGroundExArgs::NoBorder;
    EXPECT_EQ(colorOf(large, args), QColor(Qt::white));
    args = {};
    args.hoverProgress = 0;
    EXPECT_EQ(colorOf(large, args), QColor(Qt::white));

    // A size that changes again immediately isn't cached. Tried many times, because a busy machine may be too
    // slow.
    bool isPaintedAnew = false;
    for (int width = 650; width < 750 && !isPaintedAnew; ++width) {
        const QRect resized(10, 10, width, 401);
        setColor("#ffffff");
        EXPECT_EQ(colorOf(resized), QColor(Qt::white));
        setColor("#ff0000");
        isPaintedAnew = colorOf(resized) == QColor(Qt::red);
    }
    EXPECT_TRUE(isPaintedAnew);
}
