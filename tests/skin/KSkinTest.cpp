/*
 * Checks how a skin manager picks its skin at the start, stores a choice and follows changes made
 * elsewhere. The fixture describes the suite to a first manager but leaves setupXml to the tests,
 * so a test can put values into the settings before they are read. Where a later start matters, a
 * second manager in the same process takes its part and sees what the first one left in the
 * settings. Two managers side by side stand for two programs in the same way.
 */
#include "skin/SkinManagerTest.h"

#include "platform/krt/kcc.h"
#include "platform/krt/settings.h"
#include "support/ProductFile.h"
#include "ui/draw/KDrawHelperCache.h"
#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/theme/IKThememLoader.h"

#include <gmock/gmock.h>

namespace {

// Stores the skin as the user's last choice.
void store(const QString& user, const QString& name)
{
    // The key is made of the user and the host, so a choice stored here answers for "vekoffice"
    // and not for "pdf".
    krt::kcc::setValue("vekoffice/common/kskin/" + user + "/vekoffice/lastSkin", name);
}

class KSkinTest : public SkinManagerTest
{
protected:
    KSkinTest() { describeSuiteTo(skin); }

    // Changes the skin as a host does when the user chooses one.
    static void pick(KSkin& skin, const QString& name)
    {
        // The choice is stored before the switch because other managers look it up when they hear
        // of one. A switch without a usable stored choice leaves them on their present skin, as
        // FollowsEverySwitchOfAnotherProgram shows.
        skin.disableAutoSwitchSkin();
        skin.setUserUsingSkin(skin.getUserId(), name, QStringList{"vekoffice", "pdf"});
        skin.switchSkin(name, false);
    }

    KSkin skin;
};

} // namespace

TEST_F(KSkinTest, AStartShowsWhatTheUserPickedLast)
{
    skin.setupXml("tests");
    EXPECT_EQ(skin.getSkinInfo().name, "2018white");
    pick(skin, "2018white_dark");

    // Shares nothing with the first manager but the settings and the skin files, so the name found
    // below must have been stored.
    KSkin next;
    describeSuiteTo(next);
    next.setupXml("tests");
    EXPECT_EQ(next.getSkinInfo().name, "2018white_dark");
    // Asks for the second host that pick stores for. The empty user is the one that getUserId gave
    // when nobody was signed in.
    EXPECT_EQ(next.getLastUsingSkin("", "pdf"), "2018white_dark");
}

TEST_F(KSkinTest, OnlyNamesThatCanBeShownCountAsTheLastSkin)
{
    // The fixture makes folders for the first two names. It makes none for the next three, so a
    // stored name alone is not enough.
    const struct
    {
        const char* stored;
        const char* shown;
    } cases[] = {{"2019greeny", "2019greeny"},
                 {"2024new", "2024new"},
                 {"2021old", ""},
                 {"2013blue", ""},
                 {"2024deal_IP", ""},
                 {"", ""}};
    for (const auto& [stored, shown] : cases) {
        // A user for each case keeps an answer remembered from one case from passing for the
        // answer to the next.
        const QString user = QString("user of %1").arg(stored);
        store(user, stored);
        EXPECT_EQ(skin.getLastUsingSkin(user, "vekoffice"), shown) << stored;
    }
}

TEST_F(KSkinTest, RestoresTheChosenSkinFromTheSettings)
{
    // The choice goes to more than one place. With the first key removed below, the name must come
    // from the other settings.
    skin.setUserUsingSkin("ann", "2019greeny", QString("vekoffice"));
    krt::kcc::remove("vekoffice/common/kskin/ann/vekoffice/lastSkin");
    KSkin next;
    describeSuiteTo(next);
    EXPECT_EQ(next.getLastUsingSkin("ann", "vekoffice"), "2019greeny");
    // Tells where the latest call of getLastUsingSkin found its name, so it has to be asked before
    // the call for "bob", which finds nothing and turns it to false.
    EXPECT_TRUE(next.isLastSkinNameFromReg());
    EXPECT_EQ(next.getLastUsingSkin("bob", "vekoffice"), "");
    EXPECT_FALSE(next.isLastSkinNameFromReg());
}

