/*
 * Checks how text typed into the name field becomes paths or a pattern, and how names get the
 * extension of a file type. Most tests are tables whose rows hold an input and the expected
 * result, and the input is printed when a row fails. Some cases need real files, because a name
 * that exists on disk is treated differently.
 */
#include "filedialog/TypedNames.h"
#include "support/Files.h"

#include <QDir>
#include <QTemporaryDir>

namespace {

// Labels and patterns take turns, and types are counted from 1: 1 is "*.docx", 2 is "*.doc;*.dot"
// and 3 is "*.txt".
constexpr char filters[] = "Documents|*.docx|Old documents|*.doc;*.dot|Texts|*.txt";

TEST(TypedNamesTest, NamesBeginInTheFolder)
{
    // Text gives paths or a pattern, and blank text gives neither. Only "~/" means the home
    // directory, so "~c" is a plain name. Quotes separate names only if they enclose all of the
    // text; in "\"Hello\" speech" they belong to the name.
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
    // With true as the last argument, a question mark is part of the name, but a star still makes
    // a pattern.
    EXPECT_EQ(TypedNames::read("What now?", "/folder", true).paths, QStringList("/folder/What now?"));
    EXPECT_EQ(TypedNames::read("*.txt", "/folder", true).pattern, "*.txt");
}

TEST(TypedNamesTest, AnExistingFileOfThatNameIsPreferred)
{
    const QTemporaryDir folder;
    for (const char* const name : {"\"quoted\"", "what?", "a", " a"}) {
        // Each name would otherwise be read differently: without its quotes, as a pattern or
        // without its space. "a" is made before " a", so trimming the space would find the wrong
        // file.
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
        // What withExtension gives. An extension of another listed type is replaced, as in
        // "Plan.doc", while an unlisted one such as ".pdf" stays.
        const char* saved;
        // What the name becomes when the user picks the type. Here ".pdf" isn't known, so ".docx"
        // is added after it. Type 9 doesn't exist and changes nothing, whereas withExtension falls
        // back to its last argument.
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
        // The function changes the name in place, so it gets a copy and the row keeps the
        // original.
        QString name = c.name;
        const bool hasChanged = applySelectedFilterExtension(name, c.filter, filters);
        EXPECT_EQ(hasChanged, name != c.name) << c.name;
        EXPECT_EQ(name.toStdString(), c.afterChoosing);
    }
    // The cloud's page has a type field of its own, so the type follows from the path.
    EXPECT_EQ(filterOfName("/cloud/Plan.TXT", filters, 1), 3);
    // The given type is kept if it fits the extension or if there is no extension to go by.
    EXPECT_EQ(filterOfName("/cloud/Plan.dot", filters, 2), 2);
    EXPECT_EQ(filterOfName("/cloud/Plan", filters, 2), 2);

    // With "*.*" among the types, ".pdf" counts as an extension and is replaced, unlike in the
    // table above.
    QString name = "Plan.pdf";
    applySelectedFilterExtension(name, 1, QString(filters) + "|All|*.*");
    EXPECT_EQ(name, "Plan.docx");
}

TEST(TypedNamesTest, NamesForAnyTypeKeepTheExtensionThatTheyHave)
{
    const QTemporaryDir folder;
    const auto saved = [](const QString& name) {
        return withExtension(name, "Texts|*.txt|All|*.*", 2, "txt");
    };
    for (const char* const whole :
         {"config.yaml", "DATA.JSON", "main.c", "notes.tar.gz", "Letter.docx", "Übersicht Q1.md", "文件.csv"})
        EXPECT_EQ(saved(whole), whole);
    // Short endings, numbers and words after a dot aren't taken for extensions, so "Plan 2.1"
    // becomes "Plan 2.1.txt".
    for (const char* const name :
         {"Plan", "Plan 2.1", "Invoice S.A", "Budget 12.2024", "Dr. No", "письмо.текст"})
        EXPECT_EQ(saved(name), name + QString(".txt"));
    EXPECT_EQ(saved("Plans etc."), "Plans etc.txt");
    // ".0" would normally get ".txt" after it, but the name of an existing file is left alone.
    const QString existing = support::writeFile(folder.filePath("Version 1.0"), "");
    EXPECT_EQ(saved(existing), existing);
}

TEST(TypedNamesTest, ProposedNamesGetTheTypeThatIsShown)
{
    // Only the last extension is replaced, so "Notes.txt.docx" becomes "Notes.txt.pdf". A name
    // whose extension fits any pattern of the type is kept, as is one without a real extension,
    // such as "Plan 2.1".
    const struct
    {
        const char* name;
        const char* filters;
        const char* proposed;
    } cases[] = {{"Letter.docx", "PDF files|*.pdf", "Letter.pdf"},
                 {"Notes.txt.docx", "PDF files|*.pdf|Texts|*.txt", "Notes.txt.pdf"},
                 {"Письмо 2.1.DOCX", "PDF files|*.pdf", "Письмо 2.1.pdf"},
                 {"Letter.PDF", "PDF files|*.pdf", "Letter.PDF"},
                 {"Photo.png", "Pictures|*.jpg;*.png", "Photo.png"},
                 {"Plan 2.1", "PDF files|*.pdf", "Plan 2.1"},
                 {"Letter.docx", "All files|*.*|PDF files|*.pdf", "Letter.docx"},
                 {"Letter.docx", "", "Letter.docx"}};
    for (const auto& c : cases)
        EXPECT_EQ(proposedName(c.name, c.filters, 1).toStdString(), c.proposed) << c.name;
}

} // namespace
