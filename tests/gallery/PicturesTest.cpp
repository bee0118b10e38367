#include "Host.h"
#include "Pages.h"
#include "support/GuiTest.h"
#include "support/OwnHome.h"
#include "support/RootPages.h"

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>

using PicturesTest = support::GuiTest;

// As on a machine without a screen. Blank pages and what can't be written end the program with an error.
TEST_F(PicturesTest, ShowEachPageInEachSkinWithoutAWarning)
{
    support::letRootShowPages();
    const QTemporaryDir folder;
    // Side by side, since each waits until its pages have come to rest.
    constexpr size_t programs = 12;
    // Who shares a home waits for the others' requests.
    struct Gallery
    {
        support::OwnHome home;
        QProcess process;
    };
    std::vector<std::unique_ptr<Gallery>> galleries;
    for (size_t number = 0; number < programs; ++number) {
        QStringList arguments{"--pictures", folder.path()};
        for (size_t page = number; page < allPages().size(); page += programs)
            arguments << allPages()[page]->name;
        galleries.push_back(std::make_unique<Gallery>());
        galleries.back()->process.start(QCoreApplication::applicationDirPath() + "/gallery", arguments);
    }
    for (const auto& gallery : galleries) {
        ASSERT_TRUE(gallery->process.waitForFinished(-1));
        EXPECT_EQ(gallery->process.exitCode(), 0);
        EXPECT_EQ(gallery->process.readAllStandardError(), "");
    }
    for (const QString& skin : skinNames()) {
        for (const Page* const page : allPages())
            EXPECT_TRUE(QFile::exists(folder.filePath(skin + '/' + page->name + ".png")))
                << qPrintable(page->name);
    }
}
