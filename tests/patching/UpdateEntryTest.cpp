#include "runtime/patching/UpdateEntry.h"

#include "runtime/patching/PatchErrorRecord.h"
#include "support/Files.h"
#include "updates/UpdateMaker.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

using namespace patching;

namespace {

const QString md5 = "0123456789abcdef0123456789ABCDEF";

QString described(const QString& line)
{
    UpdateEntry entry;
    const PatchResult result = parseUpdateLine(line, entry);
    if (result != PatchDone) {
        EXPECT_EQ(entry.op, otInvalid);
        EXPECT_EQ(entry.filename, "");
        return result == PatchInvalidLine ? "invalid" : "failed";
    }
    const QString zero(32, '0');
    return describeEntry(entry)
        .replace(md5.toLower(), "MD5")
        .replace(zero, "-")
        .remove("oldMd5: ")
        .remove("newMd5: ");
}

} // namespace

TEST(UpdateEntry, LinesAreReadAsTheyAreWritten)
{
    const struct
    {
        QString line;
        const char* entry;
    } cases[] = {
        {R"(dir|add|sub\folder\)", R"(type: dir|op: otAdd|-|-|filename: sub\folder|fakename: sub\folder)"},
        {R"(dir|delete|sub\folder)", R"(type: dir|op: otDelete|-|-|filename: sub\folde|fakename: sub\folde)"},
        {R"(file|add|a\b.dll|)" + md5, R"(type: file|op: otAdd|-|MD5|filename: a\b.dll|fakename: a\b.dll)"},
        {"file|forceadd|a|" + md5, "type: file|op: otForceAdd|-|MD5|filename: a|fakename: a"},
        {"file|change|a|a.diff|" + md5, "type: file|op: otChange|-|MD5|filename: a|fakename: a.diff"},
        {"file|chgbk|a|a.diff|" + md5, "type: file|op: otChangeForBackup|-|MD5|filename: a|fakename: a.diff"},
        {"file|change|a|a.diff|", "type: file|op: otChange|-|-|filename: a|fakename: a"},
        {"file|change|a|a.diff|x|" + md5, "type: file|op: otChange|-|MD5|filename: a|fakename: a"},
        {"file|copy|a|a.diff|" + md5, "type: file|op: otCopy|MD5|MD5|filename: a|fakename: a"},
        {"file|copybk|a|" + md5, "type: file|op: otCopyForBackup|MD5|MD5|filename: a|fakename: a"},
        {"file|delete|a?", "type: file|op: otDelete|-|-|filename: a|fakename: a"},
        {"file|add|a|" + md5.chopped(1), "type: file|op: otAdd|-|-|filename: a|fakename: a"},
        {"file|add|a|" + md5 + "0", "type: file|op: otAdd|-|-|filename: a|fakename: a"},
        {"", "failed"},
        {"dir|add", "failed"},
        {"dir|add|", "failed"},
        {"dir|add|x|y", "invalid"},
        {"dir|change|xy", "invalid"},
        {"file|move|xy", "invalid"},
        {"File|add|xy", "invalid"},
        // These names would change something outside the folder, or the folder itself.
        {"dir|delete|x", "invalid"},
        {"dir|delete|.x", "invalid"},
        {R"(dir|delete|a\..\)", "invalid"},
        {R"(dir|delete|..\other\)", "invalid"},
        {R"(file|add|a\..\..\b|)" + md5, "invalid"},
        {"file|add|a/../../b|" + md5, "invalid"},
        {R"(file|add|\etc\passwd|)" + md5, "invalid"},
        {R"(file|add|C:\a|)" + md5, "invalid"},
        {"file|add||" + md5, "invalid"},
        {R"(file|change|a|..\a|)" + md5, "invalid"},
        {"file|change|a||" + md5, "invalid"},
    };
    for (const auto& [line, entry] : cases)
        EXPECT_EQ(described(line), entry) << qPrintable(line);
}

TEST(UpdateEntry, ADescriptionThatCannotBeReadIsReportedWithItsReason)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("Update.cfg");
    const auto read = [&](const QByteArray& content) {
        support::writeFile(path, content);
        QVector<UpdateEntry> entries(3);
        PatchErrorRecord errors;
        const PatchResult result = readUpdateCfg(entries, path, errors);
        EXPECT_EQ(result == PatchDone, errors.lastId() == 0);
        return QString("%1 %2 %3")
            .arg(entries.size())
            .arg(errors.lastId())
            .arg(errors.lastDesc().remove(path));
    };
    EXPECT_EQ(read("\xff\xfe"), "0 113 :2");
    EXPECT_EQ(read(QByteArray(10, 'x')), "0 113 :10");
    EXPECT_EQ(read(QByteArray(11, 'x')), "0 115 ");

    ASSERT_TRUE(updates::writeDescription(folder.path(),
                                          {"file|add|a|", "dir|add|b?", "dir|delete|x", "dir|add|c?"}));
    const QByteArray text = support::contentOf(path);
    EXPECT_EQ(read(text), "2 117 dir|delete|x");
    // The last line needs no line break.
    const int twoLines = 2 + 2 * int(qstrlen("file|add|a|\r\ndir|add|b?"));
    EXPECT_EQ(read(text.left(twoLines)), "2 0 ");
    EXPECT_EQ(read(text.left(twoLines + 4)), "2 0 ");

    QVector<UpdateEntry> entries;
    PatchErrorRecord errors;
    EXPECT_EQ(readUpdateCfg(entries, folder.filePath("missing"), errors), PatchFailed);
    EXPECT_EQ(errors.lastDesc(), folder.filePath("missing") + ":2");
    EXPECT_EQ(errors.lastId(), 112);
}

TEST(PatchFiles, TextsOfPathsAreTakenApartAtBackslashes)
{
    const struct
    {
        QString path;
        const char* folder;
        const char* name;
    } cases[] = {
        {R"(C:\a\b.txt)", R"(C:\a\)", "b.txt"}, {"C:b.txt", "C:", "b.txt"}, {"b.txt", "", ""}, {"", "", ""}};
    for (const auto& [path, folder, name] : cases) {
        EXPECT_EQ(fileDirPart(path), folder) << qPrintable(path);
        EXPECT_EQ(fileNamePart(path), name) << qPrintable(path);
    }
    EXPECT_EQ(withTrailingBackslash(""), "");
    EXPECT_EQ(withTrailingBackslash("a"), R"(a\)");
    EXPECT_EQ(withTrailingBackslash(R"(a\)"), R"(a\)");
    EXPECT_EQ(withoutTrailingBackslash(R"(a\)"), "a");
}
