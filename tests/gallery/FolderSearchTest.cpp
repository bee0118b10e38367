#include "FolderSearch.h"
#include "support/Files.h"
#include "support/HostTest.h"

#include <QTemporaryDir>

namespace {

class FolderSearchTest : public support::HostTest
{
protected:
    FolderSearchTest()
    {
        for (const char* const name : {"Plan.docx", "Old/Plan 1.docx", "Old/Notes.txt"}) {
            support::writeFile(folder.filePath(name), "");
        }
        QObject::connect(&search, &IKSearchEngine::searchDataChanged, &search, [this] {
            ++changes;
            search.refreshFilesCount();
        });
        QObject::connect(&search, &IKSearchEngine::sigFilesCount, &search,
                         [this](int count) { search.fetchFiles(0, count); });
        QObject::connect(&search, &IKSearchEngine::sigFileResults, &search,
                         [this](const QVector<KSearchResult>& files) { found = files; });
    }

    const QTemporaryDir folder;
    FolderSearch search{folder.path()};
    int changes = 0;
    QVector<KSearchResult> found;
};

} // namespace

TEST_F(FolderSearchTest, FindsPartsOfNamesInAllFolders)
{
    search.search("plan");
    EXPECT_TRUE(waitFor([&] { return found.size() == 2; }));
    // Only the newest search reports results, even if it finds nothing.
    changes = 0;
    search.search("plan");
    search.search("nothing");
    EXPECT_TRUE(waitFor([&] { return found.isEmpty(); }));
    EXPECT_EQ(changes, 1);
    search.search("notes");
    search.cancel();
    EXPECT_FALSE(waitFor([&] { return !found.isEmpty(); }, 300));
}

TEST_F(FolderSearchTest, FindsNamesWithAccentsAndTurkishLetters)
{
    const std::pair<const char*, const char*> cases[] = {
        {"café", "Cafe\u0301.txt"}, {"istanbul", "İSTANBUL.txt"}, {"ılık", "ILIK.txt"}};
    for (const auto& [text, name] : cases) {
        support::writeFile(folder.filePath(name), "");
        search.search(text);
        EXPECT_TRUE(waitFor([&] { return found.size() == 1 && found[0].fileName == name; })) << text;
    }
}
