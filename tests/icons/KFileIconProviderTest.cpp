/*
 * Checks how the shared KFileIconProvider finds icons, both at once and in the background. Its
 * table is filled by initIconItems(), which the tests call before they expect a document icon.
 * getIconAsync() returns true and sets the icon if it is already known; otherwise it returns false
 * and the observer's slot gets the icon later, while the test runs the event loop. A last test
 * covers icon files with pictures of several sizes.
 */
#include "ui/icons/KFileIconProvider.h"

#include "IconTest.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>

namespace {

class Observer : public QObject
{
    Q_OBJECT

public:
    QList<QIcon> icons;

public Q_SLOTS:
    // The tests never connect this slot themselves. Passing the observer to getIconAsync() is
    // enough.
    void onIconGot(const QIcon& icon) { icons << icon; }
};

class KFileIconProviderTest : public IconTest
{
protected:
    // Returns the name of the icon for a document of the suite.
    static std::string typeIcon(const QString& fileName)
    {
        // The file need not exist, as the icon follows from the name alone.
        return provider().icon(QFileInfo(fileName), true, false).name().toStdString();
    }

    static KFileIconProvider& provider() { return *KFileIconProvider::instance(); }
};

TEST_F(KFileIconProviderTest, MissingDocumentsHaveTheSuitesIcons)
{
    // Before the table is filled even a common suffix has no icon.
    EXPECT_EQ(typeIcon("a.docx"), "");
    provider().initIconItems({});
    // Several suffixes share an icon, as "rtf" uses "doc", and case is ignored. Only the last
    // suffix counts, so "a.tar.gz" has none, and neither has a file called just "docx".
    const std::pair<const char*, const char*> cases[] = {
        {"a.DOCX", "docx"},       {"a.rtf", "doc"},      {"a.vektx", "vek"},
        {"a.xlsb", "xls"},        {"a.ppsx", "ppt"},     {"a.tarf", "tarsel_mind"},
        {"a.vsd", "tarsel_flow"}, {"a.orvotx", "orvot"}, {"a.zquen", "quen"},
        {"a.uopt", "uopt3"},      {"a.veksc", "veksc"},  {"a.xml", "xml"},
        {"a.tar.gz", ""},         {"docx", ""},          {"a.ofd", "ofd"},
        {"a.veks", "veko"},
    };
    for (const auto& [file, icon] : cases) {
        EXPECT_EQ(typeIcon(file), icon) << file;
        // An empty expected name means that the pixmap has to be null, any other that it must not
        // be.
        EXPECT_EQ(provider().icon(QFileInfo(file), true, false).pixmap(16).isNull(), !*icon) << file;
    }
    provider().setSupportSaveAsOoxmlExt(false);
    EXPECT_EQ(typeIcon("a.orvotx"), "");
}

TEST_F(KFileIconProviderTest, AnIconThemeReplacesTheFilesThatItNames)
{
    // The icon is named after the file in the entry, without folder and suffix:
    // "files/document.ico" gives "document". The empty entry for "pdf" leaves the suite's own
    // icon.
    write("theme/iconthemecfg.ini", "[icons]\ndoc=files/document.ico\npdf=\n");
    provider().initIconItems(folder.filePath("theme"));
    EXPECT_EQ(typeIcon("a.doc"), "document");
    EXPECT_EQ(typeIcon("a.pdf"), "pdf");
    provider().initIconItems({});
    // A later call without a theme does not undo the replacement.
    EXPECT_EQ(typeIcon("a.doc"), "document");
}

TEST_F(KFileIconProviderTest, OtherFilesAreLookedUpOnceInTheBackground)
{
    provider().initIconItems({});
    Observer observer;
    QIcon icon;
    EXPECT_TRUE(provider().getIconAsync(&observer, QFileInfo("a.pdf"), false, icon));
    EXPECT_EQ(icon.name(), "pdf");

    const QFileInfo file(write("a.zip", "zip"));
    EXPECT_FALSE(provider().getIconAsync(&observer, file, false, icon));
    {
        // This observer is destroyed while its lookup may still be running, so the answer must not
        // be delivered to it.
        Observer gone;
        EXPECT_FALSE(provider().getIconAsync(&gone, QFileInfo(write("b.zip", "zip")), false, icon));
    }
    EXPECT_TRUE(waitFor([&] { return !observer.icons.isEmpty(); }));
    EXPECT_FALSE(observer.icons.first().pixmap(16).isNull());
    EXPECT_TRUE(provider().getIconAsync(&observer, file, false, icon));
    // Equal keys show that the second request got the very icon that was delivered, not a newly
    // loaded one.
    EXPECT_EQ(icon.cacheKey(), observer.icons.first().cacheKey());

    const QFileInfo plain(write("Makefile", "all:"));
    // Emptied so that the wait below ends with the new answer and not with the previous one.
    observer.icons.clear();
    EXPECT_FALSE(provider().getIconAsync(&observer, plain, true, icon));
    EXPECT_TRUE(waitFor([&] { return !observer.icons.isEmpty(); }));
    EXPECT_TRUE(provider().getIconAsync(&observer, plain, true, icon));
}

TEST_F(KFileIconProviderTest, FilesOnTheNetworkAreNotLookedAt)
{
    provider().initIconItems({});
    Observer observer;
    QIcon icon;
    for (const char* path : {"//server/share/a.docx", "HTTPS://server/a.docx"})
        EXPECT_FALSE(provider().getIconAsync(&observer, QFileInfo(path), false, icon)) << path;
    EXPECT_TRUE(waitFor([&] { return !observer.icons.isEmpty(); }));
    // Asks again until the icon is known. Without an observer nobody is told, so repeating the
    // request is the only way to find out.
    EXPECT_TRUE(
        waitFor([&] { return provider().getIconAsync(nullptr, QFileInfo("//server/b.docx"), false, icon); }));
    // Without a skin, a missing file has no icon.
    EXPECT_TRUE(provider().icon(QFileInfo("//server/share/a.zip"), false, false).isNull());
    EXPECT_FALSE(KDrawHelper::loadIcon(QFileInfo("//server/share/a.zip"), false, true).isNull());
}

TEST_F(KFileIconProviderTest, AnIconFileGivesThePictureThatFits)
{
    const QIcon icon = KDrawHelper::loadIcoIcon(":/icons/docx.ico");
    EXPECT_EQ(icon.name(), "docx");
    EXPECT_EQ(icon.availableSizes().size(), 7);
    // The largest picture that is not larger than the wish is used: 31 gives 24. Below the
    // smallest and above the largest there is none, so 300 gives 0 and not 256.
    const std::pair<int, int> cases[] = {{16, 16}, {20, 16}, {31, 24}, {256, 256}, {8, 0}, {300, 0}};
    for (const auto& [wanted, given] : cases) {
        EXPECT_EQ(icon.pixmap(wanted).width(), given) << wanted;
        // A copy of the icon and the disabled mode must give the same picture, without greying.
        EXPECT_EQ(QIcon(icon).pixmap(wanted, QIcon::Disabled).toImage(), icon.pixmap(wanted).toImage());
    }
    // A screen with a higher resolution shows the larger image.
    QImage screen(32, 32, QImage::Format_ARGB32_Premultiplied);
    // At a ratio of 2 the 32 pixels are 16 units wide, so painting at 16 units should pick the
    // picture of 32 pixels.
    screen.setDevicePixelRatio(2);
    screen.fill(Qt::transparent);
    QPainter painter(&screen);
    icon.paint(&painter, 0, 0, 16, 16);
    painter.end();
    screen.setDevicePixelRatio(1);
    // Images of different formats are never equal, so the expected one is converted first.
    EXPECT_EQ(screen, icon.pixmap(32).toImage().convertToFormat(screen.format()));
    EXPECT_TRUE(KDrawHelper::loadIcoIcon("missing.ico").pixmap(16).isNull());
}

} // namespace

#include "KFileIconProviderTest.moc"
