#include "ui/theme/KResourceLoader.h"
#include "support/Files.h"

#include "platform/krt/i18n.h"
#include "support/GuiTest.h"
#include "ui/theme/KResourceMgr.h"

#include <QProcess>
#include <QTemporaryDir>

namespace {

class KResourceLoaderTest : public support::GuiTest
{
protected:
    // Compiles a resource file that contains one file with this name and text.
    QString makePack(const QString& folder, const QString& pack, const QString& file, const QByteArray& text)
    {
        const QString path = root.path() + folder;
        support::writeFile(path + '/' + file, text);
        support::writeFile(path + "/pack.qrc",
                           "<RCC><qresource><file>" + file.toUtf8() + "</file></qresource></RCC>");
        EXPECT_EQ(QProcess::execute(RCC, {"--binary", path + "/pack.qrc", "-o", path + '/' + pack}), 0);
        return path + '/' + pack;
    }

    QTemporaryDir root;
};

TEST_F(KResourceLoaderTest, MountsThePackAndItsLanguages)
{
    const QString language = krt::i18n::languages(1, true).value(0);
    ASSERT_FALSE(language.isEmpty());
    makePack("", "skin.rcc", "mountTest.txt", "plain");
    makePack('/' + language, "skin.rcc", "mountTest.txt", "localised");

    KResourceLoader loader;
    EXPECT_TRUE(loader.addResource("skin.rcc", root.path()));
    EXPECT_TRUE(loader.isHasResource("skin.rcc", root.path()));
    EXPECT_EQ(support::contentOf(":/mountTest.txt"), "plain");
    EXPECT_EQ(support::contentOf(":/mui/" + language + "/mountTest.txt"), "localised");

    loader.removeResource("skin.rcc", root.path());
    EXPECT_FALSE(loader.isHasResource("skin.rcc", root.path()));
    EXPECT_EQ(support::contentOf(":/mountTest.txt"), "(no file)");
}

TEST_F(KResourceLoaderTest, ExchangesAllPacksAtOnce)
{
    makePack("/old", "old.rcc", "oldSkin.txt", "old");
    makePack("/new", "new.rcc", "newSkin.txt", "new");
    KResourceLoader loader;
    loader.addResource("old.rcc", root.filePath("old"));

    loader.setResourceBuilding(true);
    EXPECT_TRUE(loader.addResource("new.rcc", root.filePath("new")));
    EXPECT_TRUE(loader.addResource("new.rcc", root.filePath("new")));
    EXPECT_EQ(support::contentOf(":/oldSkin.txt"), "old");
    EXPECT_EQ(support::contentOf(":/newSkin.txt"), "(no file)");
    loader.refreshResource();
    loader.setResourceBuilding(false);
    EXPECT_EQ(support::contentOf(":/oldSkin.txt"), "(no file)");
    EXPECT_EQ(support::contentOf(":/newSkin.txt"), "new");

    // The resource file was registered only once, so removing it once is enough.
    loader.term();
    EXPECT_EQ(support::contentOf(":/newSkin.txt"), "(no file)");
}

TEST_F(KResourceLoaderTest, RemovingAPackTwiceLeavesOthersAlone)
{
    makePack("", "shared.rcc", "sharedPack.txt", "shared");
    KResourceLoader first;
    KResourceLoader second;
    first.addResource("shared.rcc", root.path());
    second.addResource("shared.rcc", root.path());
    first.removeResource("shared.rcc", root.path());
    first.removeResource("shared.rcc", root.path());
    first.term();
    EXPECT_EQ(support::contentOf(":/sharedPack.txt"), "shared");
    second.term();
}

TEST_F(KResourceLoaderTest, WithTheDuplicationCheckAFileIsRegisteredOnce)
{
    makePack("", "once.rcc", "oncePack.txt", "once");
    KResourceLoader first;
    KResourceLoader second;
    first.setResourceDuplicationCheck(true);
    second.setResourceDuplicationCheck(true);
    EXPECT_TRUE(first.addResource("once.rcc", root.path()));
    EXPECT_FALSE(second.addResource("once.rcc", root.path()));
    first.term();
    EXPECT_TRUE(second.addResource("once.rcc", root.path()));
    second.term();
}

TEST_F(KResourceLoaderTest, RefusesWhatIsNoPack)
{
    support::writeFile(root.filePath("broken.rcc"), "no pack at all");
    KResourceLoader loader;
    EXPECT_FALSE(loader.addResource("", ""));
    EXPECT_FALSE(loader.addResource("", root.path()));
    EXPECT_FALSE(loader.addResource("missing.rcc", root.path()));
    EXPECT_FALSE(loader.addResource("broken.rcc", root.path()));
}

TEST_F(KResourceLoaderTest, TheHostsPacksGoWithTheirManager)
{
    const QString pack = makePack("", "host.rcc", "hostPack.txt", "host");
    {
        KResourceMgr manager;
        manager.registerResource({pack});
        manager.registerResource({});
        EXPECT_EQ(support::contentOf(":/hostPack.txt"), "host");
    }
    EXPECT_EQ(support::contentOf(":/hostPack.txt"), "(no file)");

    KResourceMgr other;
    other.registerResource({pack});
    {
        KResourceMgr manager;
        manager.registerResource({pack});
        manager.unRegisterResource();
    }
    EXPECT_EQ(support::contentOf(":/hostPack.txt"), "host") << "each manager withdraws its own only";
}

} // namespace