TEST_F(KSkinTest, AnotherUserBringsTheirOwnSkin)
{
    store("ann", "2019greeny");
    skin.setupXml("tests");
    skin.switchUserId("ann");
    EXPECT_EQ(skin.getSkinInfo().name, "2019greeny");
    // Nothing is stored for "bob", so the base skin replaces the skin of "ann" instead of staying
    // on hers.
    skin.switchUserId("bob");
    EXPECT_EQ(skin.getSkinInfo().name, "2018white");
    EXPECT_EQ(skin.userName(), "bob");
}

// Tests that create their skins after they have written the product file.
using KSkinProductTest = SkinManagerTest;

TEST_F(KSkinProductTest, TheSkinFollowsTheAccountOfWhoStaysSignedIn)
{
    support::writeProductFile("[Support]\nCommonSkinFollowAccount=true\n");
    platform::Settings(QSettings::UserScope, "Halvane", "VEKCloud").setValue("userinfo/userId", "ann");
    store("ann", "2019greeny");
    for (const bool staysSignedIn : {false, true}) {
        // Stored as 0 or 1. With 0 the account written above is ignored, which gives an empty user
        // and the base skin. With 1 the user is "ann" and her stored skin is shown.
        krt::kcc::setValue("vekoffice/common/accountsdk/autologin", int(staysSignedIn));
        KSkin skin;
        describeSuiteTo(skin);
        skin.disableAutoSwitchSkin();
        skin.setupXml("tests");
        EXPECT_EQ(skin.getUserId(), staysSignedIn ? "ann" : "");
        EXPECT_EQ(skin.getSkinInfo().name, staysSignedIn ? "2019greeny" : "2018white");
    }
}

TEST_F(KSkinTest, TheUsersChangesToTheDefaultSkinComeBack)
{
    krt::KCommonSettings().setValue("forcedUsingDefaultFont", false);
    skin.setupXml("tests");
    // The themes of the fixture's skins are empty and the fallback below is an invalid colour, so
    // red can come back only from what saveUserCfg wrote.
    skin.getTheme()->setUserColor("Widget", "text", Qt::red);
    skin.saveUserCfg();

    KSkin next;
    describeSuiteTo(next);
    next.setupXml("tests");
    EXPECT_EQ(next.getTheme()->getColor("Widget", "text", QColor()), QColor(Qt::red));
}

TEST_F(KSkinTest, CachedBackgroundsAreDroppedBeforeASkinIsAnnounced)
{
    skin.setupXml("tests");
    KDrawHelperCache* const cache = KDrawHelperCache::instance();
    const KDrawHelperCacheKey key;
    cache->insert(key, QPixmap(1, 1));
    // Starts as true so that the test also fails if the signal is not sent at all.
    bool isOldOneKept = true;
    QObject::connect(skin.getUIControlMgr(), &KSkinUIControlMgr::relatedThemeChanged,
                     [&] { isOldOneKept = !cache->find(key).isNull(); });
    skin.switchSkin("2018white_dark", false);
    EXPECT_FALSE(isOldOneKept);
}

TEST_F(KSkinTest, FollowsEverySwitchOfAnotherProgram)
{
    skin.setupXml("tests");
    KSkin other;
    describeSuiteTo(other);
    other.setupXml("tests");
    int switches = 0;
    QObject::connect(&skin, &KSkin::inner_skinChanged, [&switches] { ++switches; });
    for (int i = 0; i < 20; ++i) {
        // Even turns choose the dark skin and odd ones the white skin. As the start is white, all
        // 20 turns are real changes and must give 20 signals.
        const QString name = i % 2 ? "2018white" : "2018white_dark";
        pick(other, name);
        ASSERT_TRUE(waitFor([&] { return skin.getSkinInfo().name == name; })) << i;
    }
    EXPECT_EQ(switches, 20);

    // If the stored choice is missing, the present skin stays.
    pick(other, "2019greeny");
    ASSERT_TRUE(waitFor([&] { return skin.getSkinInfo().name == "2019greeny"; }));
    // Spoils the choice that pick has just stored. The user has no id, and "default" stands in the
    // key for that.
    krt::kcc::setValue("vekoffice/common/kskin/default/vekoffice/lastSkin", "2013");
    other.switchSkin("2018white_dark", false);
    // Reset without a wait, so a late reaction to the switch above would be counted too. Only the
    // change to "2024new" may count, which makes 1.
    switches = 0;
    pick(other, "2024new");
    EXPECT_TRUE(waitFor([&] { return skin.getSkinInfo().name == "2024new"; }));
    EXPECT_EQ(switches, 1);
}
