// Tests of skins that are plug-ins, in a whole program with the test servers.

#include "plugins/PluginProgram.h"

#include "plugins/instance/Attribute.h"
#include "plugins/instance/KPlugin.h"
#include "servers/PluginPackages.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/skin/KSkin.h"
#include "ui/skin/KSkinDownloadMgr.h"
#include "ui/skin/SuiteSkin.h"

#include <QDir>

namespace {

// The plug-in skin that the test servers offer, used both as the name of the skin and as that of
// its plug-in.
const QString plum = servers::SampleSkin;

// Runs a program against the test servers and can start it again within a test, so that a test
// sees what one run leaves for the next. The lists below collect the signals of downloads after a
// call of listen.
class PluginSkinTest : public support::PluginProgram
{
protected:
    // Returns when the list of plug-ins has arrived, so getPlugin and downloadSkin can find listed
    // names. Tests about what happens before that call startProgram and corvane::startSkin
    // themselves.
    KSkin& start(const QByteArray& product = {})
    {
        KPluginManager& plugins = startProgram(product);
        KSkin& skin = *corvane::startSkin();
        EXPECT_TRUE(waitFor([&] { return plugins.isLoadFinished(); }));
        return skin;
    }

    // Downloads a version of the skin, whether or not it is listed, and returns its folder.
    QString download(const QString& version)
    {
        // The record is written by hand instead of being taken from the list, which is how a
        // version that the list does not name can be installed.
        Attribute record;
        record.name = plum;
        record.version = version;
        record.type = "resource";
        record.host = "common;tests";
        record.url = m_servers.url("/plugins/" + plum + '/' + version + ".7z");
        KPlugin plugin(record, false);
        plugin.load(KPlugin::Option_Default, KPlugin::Load_Manual);
        EXPECT_TRUE(waitFor([&] { return plugin.state() == KPlugin::Loaded; }));
        // The plug-in object ends with this call, but its files stay on the disk for the skin
        // manager to find.
        return plugin.localPath();
    }

    // Records the signals of all downloads in their order.
    void listen(KSkinDownloadMgr& downloads)
    {
        using Manager = KSkinDownloadMgr;
        // Makes one receiver for each signal, which adds a line such as "started 3". It keeps the
        // bare pointer, which is fine for the literals passed below.
        const auto note = [this](const char* what) {
            return [this, what](int id) { told << QString("%1 %2").arg(what).arg(id); };
        };
        QObject::connect(&downloads, &Manager::downloadStarted, note("started"));
        QObject::connect(&downloads, &Manager::downloadFinished, note("finished"));
        QObject::connect(&downloads, &Manager::downloadFailed, note("failed"));
        // The id is dropped, so the numbers make sense only while a single download runs.
        QObject::connect(&downloads, &Manager::progressChanged,
                         [this](int, int percent) { percents << percent; });
    }

    static QColor accent()
    {
        // Read from the theme in use, so a test can see that a skin's colours arrived and not just
        // its name. The fallback is an invalid colour.
        return KDrawHelper::getColorFromTheme("CommonThemePalette", "accent", QColor());
    }

    QStringList told;
    QList<int> percents;
};

} // namespace

TEST_F(PluginSkinTest, IsDownloadedPutOnAndStillThereAtTheNextStart)
{
    {
        KSkin& skin = start();
        const QColor before = accent();
        KSkinDownloadMgr& downloads = *skin.getSkinDownloadMgr();
        listen(downloads);
        // A name that contains a path is refused, even if its last part is the name of a skin.
        EXPECT_FALSE(corvane::chooseSkin("../" + plum));
        // An unknown name gives -1 and no signal. Since listen came first, a signal would show up
        // in the comparison of "told" below.
        EXPECT_EQ(downloads.downloadSkin("none"), -1);
        const int id = downloads.downloadSkin(plum);
        ASSERT_TRUE(waitFor([&] { return told.size() > 1; }));
        EXPECT_EQ(told, QStringList({QString("started %1").arg(id), QString("finished %1").arg(id)}));
        EXPECT_GT(percents.size(), 2);
        // Progress may repeat a number but must not go back.
        EXPECT_TRUE(std::is_sorted(percents.begin(), percents.end()));

        ASSERT_TRUE(corvane::chooseSkin(plum));
        EXPECT_EQ(skin.getSkinInfo().name, plum);
        EXPECT_NE(accent(), before);

        // The skin's next version is in another folder. It is used when the listed one is gone.
        const QString path = skin.tryFindSkin(plum).path;
        const QString newer = download("1.0.0.2");
        // An installed version that the list does not name must not displace the listed one, even
        // with a higher number.
        EXPECT_EQ(skin.tryFindSkin(plum).path, path);
        ASSERT_TRUE(QDir(path).removeRecursively());
        EXPECT_EQ(skin.tryFindSkin(plum).path, newer);

        // The download of a skin that is already installed ends with the same signals.
        told.clear();
        downloads.downloadSkin(plum);
        // The start is reported during the call and the end later through the event loop, so the
        // caller has the id before the download is over.
        EXPECT_EQ(told.size(), 1);
        EXPECT_TRUE(waitFor([&] { return told.size() == 2; }));
        // The block ends here too, because its references belong to the program that is being
        // ended.
        endProgram();
    }
    startProgram();
    // Nothing is waited for here. The skin's files are on the disk, so it must be shown at once.
    EXPECT_EQ(corvane::startSkin()->getSkinInfo().name, plum);
}

