/*
 * Checks that archives are unpacked completely and only below the destination, both into a folder
 * and into a map in memory. pack() builds each archive with libarchive, and the fixture's
 * extract() stores it in a temporary folder and unpacks it into "out". The outcome stays in the
 * members error, errorText and files until the next call. The folder "out" isn't emptied between
 * calls, so a test that extracts more than once has to allow for what is left there.
 */
#include "runtime/archives/K7z.h"
#include "platform/Utf8Text.h"
#include "support/Files.h"
#include "support/FullDisk.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <archive.h>
#include <archive_entry.h>
#include <sys/stat.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The type decides what the content means: the data of a file or the target of a link. The
// defaults describe an ordinary file, so most entries need only a name and content.
struct Item
{
    const char* name;
    QByteArray content;
    int permissions = 0644;
    unsigned type = AE_IFREG;
};

// 21 bytes repeated 20'000 times are 420'000 bytes, which compress to very little.
const QByteArray longContent = QByteArray("some text, repeated; ").repeated(20'000);

QByteArray pack(const std::vector<Item>& items, const char* compression = "lzma2")
{
    const platform::Utf8Text utf8Names;
    // The finished archive must fit into these 4 MiB. The contents may be far larger, as they are
    // compressed.
    QByteArray packed(4 * 1024 * 1024, '\0');
    std::size_t size = 0;
    archive* const writer = archive_write_new();
    archive_write_set_format_7zip(writer);
    archive_write_set_format_option(writer, "7zip", "compression", compression);
    archive_write_open_memory(writer, packed.data(), std::size_t(packed.size()), &size);
    archive_entry* const entry = archive_entry_new();
    for (const Item& item : items) {
        archive_entry_clear(entry);
        // One entry object serves all items, and it is cleared first so that no link target or
        // size of the last item remains.
        archive_entry_set_pathname_utf8(entry, item.name);
        archive_entry_set_filetype(entry, item.type);
        archive_entry_set_perm(entry, mode_t(item.permissions));
        if (item.type == AE_IFLNK)
            archive_entry_set_symlink(entry, item.content.constData());
        else
            archive_entry_set_size(entry, item.content.size());
        EXPECT_EQ(archive_write_header(writer, entry), ARCHIVE_OK) << archive_error_string(writer);
        // The header has to come before the data. Folders have none, and a link's target is
        // already in its header.
        if (item.type == AE_IFREG)
            archive_write_data(writer, item.content.constData(), std::size_t(item.content.size()));
    }
    archive_entry_free(entry);
    EXPECT_EQ(archive_write_close(writer), ARCHIVE_OK) << archive_error_string(writer);
    archive_write_free(writer);
    // The close above writes the end of the archive, so only now is the size final.
    packed.truncate(int(size));
    return packed;
}

class K7zTest : public testing::Test
{
protected:
    QString path(const QString& relative) const { return folder.filePath(relative); }

    void write(const QString& relative, const QByteArray& content) const
    {
        support::writeFile(path(relative), content);
    }

    // Resets the results first, so that nothing from an earlier call can pass for an outcome of
    // this one.
    bool extract(const QByteArray& archive, const QString& innerFolder = "/")
    {
        write("archive.7z", archive);
        error = {};
        errorText.clear();
        files.clear();
        return K7z::extractSync(path("archive.7z"), path("out"), innerFolder, true, &error, &errorText,
                                &files);
    }

    // Returns the names of the destination's files and folders, including hidden ones.
    QStringList found(const QString& relative = "out") const
    {
        // QDir::System is needed to list links whose target doesn't exist. The names come sorted,
        // so tests can compare them in order.
        return QDir(path(relative))
            .entryList(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot);
    }

    QTemporaryDir folder;
    K7zError error{};
    QString errorText;
    QStringList files;
};

} // namespace

