/*
 * Checks how settings are read from text and files, when changes reach the disk, and how a signed
 * file is guarded. Two flags after the path choose the mode: the first asks for a signed file, the
 * second makes the object ignore writes. A change stays in memory until a call with true as its
 * last argument stores it together with earlier ones. Several objects on one path play the part of
 * several programs.
 */
#include "plugins/instance/KxPluginSettings.h"

#include "plugins/instance/KSignature.h"
#include "support/Files.h"
#include "support/FullDisk.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QSettings>
#include <QSize>
#include <QTemporaryDir>

using corvaneSettings::KxPluginSettings;

namespace {

} // namespace

TEST(KxPluginSettings, ReadsTextByItsOwnRules)
{
    // Blanks are dropped even inside values, and a value ends at a semicolon or comma: "hello
    // world ; note" becomes "helloworld" and "1,2,3" becomes "1". The unclosed "[broken" leaves
    // group s open, while "x[y]=z" and "k=a[b]" open the groups y and b. Keys after "[]" are lost
    // until the next group.
    const KxPluginSettings settings("a = 1\r\n\n[s]\nk = hello world ; note\nlist=1,2,3\nfirst=,x\n"
                                    "empty=\nnothing= ;x\n=nameless\nbrackets=a[b]=c\n[broken\nstill=here\n"
                                    "x[y]=z\nk=in y\n[]\nlost=1\nk=a[b]\nfound=1\n[runinfo]\nk=run\n"
                                    "own=1\n[ without keys ]\n[\xc3\xbc]\n\xc3\xa4=\xc3\xb6\n[last]\nk=end");
    const struct
    {
        // Keys before the first group belong to "[DEFAULT]", brackets included. The group S is
        // missing, so reading "own" falls back to runinfo and gives 1. The groups s and
        // withoutkeys exist, so the same key stays missing there.
        const char* group;
        const char* key;
        const char* value; // null if the key is missing
    } cases[] = {
        {"[DEFAULT]", "a", "1"},
        {"s", "k", "helloworld"},
        {"s", "list", "1"},
        {"s", "first", ""},
        {"s", "empty", nullptr},
        {"s", "nothing", nullptr},
        {"s", "", nullptr},
        {"s", "brackets", "a[b]=c"},
        {"s", "still", "here"},
        {"y", "k", "iny"},
        {"y", "lost", nullptr},
        {"b", "found", "1"},
        {"S", "own", "1"},
        {"s", "own", nullptr},
        {"withoutkeys", "own", nullptr},
        {"\xc3\xbc", "\xc3\xa4", "\xc3\xb6"},
        {"last", "k", "end"},
    };
    for (const auto& c : cases) {
        const QVariant value = settings.readSetting(c.group, c.key);
        // Validity is checked apart from the text, since an empty value and a missing one both
        // turn into an empty string: "first" is present but empty, "empty" is missing.
        EXPECT_EQ(value.isValid(), c.value != nullptr) << c.group << '/' << c.key;
        EXPECT_EQ(value.toString(), QString(c.value)) << c.group << '/' << c.key;
        // Only readSetting() uses the group that stands in for a missing one.
        EXPECT_EQ(settings.contains(c.group, c.key), c.value && *c.group != 'S') << c.group << '/' << c.key;
    }
}

