#include "filedialog/TypedNames.h"
#include "support/Files.h"

#include <QDir>
#include <QTemporaryDir>

namespace {

constexpr char filters[] = "Documents|*.docx|Old documents|*.doc;*.dot|Texts|*.txt";

TEST(TypedNamesTest, NamesBeginInTheFolder)
{
    const struct
    {
        const char* text;
        QString paths;
        const char* pattern;
    } cases[] = {{"a.txt", "/folder/a.txt", ""},
                 {" a b ", "/folder/a b", ""},
                 {"../a", "/a", ""},
                 {"/b", "/b", ""},
                 {"~/c", QDir::homePath() + "/c", ""},
                 {"~c", "/folder/~c", ""},
                 {"\"a b\" \"c\"", "/folder/a b|/folder/c", ""},
                 {"\"Hello\" speech", "/folder/\"Hello\" speech", ""},
                 {"*.txt", "", "*.txt"},
                 {"file:///b/c%20d.txt", "/b/c d.txt", ""},
                 {"  ", "", ""}};
    for (const auto& c : cases) {
        const TypedNames names = TypedNames::read(c.text, "/folder");
        EXPECT_EQ(names.paths.join('|').toStdString(), c.paths.toStdString()) << c.text;
        EXPECT_EQ(names.pattern, c.pattern) << c.text;
    }
    EXPECT_EQ(TypedNames::read("What now?", "/folder", true).paths, QStringList("/folder/What now?"));
    EXPECT_EQ(TypedNames::read("*.txt", "/folder", true).pattern, "*.txt");
}

TEST(TypedNamesTest, AnExistingFileOfThatNameIsPreferred)
{
    const QTemporaryDir folder;
    for (const char* const name : {"\"quoted\"", "what?", "a", " a"}) {
        const QString file = support::writeFile(folder.filePath(name), "");
        EXPECT_EQ(TypedNames::read(name, folder.path()).paths, QStringList(file));
    }
}

TEST(TypedNamesTest, SavedNamesHaveTheChosenType)
{
    const struct
    {
        const char* name;
        int filter;
        const char* saved;
        const char* afterChoosing;
    } cases[] = {{"Plan", 1, "Plan.docx", "Plan.docx"},
                 {"Plan 2.0", 1, "Plan 2.0.docx", "Plan 2.0.docx"},
                 {"Plan.DOCX", 1, "Plan.DOCX", "Plan.DOCX"},
                 {"Plan.doc", 1, "Plan.docx", "Plan.docx"},
                 {"Plan.dot", 2, "Plan.dot", "Plan.dot"},
                 {"Plan", 3, "Plan.txt", "Plan.txt"},
                 {"Plan.pdf", 1, "Plan.pdf", "Plan.pdf.docx"},
                 {"Plan.", 3, "Plan.txt", "Plan.txt"},
                 {"Plan.c++(", 1, "Plan.c++(.docx", "Plan.c++(.docx"},
                 {"Plan", 9, "Plan.docx", "Plan"},
                 {"Plans etc.", 1, "Plans etc.docx", "Plans etc.docx"}};
    for (const auto& c : cases) {
        EXPECT_EQ(withExtension(c.name, filters, c.filter, "docx").toStdString(), c.saved) << c.name;
        QString name = c.name;
        const bool hasChanged = applySelectedFilterExtension(name, c.filter, filters);
        EXPECT_EQ(hasChanged, name != c.name) << c.name;
        EXPECT_EQ(name.toStdString(), c.afterChoosing);
    }
    // The cloud's page has a type field of its own, so the type follows from the path.
    EXPECT_EQ(filterOfName("/cloud/Plan.TXT", filters, 1), 3);
    EXPECT_EQ(filterOfName("/cloud/Plan.dot", filters, 2), 2);
    EXPECT_EQ(filterOfName("/cloud/Plan", filters, 2), 2);

    QString name = "Plan.pdf";
    applySelectedFilterExtension(name, 1, QString(filters) + "|All|*.*");
    EXPECT_EQ(name, "Plan.docx");
}

} // namespace