TEST_F(K7zTest, ExtractsFoldersNamesAndPermissions)
{
    // The permissions checked below depend on this mask. The "C" locale has no characters beyond
    // ASCII, so the names have to survive without its help.
    umask(022);
    setlocale(LC_ALL, "C");
    const QByteArray archive = pack({
        {"bin", {}, 0755, AE_IFDIR},
        {"bin/run", longContent, 06777},
        {"bin/\xe6\x96\x87\xe5\xad\x97 \xc3\xa4.txt", "x", 0444},
        {"deep/er/empty", {}},
        {"none", {}, 0755, AE_IFDIR},
    });
    ASSERT_TRUE(extract(archive)) << qPrintable(errorText);
    EXPECT_EQ(error, K7zError{});
    // The list has files only, not folders. "deep/er" has no entry of its own in the archive and
    // is made for its file.
    EXPECT_THAT(files, testing::UnorderedElementsAre("bin/run", QString::fromUtf8("bin/文字 ä.txt"),
                                                     "deep/er/empty"));
    EXPECT_THAT(found(), ElementsAre("bin", "deep", "none"));
    EXPECT_EQ(support::contentOf(path("out/bin/run")), longContent);
    EXPECT_EQ(support::contentOf(path("out/deep/er/empty")), "");

    struct stat status;
    ASSERT_EQ(stat(QFile::encodeName(path("out/bin/run")), &status), 0);
    // 06777 loses its set-user and set-group bits, and the mask 022 takes the write permission
    // from group and others: 0755.
    EXPECT_EQ(status.st_mode & 07777, 0755u);
    ASSERT_EQ(stat(QFile::encodeName(path(QString::fromUtf8("out/bin/文字 ä.txt"))), &status), 0);
    EXPECT_EQ(status.st_mode & 07777, 0444u);

    // Extracting again replaces all files, even the read-only one.
    EXPECT_TRUE(extract(archive)) << qPrintable(errorText);
}

TEST_F(K7zTest, ASmallArchiveDoesntFillTheDisk)
{
    // 257 MiB of spaces, from an archive of at most 4 MiB. The first entry was complete before the
    // large one was refused, so it stays.
    EXPECT_FALSE(extract(pack({{"small", "1"}, {"large", QByteArray(257 << 20, ' ')}}, "deflate")));
    EXPECT_EQ(error, K7zTooLargeError);
    EXPECT_THAT(found(), ElementsAre("small"));

    // Folders take room, too, and one name can contain many.
    const QByteArray deep = QByteArray("a/").repeated(200) + "a";
    // 0xFFF8 << 12 bytes are 32 KiB less than 256 MiB. The second entry adds a single byte of
    // content, but 200 nested folders.
    EXPECT_FALSE(extract(pack({{"large", QByteArray(0xFFF8 << 12, ' ')}, {deep, "1"}}, "deflate")));
    EXPECT_EQ(error, K7zTooLargeError);
}

TEST_F(K7zTest, InnerFolderArrivesWithoutItsName)
{
    // "apple" begins with the same letters as the inner folder, and "other/app" has its name
    // further down. Neither may match, so whole path components are compared from the top.
    const QByteArray archive = pack({
        {"app", {}, 0755, AE_IFDIR},
        {"app/sub", {}, 0755, AE_IFDIR},
        {"app/sub/one", "1"},
        {"app/two", "2"},
        {"apple", "3"},
        {"other/app/four", "4"},
    });
    for (const char* const inner : {"/app", "/app/"}) {
        // Without this, files from the first round could hide that the second has written nothing.
        QDir(path("out")).removeRecursively();
        ASSERT_TRUE(extract(archive, inner)) << qPrintable(errorText);
        EXPECT_THAT(files, testing::UnorderedElementsAre("sub/one", "two"));
        EXPECT_THAT(found(), ElementsAre("sub", "two"));
    }
}