TEST_F(PluginSkinTest, ANewerVersionIsShownFromTheNextStart)
{
    start();
    // Installed before the skin is chosen, so that the choice finds this version and not the
    // listed one.
    const QString older = download("0.9.0.0");
    ASSERT_TRUE(corvane::chooseSkin(plum));
    // The second start still shows the older version, as that is the one that was installed when
    // the skin was set up.
    EXPECT_EQ(start().getSkinInfo().path, older);
    KPlugin* const listed = KPluginManager::getInstance()->getPlugin(plum);
    // The test does not ask for this load. The program fetches the listed version by itself while
    // the older one is shown.
    ASSERT_TRUE(waitFor([&] { return listed->state() == KPlugin::Loaded; }));
    const QString newer = listed->localPath();
    EXPECT_NE(newer, older);
    EXPECT_EQ(start().getSkinInfo().path, newer);
}

TEST_F(PluginSkinTest, AStartWaitsForASkinWhoseFilesAreGone)
{
    {
        KSkin& skin = start();
        skin.disableAutoSwitchSkin();
        // Stores the choice without downloading the skin, which leaves the next start with a name
        // that has no files.
        skin.setUserUsingSkin("", plum, QString("vekoffice"));
        endProgram();
    }
    // Without the wait in start, so that the base skin can be seen before the files arrive.
    startProgram();
    KSkin& skin = *corvane::startSkin();
    EXPECT_EQ(skin.getSkinInfo().name, "2018white");
    // No further call is made for the switch. The manager has to remember the stored name and put
    // the skin on when its download is done.
    EXPECT_TRUE(waitFor([&] { return skin.getSkinInfo().name == plum; }));
}

TEST_F(PluginSkinTest, WhoPicksAnotherSkinMeanwhileKeepsIt)
{
    startProgram();
    KSkin& skin = *corvane::startSkin();
    // The skin is not installed yet, so this leaves a wish open until the files arrive. The next
    // switch has to cancel that wish.
    skin.switchSkin(plum, false);
    skin.switchSkin("2018white_dark", false);
    KPlugin* plugin = nullptr;
    // The list arrives only after some turns of the event loop. The inner brackets mark the
    // assignment as meant, and its result ends the wait.
    ASSERT_TRUE(waitFor([&] { return (plugin = KPluginManager::getInstance()->getPlugin(plum)); }));
    plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    ASSERT_TRUE(waitFor([&] { return plugin->state() == KPlugin::Loaded; }));
    int turns = 0;
    // Only lets the event loop turn, since the condition becomes true at its eleventh check. A
    // switch that came late would happen in this time and fail the test.
    waitFor([&] { return ++turns > 10; });
    EXPECT_EQ(skin.getSkinInfo().name, "2018white_dark");
}