TEST(KxPluginSettings, AFileKeepsEveryKeyAlsoOutsideGroupsAndInNestedOnes)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("settings.ini");
    {
        // The block ends the life of this object, which writes the file before it is read below.
        QSettings file(path, QSettings::IniFormat);
        file.setValue("top", 1);
        file.setValue("a/b/c", QString::fromUtf8("größe"));
    }
    KxPluginSettings settings(path, false, false);
    EXPECT_EQ(settings.readSetting("a", "b/c"), QString::fromUtf8("größe"));
    EXPECT_EQ(settings.readSetting("a", "missing", 7), 7);
    settings.writeSetting("window", "size", QSize(3, 4));
    // The size isn't stored yet, so a second object on the file can't see it. The removal that
    // follows stores both changes.
    EXPECT_FALSE(KxPluginSettings(path, false, false).contains("window", "size"));
    settings.removeSetting("a", "b/c", true);

    KxPluginSettings again(path, false, true);
    EXPECT_EQ(again.readSetting("", "top").toInt(), 1);
    EXPECT_EQ(again.readSetting("window", "size"), QSize(3, 4));
    EXPECT_FALSE(again.contains("a", "b/c"));
    // The object ignores writes, so the old size stays even in its own memory.
    again.writeSetting("window", "size", 1, true);
    EXPECT_EQ(again.readSetting("window", "size"), QSize(3, 4));
}

TEST(KxPluginSettings, ProgramsKeepEachOthersChanges)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("settings.ini");
    KxPluginSettings first(path, true, false);
    first.writeSetting("a", "old", 1);
    first.writeSetting("a", "removed", 1, true);
    KxPluginSettings second(path, true, false);
    EXPECT_TRUE(second.contains("a", "removed"));
    first.writeSetting("a", "first", 1);
    first.removeSetting("a", "removed", true);
    // The second object still remembers "removed" and doesn't know "first". Storing has to merge
    // its own change into the present file; writing its whole memory would undo both changes of
    // the first object.
    second.writeSetting("a", "second", 1, true);
    const KxPluginSettings both(path, true, true);
    for (const char* const key : {"old", "first", "second"})
        EXPECT_TRUE(both.contains("a", key)) << key;
    EXPECT_FALSE(both.contains("a", "removed"));

    support::writeFile(path, "damaged");
    // The file is unusable now, so "first" can come only from what the second object took over
    // when it stored its change.
    second.sync();
    EXPECT_TRUE(KxPluginSettings(path, true, true).contains("a", "first"));
}

TEST(KxPluginSettings, WithoutAKeyASignedFileStays)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("settings.ini");
    // The file has to be written before the disk is full. Its end has the length of a signature
    // but isn't a genuine one.
    support::writeFile(path, "[a]\nb=c\n" + QByteArray(KSignature::FileLength, '0'));
    const QByteArray before = support::contentOf(path);
    // The machine's key can't be stored, so the file can't be signed.
    const support::FullDisk disk(0);
    KxPluginSettings settings(path, true, false);
    EXPECT_FALSE(settings.contains("a", "b"));
    settings.writeSetting("a", "b", "d", true);
    EXPECT_EQ(support::contentOf(path), before);
}

TEST(KxPluginSettings, ASignedFileIsWholeAndGenuineOrGone)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("settings.ini");
    KxPluginSettings(path, true, false).writeSetting("a", "b", "c", true);
    EXPECT_TRUE(KSignature::instance()->verifyFile(path));
    {
        KxPluginSettings settings(path, true, false);
        EXPECT_EQ(settings.readSetting("a", "b"), "c");
        settings.writeSetting("a", "b", "d", true);
        const QByteArray before = support::contentOf(path);
        // Too little space for the new file: the failed write must leave the old one byte for
        // byte, not a shortened one.
        const support::FullDisk disk(100);
        settings.writeSetting("a", "b", "e", true);
        EXPECT_EQ(support::contentOf(path), before);
    }
    // The signature isn't read as settings.
    EXPECT_EQ(KxPluginSettings(path, true, false).readSetting("a", "b"), "d");

    QFile file(path);
    ASSERT_TRUE(file.open(QFile::ReadWrite));
    // ReadWrite doesn't truncate, so three bytes change in place and the signature at the end no
    // longer fits. Such a file is deleted on loading, whereas one that can't be checked for want
    // of a key stays.
    file.write("[b]");
    file.close();
    EXPECT_FALSE(KxPluginSettings(path, true, false).contains("a", "b"));
    EXPECT_FALSE(QFile::exists(path));
}
