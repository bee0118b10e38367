/*
 * Runs the application's icon loader against local test servers. Where a picture is to be
 * downloaded, its address is registered under a name before the icon is requested, and the test
 * then waits for the colour in the icon's middle to change. The fixture borrows the application's
 * loader and collects the names it reports as finished. Some tests construct a second loader,
 * which shows what outlives the memory of the first.
 */
#include "services/icons/KAppIconLoader.h"

#include "OnlineIconTest.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QBuffer>

namespace {

using servers::Answer;

class KAppIconLoaderTest : public OnlineIconTest
{
protected:
    KAppIconLoaderTest()
    {
        // The loader member has its initialiser in the class, so it is already set when this body
        // runs.
        QObject::connect(loader, &KAppIconLoader::loadIconFinished,
                         [this](const QString& name) { finished << name; });
    }

    // Only sets up the server's answer and returns the address; the caller must still give that
    // address to a loader. A second call with the same name changes what the address answers.
    QString offerPicture(const QString& name, const Answer& answer)
    {
        servers.on("GET", "/pictures/" + name, "", [answer](const servers::Request&) { return answer; });
        return servers.url("/pictures/" + name);
    }

    KAppIconLoader* const loader = application.getOnlineIconLoader();
    QStringList finished;
};

TEST_F(KAppIconLoaderTest, APictureFromTheNetReplacesTheStandInAndStays)
{
    loader->addIconUrl("rec_a", offerPicture("a", square("#112233")));
    const QIcon icon = loader->getIcon("rec_a", true);
    const std::string standIn = color(loader->getIcon("rec_other", true));
    EXPECT_NE(standIn, "none");
    EXPECT_EQ(color(icon), standIn);
    EXPECT_EQ(color(loader->getIcon("rec_offline", false)), "none");
    EXPECT_TRUE(becomes(icon, "#112233"));
    EXPECT_EQ(finished, QStringList("rec_a"));
    // An equal cache key means that the icon handed out earlier was filled in and not exchanged
    // for another one.
    EXPECT_EQ(loader->getIcon("rec_a", false).cacheKey(), icon.cacheKey());
    ASSERT_EQ(loader->getIconLocalPath("rec_a").size(), 1);
    EXPECT_TRUE(loader->getIconLocalPath("rec_a").first().startsWith(loader->getIconLocalSaveDir()));

    // A new loader, as after the next start, finds the icon without a network.
    servers.setPlugged(false);
    KAppIconLoader next(nullptr);
    next.addIconUrl("rec_a", servers.url("/pictures/a"));
    // The colour is compared without waiting, so the picture must already be there when getIcon
    // returns.
    EXPECT_EQ(color(next.getIcon("rec_a", true)), "#112233");
}

TEST_F(KAppIconLoaderTest, SkipsAddressesWithoutAPicture)
{
    QByteArray png;
    QBuffer buffer(&png);
    QImage image(16, 16, QImage::Format_RGB32);
    image.fill(QColor("#102030"));
    ASSERT_TRUE(image.save(&buffer, "PNG"));
    // The first address fails by its status, the second has status 200 but no image, so the
    // content must be examined before the third is reached.
    loader->addIconUrl("app_a", QStringList{offerPicture("missing", {404, "no"}),
                                            offerPicture("page", {200, "<html>Sign in</html>"}),
                                            offerPicture("a", {200, png})});
    const QIcon icon = loader->getIcon("app_a", true);
    color(icon);
    EXPECT_TRUE(becomes(icon, "#102030"));
    EXPECT_EQ(loader->getIconLocalPath("app_a").size(), 1);
    // The address that sent a web page now sends a picture. Its earlier failure must not keep
    // another loader from using it.
    offerPicture("page", square("#112233"));
    KAppIconLoader next(nullptr);
    next.addIconUrl("app_b", servers.url("/pictures/page"));
    const QIcon later = next.getIcon("app_b", true);
    color(later);
    EXPECT_TRUE(becomes(later, "#112233"));
}

TEST_F(KAppIconLoaderTest, PlainAddressesAreAskedInASafeWay)
{
    offerPicture("a", square("#112233"));
    loader->addIconUrl("app_a", "HTTP://" + servers.url("/pictures/a").section("//", 1));
    const QIcon icon = loader->getIcon("app_a", true);
    color(icon);
    EXPECT_TRUE(becomes(icon, "#112233"));
    EXPECT_TRUE(servers.requests("/pictures/a").front().base.startsWith("https:"));
}

TEST_F(KAppIconLoaderTest, MadeUpNamesDontStay)
{
    loader->addIconUrl("app_known", servers.url("/pictures/none"));
    // Three kinds of names are compared: one whose icon is still held here, one with an address,
    // and one with neither. Only the last may be forgotten when 2000 further names arrive.
    const QIcon shown = loader->getIcon("app_shown", true);
    const qint64 known = loader->getIcon("app_known", true).cacheKey();
    const qint64 unused = loader->getIcon("app_unused", true).cacheKey();
    for (int i = 0; i < 2000; ++i)
        loader->getIcon("app_" + QString::number(i), true);
    EXPECT_EQ(loader->getIcon("app_shown", true).cacheKey(), shown.cacheKey());
    EXPECT_EQ(loader->getIcon("app_known", true).cacheKey(), known);
    EXPECT_NE(loader->getIcon("app_unused", true).cacheKey(), unused);
}

TEST_F(KAppIconLoaderTest, CopiesTakeTheSkinsColorsAndFollowIt)
{
    loader->addIconUrl("app_a", offerPicture("a", square("#112233", "skinbase")));
    const QIcon icon = loader->getIcon("app_a", true);
    const QIcon copy = loader->bindIconColor(icon, "GalleryArea_IconColor");
    // The same icon and colour name give the same copy, another colour name gives another copy,
    // and an icon that didn't come from the loader gives a null icon.
    EXPECT_EQ(loader->bindIconColor(icon, "GalleryArea_IconColor").cacheKey(), copy.cacheKey());
    EXPECT_NE(loader->bindIconColor(icon, "Other_IconColor").cacheKey(), copy.cacheKey());
    EXPECT_TRUE(loader->bindIconColor(QIcon(":/icons/docx.ico"), "GalleryArea_IconColor").isNull());
    color(icon);
    EXPECT_EQ(color(copy), color(loader->getIcon("app_other", true)));
    EXPECT_TRUE(becomes(icon, "#112233"));
    EXPECT_TRUE(becomes(copy, "#164bae"));
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    EXPECT_TRUE(becomes(copy, "#9cc0ff"));
    EXPECT_EQ(color(icon), "#112233");
}

TEST_F(KAppIconLoaderTest, ShippedIconsLookLikeThoseOfTheSkin)
{
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    const QString name = "filedialog_place_recent";
    const QImage expected = KDrawHelper::loadIcon(name).pixmap(16).toImage();
    // Without this check, two null images would compare as equal and the test would pass with no
    // icon at all.
    EXPECT_FALSE(expected.isNull());
    EXPECT_EQ(loader->getIcon(name, false).pixmap(16).toImage(), expected);
}

} // namespace