TEST_F(K7zTest, RefusesEntriesOutsideTheDestination)
{
    QDir(folder.path()).mkpath("outside");
    QDir(folder.path()).mkpath("out");
    // These links already exist in the destination, so a name can look harmless and still lead out
    // of it. Writing to "dangling" would create the file "nowhere" beside the destination.
    QFile::link(path("outside"), path("out/link"));
    QFile::link(path("nowhere"), path("out/dangling"));
    for (const char* const name : {"../outside/x", "sub/../../outside/x", "/tmp/corvane-outside", "..",
                                   "link/x", "link/new/x", "dangling"}) {
        SCOPED_TRACE(name);
        // Extraction ends at the refused entry: "later" doesn't appear in the destination below.
        EXPECT_FALSE(extract(pack({{name, "x"}, {"later", "x"}})));
        EXPECT_EQ(error, K7zOutsideError);
        EXPECT_EQ(errorText, name);
    }
    EXPECT_THAT(found("outside"), IsEmpty());
    EXPECT_THAT(found(), ElementsAre("dangling", "link"));

    // A link in the archive becomes a file with the link's text, so nothing can follow it.
    EXPECT_FALSE(extract(pack({{"made", "../outside", 0777, AE_IFLNK}, {"made/x", "x"}})));
    // The call fails because "made" is a file by now and can't be the folder of "made/x".
    EXPECT_EQ(support::contentOf(path("out/made")), "../outside");
    EXPECT_THAT(found("outside"), IsEmpty());
}

