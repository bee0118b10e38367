/*
 * Checks how icons are fetched from a server, coloured for the skin, kept on disk and checked
 * again when they are old. A test either takes a QIcon from KOnlineIcon, whose picture arrives
 * later, or calls the resource loader, whose callback reports success or an error. Both use the
 * same kept files, each with a record in the configuration that holds its expiry time and tag.
 * Tests change that record to make a file old instead of waiting, and unplug or move the servers
 * to see what is reused.
 */
#include "services/icons/KOnlineIcon.h"

#include "OnlineIconTest.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcc.h"
#include "services/icons/IOnlineIconMgr.h"
#include "services/icons/IOnlineIconResLoader.h"
#include "services/icons/KOnlineIconProxy.h"
#include "support/Files.h"

#include <QBuffer>
#include <QDateTime>
#include <QDir>

#include <future>

#include <unistd.h>

namespace {

using servers::Answer;

class KOnlineIconTest : public OnlineIconTest
{
protected:
    // Returns the loader of the process-wide proxy, so files loaded here directly are also found
    // by the icons under test.
    static IOnlineIconResLoader& files()
    {
        return *KOnlineIconProxy::instance()->manager().onlineIconResLoader();
    }

    // Gives an empty map when nothing is recorded, because toMap turns an invalid value into one.
    static QVariantMap record(const QString& name) { return krt::kcc::value(placeOfRecord(name)).toMap(); }

    // Makes the file expire, so that the server must be asked again.
    static void expire(const QString& name)
    {
        // The whole map is read and written back, so the tag and the other values survive. The
        // time counts seconds since 1970, so 1 is long past.
        QVariantMap info = record(name);
        info["expireTime"] = 1;
        krt::kcc::setValue(placeOfRecord(name), info);
    }

    // Entries come sorted by name, which lets two lists be compared directly.
    static QStringList keptFiles()
    {
        return QDir(krt::dirs::halvaneHome() + "/sulohome/onlineicon").entryList(QDir::Files);
    }

