#include "ui/theme/KResourceLoader.h"

#include "platform/krt/i18n.h"
#include "support/GuiTest.h"
#include "ui/theme/KResourceMgr.h"

#include <QProcess>
#include <QTemporaryDir>

namespace {

class KResourceLoaderTest : public support::GuiTest
{
protected:
    // Compiles a pack whose one file has the given name and text.
    QString makePack(const QString& folder, const QString& pack, const QString& file, const QByteArray& text)
    {
        const QString path = root.path() + folder;
        QDir().mkpath(path);
        write(path + '/' + file, text);
        write(path + "/pack.qrc", "<RCC><qresource><file>" + file.toUtf8() + "</file></qresource></RCC>");
        EXPECT_EQ(QProcess::execute(RCC, {"--binary", path + "/pack.qrc", "-o", path + '/' + pack}), 0);
        return path + '/' + pack;
    }

    static void write(const QString& path, const QByteArray& text)
    {
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(text);
    }

    static QByteArray resource(const QString& path)
    {
        QFile file(path);
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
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
    EXPECT_EQ(resource(":/mountTest.txt"), "plain");
    EXPECT_EQ(resource(":/mui/" + language + "/mountTest.txt"), "localised");

    loader.removeResource("skin.rcc", root.path());
    EXPECT_FALSE(loader.isHasResource("skin.rcc", root.path()));
    EXPECT_EQ(resource(":/mountTest.txt"), "");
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
    EXPECT_EQ(resource(":/oldSkin.txt"), "old");
    EXPECT_EQ(resource(":/newSkin.txt"), "");
    loader.refreshResource();
    loader.setResourceBuilding(false);
    EXPECT_EQ(resource(":/oldSkin.txt"), "");
    EXPECT_EQ(resource(":/newSkin.txt"), "new");

    // The pack was collected once, so one withdrawal is enough.
    loader.term();
    EXPECT_EQ(resource(":/newSkin.txt"), "");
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
    EXPECT_EQ(resource(":/sharedPack.txt"), "shared");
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
    write(root.filePath("broken.rcc"), "no pack at all");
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
        EXPECT_EQ(resource(":/hostPack.txt"), "host");
    }
    EXPECT_EQ(resource(":/hostPack.txt"), "");

    KResourceMgr other;
    other.registerResource({pack});
    {
        KResourceMgr manager;
        manager.registerResource({pack});
        manager.unRegisterResource();
    }
    EXPECT_EQ(resource(":/hostPack.txt"), "host") << "each manager withdraws its own only";
}

} // namespace
