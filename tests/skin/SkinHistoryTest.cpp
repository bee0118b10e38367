/*
 * Checks the history of used skins and the list of plug-in skins that is kept along with it. A
 * skin that falls out of the history also loses its entry in the list, and with it the access to
 * the skin. The list is accepted only while its checksum fits, so changes have to go through the
 * utility that renews it.
 */
#include "skin/SkinManagerTest.h"

#include "platform/krt/kcc.h"
#include "support/Files.h"
#include "ui/skin/KSkinDownloadMgr.h"
#include "ui/skin/VuviziSkinUtil.h"

#include <gmock/gmock.h>

#include <QSettings>

namespace {

class SkinHistoryTest : public SkinManagerTest
{
protected:
    SkinHistoryTest() { describeSuiteTo(skin); }

    void list(const QString& name)
    {
        KCompendSkinInfo info;
        info.name = name;
        // Given to each entry so that a test can see whether it survives when the list is written
        // again for another skin.
        info.limit = QStringList{"member", "guest"};
        skin.writePluginSkinInfoData(&info);
    }

    // Returns the names of the skins that the next start reads.
    static QStringList listedSkins(bool& ok)
    {
        QStringList names;
        // Uses a new manager, which can know the list only from the file. "ok" tells whether the
        // list was accepted, which an empty result alone does not.
        for (const KCompendSkinInfo& info : KSkinDownloadMgr().getPluginSkinCompendInfoList(ok))
            names << info.name;
        return names;
    }

    KSkin skin;
};

} // namespace

TEST_F(SkinHistoryTest, KeepsTheTenMostRecentSkins)
{
    list("2030 of others");
    for (int i = 0; i < 10; ++i) {
        list(QString("203%1").arg(i));
        skin.addCurrentUserSkinHistory(QString("203%1").arg(i));
    }
    // Already the oldest of ten entries. It moves to the front without being added twice, so the
    // size stays 10.
    skin.addCurrentUserSkinHistory("2030");
    EXPECT_EQ(skin.getCurrentUserSkinHistory().first(), "2030");
    EXPECT_EQ(skin.getCurrentUserSkinHistory().size(), 10);

    // The eleventh name pushes out "2031", which became the oldest when "2030" moved to the front.
    skin.addCurrentUserSkinHistory("2040");
    EXPECT_EQ(skin.getCurrentUserSkinHistory(),
              QStringList({"2040", "2030", "2039", "2038", "2037", "2036", "2035", "2034", "2033", "2032"}));
    bool ok = false;
    const QStringList listed = listedSkins(ok);
    EXPECT_TRUE(ok);
    EXPECT_FALSE(listed.contains("2031"));
    EXPECT_TRUE(listed.contains("2030 of others"));
    // Eleven skins were listed, the ten and the one of others. "2031" is gone and "2040" was never
    // listed, which leaves 10.
    EXPECT_EQ(listed.size(), 10);
    KCompendSkinInfo info;
    ASSERT_TRUE(skin.getSkinDownloadMgr()->getPluginSkinCompendInfo("2035", info, ok));
    EXPECT_EQ(info.limit, QStringList({"member", "guest"}));
    EXPECT_TRUE(skin.isSkinAccess("2035"));
    EXPECT_FALSE(skin.isSkinAccess("2031"));
}

TEST_F(SkinHistoryTest, RejectsAModifiedSkinList)
{
    list("2030");
    support::writeFile(skin.getSkinConfigPath() + "/pluginskinconfig.ini", "[2031]\nmd5=1\n");
    // A regular change must not make the altered file valid by giving it a new checksum.
    list("2032");
    bool ok = true;
    EXPECT_TRUE(listedSkins(ok).isEmpty());
    EXPECT_FALSE(ok);
    // The file can be repaired while programs run.
    VuviziSkinUtil::getInstance().writeSkinConfigMd5(
        VuviziSkinUtil::getInstance().getFileMd5(skin.getSkinConfigPath(), true, false));
    // The entry for "2032" was written although the list was not accepted, so it appears once the
    // checksum fits.
    EXPECT_EQ(listedSkins(ok), QStringList({"2031", "2032"}));
}

TEST_F(SkinHistoryTest, AListWhoseChangeBrokeOffIsStillGood)
{
    list("2030");
    // The exception comes after the file is written. It has to reach the caller, and the checksum
    // must still be renewed for what was written.
    EXPECT_THROW(VuviziSkinUtil::getInstance().changeSkinConfig([](const QString& folder) {
        support::writeFile(folder + "/pluginskinconfig.ini", "[2031]\nmd5=1\n");
        throw 0;
    }),
                 int);
    bool ok = false;
    EXPECT_EQ(listedSkins(ok), QStringList("2031"));
    list("2032");
    EXPECT_EQ(listedSkins(ok), QStringList({"2031", "2032"}));
}

TEST_F(SkinHistoryTest, EachUserAndHostHasAHistoryOfItsOwn)
{
    skin.addSkinHistory("ann", "pdf", "2030");
    // A name with a path in it is ignored, as the history below shows.
    skin.addSkinHistory("ann", "pdf", "../2030");
    skin.addSkinHistory("ann", "pdf", "2031");
    EXPECT_EQ(skin.getSkinHistory("ann", "pdf"), QStringList({"2031", "2030"}));
    EXPECT_TRUE(skin.getSkinHistory("ann", "vekoffice").isEmpty());
    skin.removeSkinHistory("ann", "pdf", "2031");
    EXPECT_EQ(krt::kcc::value("vekoffice/common/kskin/ann/pdf/history").toStringList(), QStringList("2030"));

    skin.setUserUsingSkin("ann", "2019greeny", QString("pdf"));
    skin.clearSkinHistory("ann", "pdf");
    // Clearing leaves the skin that this user has in use for this host.
    EXPECT_EQ(skin.getSkinHistory("ann", "pdf"), QStringList("2019greeny"));
}

TEST_F(SkinHistoryTest, AnEmptyNameThatFallsOutEmptiesNoList)
{
    list("2030");
    // Becomes the oldest of eleven entries and falls out in the loop. QSettings takes the removal
    // of an empty key as the removal of a whole group, so this name must not be passed on like
    // others.
    skin.addCurrentUserSkinHistory("");
    for (int i = 0; i < 10; ++i)
        skin.addCurrentUserSkinHistory(QString("203%1").arg(i));
    bool ok = false;
    EXPECT_EQ(listedSkins(ok), QStringList("2030"));
}