    // Turns the callback into a plain return value by waiting for it. If no answer comes in time,
    // the test is marked as failed and a default result is returned.
    IOnlineIconResult load(const QString& name)
    {
        QObject receiver;
        std::optional<IOnlineIconResult> result;
        files().load(name, &receiver, [&](const QString&, const IOnlineIconResult& next) { result = next; });
        EXPECT_TRUE(waitFor([&] { return result.has_value(); }));
        return result.value_or(IOnlineIconResult());
    }

private:
    static QString placeOfRecord(const QString& name)
    {
        // The loader's own cache key is part of the place, so a record is found under the same
        // name that was given to load.
        return krt::kcc::commonPerfix() + "online_icon/icon_info_cache/" + files().cacheKey(name);
    }
};

TEST_F(KOnlineIconTest, ArrivesOnceForAllWhoWantIt)
{
    offer("square.svg", square("#112233"));
    const QIcon icon = KOnlineIcon::getIcon("square", nullptr);
    // The name with its ending must lead to the same file as the name without it. The counts below
    // prove it: two icons cause one HEAD and one GET.
    const QIcon other = KOnlineIcon::getIconWithParam("square.svg", "2018white", {}, nullptr);
    EXPECT_EQ(color(icon), "none");
    EXPECT_TRUE(becomes(icon, "#112233"));
    EXPECT_TRUE(becomes(other, "#112233"));
    EXPECT_EQ(KOnlineIcon::getIcon("square", nullptr).cacheKey(), icon.cacheKey());
    EXPECT_EQ(count("GET", "square.svg"), 1);
    EXPECT_EQ(count("HEAD", "square.svg"), 1);
    EXPECT_EQ(keptFiles(), QStringList(files().cacheKey("square") + ".svg"));
}

TEST_F(KOnlineIconTest, UsesTheSkinsColorsOrADarkVariant)
{
    // Three kinds of drawings are offered: one whose style class takes the skin's colour, one with
    // a separate dark variant, and one with neither. The fill #112233 of the first is therefore
    // not expected in any check.
    offer("colored.svg", square("#112233", "icon-primary"));
    offer("drawn.svg", square("#112233"));
    offer("drawn_darkback.svg", square("#ddeeff"));
    offer("single.svg", square("#808080"));
    const QIcon colored = KOnlineIcon::getIcon("colored", nullptr);
    // This icon is tied to the light skin by name and must keep #1d222b when the current skin
    // turns dark.
    const QIcon constant = KOnlineIcon::getIconWithParam("colored", "2018white", {}, nullptr);
    const QIcon drawn = KOnlineIcon::getIcon("drawn", nullptr);
    const QIcon single = KOnlineIcon::getIcon("single", nullptr);
    const auto isLight = [&] {
        return color(colored) == "#1d222b" && color(drawn) == "#112233" && color(single) == "#808080" &&
               color(constant) == "#1d222b";
    };
    EXPECT_TRUE(waitFor(isLight));

    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    EXPECT_TRUE(becomes(drawn, "#ddeeff"));
    EXPECT_TRUE(becomes(colored, "#eceef2"));
    EXPECT_TRUE(waitFor([&] { return count("HEAD", "single_darkback.svg") == 1; }));
    // Waits until the dark variant is known to be absent. Only then does the next check prove that
    // the light drawing was kept for lack of a better one.
    EXPECT_EQ(load("single_darkback").detail, "404");
    EXPECT_EQ(color(single), "#808080");
    EXPECT_EQ(color(constant), "#1d222b");
    // A drawing that takes the skin's colours needs no dark variant, so none may be asked for.
    EXPECT_EQ(count("HEAD", "colored_darkback.svg"), 0);

    // Changing the skin and back sends no further request.
    const size_t questions = servers.requests().size();
    ASSERT_TRUE(skin.switchSkin("2018white", false));
    EXPECT_TRUE(waitFor(isLight));
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    EXPECT_TRUE(becomes(drawn, "#ddeeff"));
    EXPECT_EQ(servers.requests().size(), questions);
}

TEST_F(KOnlineIconTest, OnADarkSkinADrawingForDarkGroundsIsEnough)
{
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    // Only the dark variant exists at this point, so the icon can't depend on the plain file being
    // found first.
    offer("night_darkback.svg", square("#ddeeff"));
    EXPECT_TRUE(becomes(KOnlineIcon::getIcon("night", nullptr), "#ddeeff"));
    // The caller can request the icon for the light skin.
    offer("night.svg", square("#112233"));
    EXPECT_TRUE(becomes(KOnlineIcon::getIconWithParam("night", "2018white", {}, nullptr), "#112233"));
}

TEST_F(KOnlineIconTest, RequestsAMissingIconOnceOnADarkSkin)
{
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    const QIcon icon = KOnlineIcon::getIcon(servers.url("/missing.svg"), nullptr);
    EXPECT_TRUE(waitFor([&] { return !servers.requests("/missing.svg").empty(); }));
    // Three complete loads of other icons give a repeated request enough time to show up before
    // the count is checked.
    for (const char* const name : {"a", "b", "c"}) {
        offer(QString(name) + ".svg", square("#112233"));
        ASSERT_TRUE(load(name).success);
    }
    EXPECT_EQ(servers.requests("/missing.svg").size(), 1U);
}

TEST_F(KOnlineIconTest, AMissingIconIsLoadedAfterAChangeOfServerOnADarkSkin)
{
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    servers.setPlugged(false);
    const QIcon icon = KOnlineIcon::getIcon("colored", nullptr);
    // The detail is 0 when no server could be reached, while an answer such as 404 gives its
    // status. Both names must have failed before the servers return, or the icon could succeed
    // without the change of address.
    EXPECT_EQ(load("colored").detail, "0");
    EXPECT_EQ(load("colored_darkback").detail, "0");
    servers.setPlugged(true);
    // The new address has only the plain drawing. On the dark skin, the icon must fall back to it
    // and colour it, first as #eceef2 and later as #1d222b.
    servers.on("GET", "/moved/icons/pro/colored.svg", "",
               [](const servers::Request&) { return square("#112233", "icon-primary"); });
    useServers("/moved");
    EXPECT_TRUE(becomes(icon, "#eceef2"));
    ASSERT_TRUE(skin.switchSkin("2018white", false));
    EXPECT_TRUE(becomes(icon, "#1d222b"));
}

TEST_F(KOnlineIconTest, ADrawingForAnotherGroundIsBetterThanNone)
{
    offer("drawn.svg", square("#112233"));
    const QIcon icon = KOnlineIcon::getIcon("drawn", nullptr);
    EXPECT_TRUE(becomes(icon, "#112233"));
    // The network goes away before the skin changes, so the dark variant can't be fetched and the
    // light drawing has to stay.
    servers.setPlugged(false);
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    EXPECT_EQ(load("drawn_darkback").detail, "0");
    EXPECT_EQ(color(icon), "#112233");

    // The service is available at another address.
    servers.setPlugged(true);
    servers.on("GET", "/moved/icons/pro/drawn_darkback.svg", "",
               [](const servers::Request&) { return square("#ddeeff"); });
    // The icon isn't requested again here. The change of address alone must make it look for the
    // dark variant once more.
    useServers("/moved");
    EXPECT_TRUE(becomes(icon, "#ddeeff"));
}

TEST_F(KOnlineIconTest, AnIconBeingLoadedSurvivesAChangeOfServer)
{
    // Holds back the answer to the GET until the address has changed. The future is shared so that
    // the handler can be copied and more than one request can wait for it.
    std::promise<void> mayAnswer;
    servers.on("GET", "/cdn/icons/pro/square.svg", "",
               [wait = mayAnswer.get_future().share()](const servers::Request&) {
                   wait.wait();
                   return square("#112233");
               });
    QObject receiver;
    std::optional<bool> isThere;
    files().load("square", &receiver,
                 [&](const QString&, const IOnlineIconResult& result) { isThere = result.success; });
    // The HEAD shows that the load is under way. Changing the address earlier would only test a
    // load from the new place.
    EXPECT_TRUE(waitFor([&] { return count("HEAD", "square.svg") == 1; }));
    useServers("/moved");
    mayAnswer.set_value();
    EXPECT_TRUE(waitFor([&] { return isThere.has_value(); }));
    EXPECT_TRUE(isThere.value_or(false));
}

TEST_F(KOnlineIconTest, AFileOfManyMegabytesIsNoIcon)
{
    QImage red(16, 16, QImage::Format_RGB32);
    red.fill(Qt::red);
    QBuffer png;
    ASSERT_TRUE(red.save(&png, "PNG"));
    // The shift by 20 turns megabytes into bytes: 1 adds 1048576 spaces and 5 adds 5242880. The
    // limit for an icon must lie between these two sizes.
    for (const int megabytes : {1, 5}) {
        const QString name = QString("red%1.png").arg(megabytes);
        // Data after the image is ignored.
        offer(name, {200, png.data() + QByteArray(megabytes << 20, ' '), "image/png"});
        QObject receiver;
        std::optional<bool> isThere;
        files().load(servers.url("/cdn/icons/pro/" + name), &receiver,
                     [&](const QString&, const IOnlineIconResult& result) { isThere = result.success; });
        EXPECT_TRUE(waitFor([&] { return isThere.has_value(); }));
        // An empty optional equals neither true nor false, so a load without any answer fails here
        // too.
        EXPECT_EQ(isThere, megabytes == 1);
    }
}

TEST_F(KOnlineIconTest, AKeptFileIsCheckedByItsTagWhenItIsOld)
{
    // The header names are written in unusual case on purpose, since HTTP doesn't distinguish it.
    offer("square.svg",
          square("#112233", "icon-primary", {{"etag", "\"1\""}, {"CACHE-CONTROL", "max-age=600"}}));
    ASSERT_TRUE(load("square").success);
    EXPECT_TRUE(files().isCacheValid("square"));
    expire("square");
    EXPECT_FALSE(files().isCacheValid("square"));

    // This answer has neither a body nor a tag. The kept file, its tag and its colour flag must
    // all stay, and only the expiry time is renewed.
    offer("square.svg", {304, {}, {}, {{"Cache-Control", "max-age=600"}}});
    ASSERT_TRUE(load("square").success);
    EXPECT_EQ(servers.requests("/cdn/icons/pro/square.svg").back().headers["if-none-match"], "\"1\"");
    // The count is still 1, so the check of the old file didn't fetch it again.
    EXPECT_EQ(count("GET", "square.svg"), 1);
    EXPECT_TRUE(files().isCacheValid("square"));
    EXPECT_EQ(record("square")["Etag"], "\"1\"");
    EXPECT_TRUE(record("square")["data-zq-color-scheme"].toBool());

    // The new file has no tag.
    expire("square");
    offer("square.svg", square("#445566"));
    ASSERT_TRUE(load("square").success);
    // The old tag must go with the old content. If it stayed, the next check would ask about a
    // file that is no longer kept.
    EXPECT_EQ(record("square")["Etag"], "");
    EXPECT_FALSE(record("square")["data-zq-color-scheme"].toBool());
}

TEST_F(KOnlineIconTest, HeadersSayHowLongAFileIsGood)
{
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    const QByteArray date = "Wed, 01 Jan 2031 00:00:00 GMT";
    const qint64 then = QDateTime::fromString("2031-01-01T00:00:00Z", Qt::ISODate).toSecsSinceEpoch();
    constexpr qint64 halfAnHour = 1800;
    // Each case pairs headers with the expected expiry time. Without a usable value the file is
    // good for 1800 seconds. Cache-Control goes before Expires, so "public" without max-age gives
    // 0 despite the date, and no-cache outweighs max-age.
    const std::vector<std::pair<servers::Headers, qint64>> cases = {
        {{{"Expires", date}}, then},
        {{{"Expires", "soon"}}, now + halfAnHour},
        {{}, now + halfAnHour},
        {{{"Cache-Control", "max-age=600, stale-while-revalidate=30"}}, now + 600},
        {{{"Cache-Control", "max-age="}}, now + halfAnHour},
        {{{"Cache-Control", "public"}, {"Expires", date}}, 0},
        {{{"Cache-Control", "no-cache, max-age=600"}}, 0},
    };
    for (size_t i = 0; i < cases.size(); ++i) {
        const QString name = QString("square%1").arg(i);
        offer(name + ".svg", square("#112233", "plain", cases[i].first));
        ASSERT_TRUE(load(name).success);
        // Two minutes are allowed for the time that passes after the clock was read; an expected 0
        // must match exactly.
        EXPECT_NEAR(record(name)["expireTime"].toLongLong(), cases[i].second, cases[i].second > 0 ? 120 : 0)
            << i;
    }
}

TEST_F(KOnlineIconTest, StaysWhenTheServerHasNothingBetter)
{
    offer("square.svg", square("#112233"));
    ASSERT_TRUE(load("square").success);
    const QStringList kept = keptFiles();

    expire("square");
    // A login page with status 200 is no icon. It must be reported as a failed download and must
    // not overwrite the kept file.
    offer("square.svg", {200, "<html><body>Sign in to the hotel's network</body></html>", "text/html"});
    EXPECT_EQ(load("square").errorType, IOnlineIconResult::NotDownloaded);
    EXPECT_EQ(keptFiles(), kept);

    servers.setPlugged(false);
    EXPECT_EQ(load("square").detail, "0");
    // The kept file is expired and the server is out of reach, yet it is still shown.
    EXPECT_TRUE(becomes(KOnlineIcon::getIcon("square", nullptr), "#112233"));
}

TEST_F(KOnlineIconTest, UsesExpiredIconsOffline)
{
    for (const QString name : {"a", "b", "a_darkback", "b_darkback"}) {
        // The dark variants are told apart by length: "a" has one character and gets #112233,
        // "a_darkback" has more and gets #ddeeff.
        offer(name + ".svg", square(name.size() > 1 ? "#ddeeff" : "#112233"));
        ASSERT_TRUE(load(name).success);
        expire(name);
    }
    servers.setPlugged(false);
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    // One string names two icons, separated by a semicolon. The check asks for the active state
    // instead of the normal one, and the pixmap becomes a QIcon again so that color can read it.
    const QIcon icon = KOnlineIcon::getIcon("a;b", nullptr);
    EXPECT_TRUE(waitFor([&] { return color(icon.pixmap(16, QIcon::Active)) == "#ddeeff"; }));
}

TEST_F(KOnlineIconTest, WholeAddressesNameAnyFileOfTheNet)
{
    QImage image(16, 16, QImage::Format_RGB32);
    image.fill(Qt::white); // looks the same in every format
    // The paths cover a query after the ending, no ending at all, and two other formats. An ending
    // taken from the whole first address would be "0" and not "png".
    for (const auto& [path, format] :
         {std::pair("/picture.png?size=16.0", "PNG"), std::pair("/bitmap", "PNG"),
          std::pair("/photo.jpg", "JPG"), std::pair("/picture.bmp", "BMP")}) {
        QBuffer file;
        ASSERT_TRUE(image.save(&file, format));
        const Answer answer = {200, file.data()};
        // The handler is registered without the query: "/picture.png?size=16.0" becomes
        // "/picture.png".
        servers.on("GET", QString(path).section('?', 0, 0), "",
                   [answer](const servers::Request&) { return answer; });
        EXPECT_TRUE(becomes(KOnlineIcon::getIcon(servers.url(path), nullptr), "#ffffff")) << path;
    }
    // With neither an ending nor a picture format that QImage wrote, the file must still be
    // recognised as an SVG.
    servers.on("GET", "/plain", "", [](const servers::Request&) { return square("#405060"); });
    EXPECT_TRUE(becomes(KOnlineIcon::getIcon(servers.url("/plain"), nullptr), "#405060"));
}

TEST_F(KOnlineIconTest, MissingIconsShareOneNetworkMonitor)
{
    // The last column of the system's list contains the sockets' inodes.
    const auto netlinkSockets = [] {
        // Line ends become spaces, so an inode in the last column also has a space on both sides
        // and 12 isn't found within 123.
        const QByteArray lines = support::contentOf("/proc/self/net/netlink").replace('\n', ' ');
        int count = 0;
        // The system flag is needed because sockets aren't regular files and would otherwise be
        // left out.
        for (const QFileInfo& file : QDir("/proc/self/fd").entryInfoList(QDir::Files | QDir::System)) {
            // readlink writes no terminating zero. The array starts as zeros and its last byte is
            // kept out of the call, so the text always ends.
            char target[64] = {};
            const ssize_t length = ::readlink(QFile::encodeName(file.filePath()), target, sizeof(target) - 1);
            // Cuts the number out of the link's target: "socket:[4711]" becomes "4711]" and then
            // "4711".
            const QByteArray inode = QByteArray(target, int(qMax<ssize_t>(length, 0))).mid(8).chopped(1);
            count += QByteArray(target).startsWith("socket:[") && lines.contains(' ' + inode + ' ');
        }
        return count;
    };
    EXPECT_EQ(load("missing").detail, "404");
    const int before = netlinkSockets();
    // The first failed load must already have opened such a socket; otherwise equal counts at the
    // end would prove nothing.
    EXPECT_GT(before, 0);
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(load(QString("missing%1").arg(i)).detail, "404");
    EXPECT_EQ(netlinkSockets(), before);
}

} // namespace