TEST_F(PluginSkinTest, ReportsAFailedDownloadOnceAndNoCancelledOne)
{
    KSkinDownloadMgr& downloads = *start().getSkinDownloadMgr();
    listen(downloads);
    downloads.cancelDownload(downloads.downloadSkin(plum));
    KPlugin* const plugin = KPluginManager::getInstance()->getPlugin(plum);
    // Cancelling ends the reports to the listener but not the load of the plug-in, which still
    // completes. Waiting for it proves that no "finished" follows.
    ASSERT_TRUE(waitFor([&] { return plugin->state() == KPlugin::Loaded; }));
    int turns = 0;
    waitFor([&] { return ++turns > 10; });
    EXPECT_EQ(told.size(), 1);

    told.clear();
    // Has to come after the first plug-in is loaded, because that one is fetched from below the
    // same path.
    m_servers.spoil("/plugins/", servers::Fault::wrong({404, "gone"}), 1000);
    const int id = downloads.downloadSkin("dictionary");
    ASSERT_TRUE(waitFor([&] { return told.size() > 1; }));
    // The counter stands at 11 after the earlier wait, so this gives ten more turns in which a
    // second "failed" would be noticed.
    waitFor([&] { return ++turns > 20; });
    EXPECT_EQ(told, QStringList({QString("started %1").arg(id), QString("failed %1").arg(id)}));
}

TEST_F(PluginSkinTest, ReadsTheListsOfTheFirstSkinCentre)
{
    KSkinDownloadMgr& downloads = *start("[Value/SkinCenter]\nversion=v1\n").getSkinDownloadMgr();
    // Starts as true so that false must come from the call. The lists are not installed yet, which
    // has to be told apart from lists that are empty.
    bool ok = true;
    EXPECT_TRUE(downloads.getPluginSkinCompendInfoList(ok).isEmpty());
    EXPECT_FALSE(ok);

    // The order of the sections differs from the order wanted. "zero" has sequence 1 and comes
    // first, "second" and "first" share 2 and stay as they stand here, and "last" has no sequence
    // and goes to the end.
    const QByteArray skins =
        "[last]\nremark=Blue, calm\n\n"
        "[second]\nsequence=2\nremark=Plain\nremark\\en_US=English\nthumb_path=there.png\n"
        "tags=new,quiet\n\n[first]\nsequence=2\nthumb_path=missing.png\n\n"
        "[zero]\nsequence=1\n";
    // The answer is built when the request comes, so the text is captured by reference and has to
    // live until then.
    m_servers.on("GET", "/lists.7z", "Lists of skins", [&skins](const servers::Request&) {
        return servers::Answer{
            200,
            servers::wholePackage({{"pluginskinconfig.ini", skins},
                                   {"pluginskintags.ini", "[new]\ndisplayName=New ones\n[quiet]\nindex=1\n"},
                                   {"there.png", "x"}},
                                  servers::PluginSigner())};
    });
    Attribute record;
    record.name = "kpluginskinconfig";
    record.version = "1.0.0.1";
    record.type = "resource";
    record.host = "common;tests";
    record.url = m_servers.url("/lists.7z");
    KPlugin lists(record, false);
    lists.load(KPlugin::Option_Default, KPlugin::Load_Manual);
    ASSERT_TRUE(waitFor([&] { return lists.state() == KPlugin::Loaded; }));

    // The same manager is asked again after the failure above, so it must not hold on to that
    // result.
    const QList<KCompendSkinInfo> read = downloads.getPluginSkinCompendInfoList(ok);
    ASSERT_TRUE(ok);
    ASSERT_EQ(read.size(), 4);
    EXPECT_EQ(read[0].name, "zero");
    EXPECT_EQ(read[1].name, "second") << "as the file has it";
    // The text for the language in use goes before the plain "remark".
    EXPECT_EQ(read[1].remark, "English");
    EXPECT_EQ(read[1].tags, QStringList({"new", "quiet"}));
    EXPECT_TRUE(read[1].thumbnailPath.endsWith("/there.png"));
    // A picture that is named but not in the package gives an empty path instead of one that leads
    // nowhere.
    EXPECT_EQ(read[2].thumbnailPath, "");
    // QSettings reads an unquoted value with a comma as a list, so the parts have to be joined
    // again for a text. For the tags that list is what is wanted.
    EXPECT_EQ(read[3].remark, "Blue, calm");
    const QList<KSkinTagInfo> tags = downloads.getPluginSkinTagInfoList();
    ASSERT_EQ(tags.size(), 2);
    // "quiet" has an index and goes before "new", which has none. Without a display name the
    // section's name is shown.
    EXPECT_EQ(tags[0].displayName, "quiet");
    EXPECT_EQ(tags[1].displayName, "New ones");

    listen(downloads);
    downloads.downloadSkin(plum);
    ASSERT_TRUE(waitFor([&] { return told.size() > 1; }));
    EXPECT_TRUE(corvane::chooseSkin(plum));
}
