#include "Host.h"
#include "Pages.h"
#include "support/GuiTest.h"
#include "support/OwnHome.h"
#include "support/RootPages.h"

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>

using PicturesTest = support::GuiTest;

// Runs the gallery without a display. It ends with an error if a page is blank or a file can't be written.
TEST_F(PicturesTest, ShowEachPageInEachSkinWithoutAWarning)
{
    support::letRootShowPages();
    const QTemporaryDir folder;
    // The programs run at the same time, because each waits until its pages have settled.
    constexpr size_t programs = 12;
    // Each program has its own home, because programs that share one wait for each other's requests.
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
