/*
 * Checks the checksum of a skin's folder and the move of the skin list from an earlier folder
 * layout. The tests write small files, ask the one VuviziSkinUtil and compare texts.
 */
#include "ui/skin/VuviziSkinUtil.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "support/Files.h"

#include <gtest/gtest.h>

#include <QCryptographicHash>
#include <QDir>
#include <QTemporaryDir>

namespace {

const VuviziSkinUtil& util = VuviziSkinUtil::getInstance();

} // namespace

TEST(VuviziSkinUtil, ChecksumCountsFilesInTheOrderOfTheirNumbers)
{
    const QTemporaryDir folder;
    // Read as numbers, 2 comes before 10, so the sum covers "twoten"; sorted as plain text, a10
    // would come first. The archive is left out, and the subfolder counts only if the second
    // argument is true, after the files above it.
    support::writeFile(folder.filePath("a10.png"), "ten");
    support::writeFile(folder.filePath("a2.png"), "two");
    support::writeFile(folder.filePath("pack.zip"), "not counted");
    support::writeFile(folder.filePath("sub/b.png"), "below");
    const auto md5 = [](const char* text) {
        return QString::fromLatin1(QCryptographicHash::hash(text, QCryptographicHash::Md5).toHex());
    };
    EXPECT_EQ(util.getFileMd5(folder.path(), false, false), md5("twoten"));
    EXPECT_EQ(util.getFileMd5(folder.path(), true, false), md5("twotenbelow"));
    EXPECT_EQ(util.getFileMd5(folder.filePath("a2.png"), false, false), md5("two"));

    // The same sum in capitals is not accepted as equal.
    EXPECT_FALSE(util.isFileMd5Equal(folder.path(), md5("twoten").toUpper(), false));
    // In this mode the comparison succeeds even for a text that is no checksum.
    krt::KCommonSettings().setValue("IsDevelopmentMode", true);
    EXPECT_TRUE(util.isFileMd5Equal(folder.path(), "anything", false));
}

TEST(VuviziSkinUtil, TheListOfTheLayoutBeforeComesAlong)
{
    const QString data = krt::dirs::diviveData(false);
    // Asking for the path is what creates the new folder and copies the old list into it.
    support::writeFile(data + "/skinconfigv2/pluginskinconfig.ini", "old");
    EXPECT_EQ(util.getSkinConfigPath(), data + "/skinconfigv3");
    EXPECT_EQ(support::contentOf(util.getSkinConfigPath() + "/pluginskinconfig.ini"), "old");

    // With the folder deleted, the next call must bring the list over again, so the work can't be
    // tied to the first call in the process.
    ASSERT_TRUE(QDir(util.getSkinConfigPath()).removeRecursively());
    EXPECT_TRUE(QFileInfo::exists(util.getSkinConfigPath() + "/pluginskinconfig.ini"));
}
