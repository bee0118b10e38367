#include "Host.h"
#include "Pages.h"
#include "support/GuiTest.h"

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>

using PicturesTest = support::GuiTest;

// As on a machine without a screen. Blank pages and what can't be written end the program with an error.
TEST_F(PicturesTest, ShowEachPageInEachSkinWithoutAWarning)
{
    const QTemporaryDir folder;
    QProcess gallery;
    gallery.start(QCoreApplication::applicationDirPath() + "/gallery", {"--pictures", folder.path()});
    ASSERT_TRUE(gallery.waitForFinished(-1));
    EXPECT_EQ(gallery.exitCode(), 0);
    EXPECT_EQ(gallery.readAllStandardError(), "");
    for (const QString& skin : skinNames()) {
        for (const Page* const page : allPages())
            EXPECT_TRUE(QFile::exists(folder.filePath(skin + '/' + page->name + ".png"))) << qPrintable(page->name);
    }
}