TEST_F(K7zTest, EachFailureNamesItsPlace)
{
    const QByteArray archive = pack({{"sub/file", longContent}});

    EXPECT_FALSE(K7z::extractSync(path("missing.7z"), path("out"), "/", true, &error, &errorText, nullptr));
    EXPECT_EQ(error, K7zOpenArchiveError);
    // The text names the place and, after a semicolon, the system's error number, here that of a
    // missing file.
    EXPECT_EQ(errorText, path("missing.7z") + ";2");

    EXPECT_FALSE(extract("not an archive"));
    EXPECT_EQ(error, K7zReadArchiveError);
    EXPECT_TRUE(errorText.startsWith(path("archive.7z") + ';'));

    write("file", "x");
    // The archive is missing as well, but the error is that of the folder: the destination is made
    // before the archive is opened.
    EXPECT_FALSE(
        K7z::extractSync(path("missing.7z"), path("file/out"), "/", true, &error, &errorText, nullptr));
    EXPECT_EQ(error, K7zCreateFolderError);
    EXPECT_EQ(errorText, path("file/out"));

    write("out/sub", "in the way");
    EXPECT_FALSE(extract(archive));
    EXPECT_EQ(error, K7zCreateFolderError);
    // For a folder inside the destination, the text names the entry that needed it, not the folder
    // itself.
    EXPECT_EQ(errorText, "sub/file");
    QFile::remove(path("out/sub"));

    // A folder that isn't empty stands where the file belongs, so the file can't take its place.
    QDir(folder.path()).mkpath("out/sub/file/folder");
    EXPECT_FALSE(extract(archive));
    EXPECT_EQ(error, K7zOpenFileError);
    EXPECT_TRUE(errorText.startsWith("sub/file;"));
    QDir(path("out")).removeRecursively();

    // Stored before the disk fills up, so that only the extraction meets the limit. That is why
    // the call below doesn't go through extract().
    write("archive.7z", archive);
    {
        const support::FullDisk disk(100'000);
        EXPECT_FALSE(
            K7z::extractSync(path("archive.7z"), path("out"), "/", true, &error, &errorText, nullptr));
    }
    EXPECT_EQ(error, K7zWriteFileError);
    // The place is followed by the bytes written and the bytes expected: 100000 of 420000. The
    // partial file is removed afterwards.
    EXPECT_EQ(errorText, "sub/file;100000;" + QString::number(longContent.size()));
    EXPECT_THAT(found("out/sub"), IsEmpty());
}

TEST_F(K7zTest, KeepsTheExistingFileIfAnEntryIsDamaged)
{
    // Without compression the content stands in the archive as it is. One changed letter then
    // leaves the structure intact, and only the checksum of the content can tell.
    QByteArray archive = pack({{"file", QByteArray("content that is stored as it is")}}, "store");
    const int place = archive.indexOf("stored");
    ASSERT_GT(place, 0);
    archive[place] = 'S';
    QDir(folder.path()).mkpath("out");
    write("out/file", "before");

    EXPECT_FALSE(extract(archive));
    EXPECT_EQ(error, K7zDecodeError);
    EXPECT_TRUE(errorText.startsWith("file;"));
    EXPECT_THAT(files, IsEmpty());
    // No temporary file remains beside the old one, so the new content must not replace it before
    // it has been checked.
    EXPECT_THAT(found(), ElementsAre("file"));
    EXPECT_EQ(support::contentOf(path("out/file")), "before");

    QMap<QString, QByteArray> contents;
    EXPECT_FALSE(K7z::extractSync(archive, &contents));
    EXPECT_THAT(contents, IsEmpty());
}

TEST_F(K7zTest, ArchiveCutAtAnyByteIsAnError)
{
    for (const char* const compression : {"lzma2", "lzma1", "bzip2", "deflate", "ppmd"}) {
        SCOPED_TRACE(compression);
        // The contents are short because the loop below unpacks the archive twice for each of its
        // lengths.
        const QByteArray archive = pack({{"one", longContent.left(600)}, {"two/three", "x"}}, compression);
        QMap<QString, QByteArray> contents;
        // The complete archive must work first; otherwise the failures below would prove nothing
        // about the cuts.
        ASSERT_TRUE(K7z::extractSync(archive, &contents));
        contents.clear();
        for (int size = 0; size < archive.size(); ++size) {
            ASSERT_FALSE(K7z::extractSync(archive.left(size), &contents)) << size;
            ASSERT_FALSE(extract(archive.left(size))) << size;
            ASSERT_EQ(error, K7zReadArchiveError) << size;
        }
        EXPECT_THAT(contents, IsEmpty());
        EXPECT_THAT(found(), IsEmpty());
    }
}

// The archive has a folder with content that is missing, followed by a file.
TEST_F(K7zTest, SkippedContentThatIsMissingIsAnErrorAndNoHang)
{
    const QByteArray archive = QByteArray::fromBase64(
        "N3q8ryccAAT56Z1DHwAAAAAAAACyAAAAAAAAADMF/6bgAC4AF10AOZvJ8udQuMXiXMLgY8kJc05VoopySkAAAQQGAAEJHwAHCwEA"
        "ASEAASEMLwAIDQIJKwoBV8zgGHQIF5YAAAUFDgHgDwEgET0AAAAAAAAAAAAAAHMAdQBiAAAAZQBtAHAAdAB5AAAAcwB1AGIALwBv"
        "AG4AZQAAAHoAdwBlAGkAIAD8AAAAFCoBAJEaoPRvkt0BUX6f9G+S3QFRfp/0b5LdAVF+n/Rvkt0BUX6f9G+S3QEVFgEAEIDtQRCA"
        "7UEgVVRGLTikRCCApIEAAA==");
    QMap<QString, QByteArray> contents;
    EXPECT_FALSE(K7z::extractSync(archive, &contents));
    // With this inner folder the content is to be passed over and not written, and the missing
    // bytes must still end the call with an error.
    EXPECT_FALSE(extract(archive, "/not there"));
}

TEST_F(K7zTest, MemoryFormAddsFilesUnderTheirFullNames)
{
    // One entry that the archive doesn't have and one that it replaces: the map is added to, not
    // cleared.
    QMap<QString, QByteArray> contents{{"kept", "0"}, {"sub/file", "old"}};
    ASSERT_TRUE(K7z::extractSync(
        pack({{"sub", {}, 0755, AE_IFDIR}, {"sub/file", longContent}, {"empty", {}}, {"../x", "2"}}),
        &contents));
    // Folders get no key. "../x" is accepted here, unlike in a destination folder, because it is
    // only a key and nothing is written to disk.
    EXPECT_EQ(contents, (QMap<QString, QByteArray>{
                            {"kept", "0"}, {"sub/file", longContent}, {"empty", ""}, {"../x", "2"}}));

    // An archive without entries.
    EXPECT_TRUE(K7z::extractSync(pack({}), &contents));
    // No entries is a success in both forms, and the folder form leaves nothing in the
    // destination.
    EXPECT_TRUE(extract(pack({})));
    EXPECT_THAT(found(), IsEmpty());
}
