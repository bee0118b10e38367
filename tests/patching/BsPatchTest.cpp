/*
 * Tests the functions that rebuild a new file from an old one and a patch, working on files, byte
 * arrays or raw buffers. The fixture makes an old and a new version, and its apply method sends
 * one patch through all three functions and demands the same code and data from each. Patches come
 * from the bsdiff program, from the project's own maker, or are packed by hand to contain wrong
 * values. A failure must leave an existing file or output value unchanged.
 */
#include "runtime/patching/BsPatch.h"

#include "support/Files.h"
#include "support/Sanitizer.h"
#include "updates/UpdateMaker.h"

#include <gmock/gmock.h>

#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

#include <cstdlib>
#include <random>

using namespace patching;
using testing::ElementsAre;

namespace {

class BsPatch : public testing::Test
{
protected:
    BsPatch()
    {
        // The fixed seed makes the data the same in every run. The new version has 285,000 bytes:
        // 100,000 and 150,000 moved ones, 5,000 new ones and another 30,000 from the old version.
        std::mt19937 random(7);
        for (int i = 0; i < 300'000; ++i)
            old += char(random());
        // The new file contains moved, changed and new parts.
        fresh = old.mid(200'000) + old.left(150'000) + QByteArray(5'000, 'n') + old.mid(160'000, 30'000);
        // Changes one byte in 97, 2939 in all, so the moved parts are similar to the old data but
        // have no long exact match.
        for (int i = 0; i < fresh.size(); i += 97)
            fresh[i] = char(fresh[i] + 3);
    }

    // Returns the file's path, so a call can stand directly where a path is expected.
    QString write(const QString& name, const QByteArray& content) const
    {
        return support::writeFile(folder.filePath(name), content);
    }
    QByteArray read(const QString& name) const { return support::contentOf(folder.filePath(name)); }

    // Applies the patch through all three functions, which must have the same result.
    int apply(const QByteArray& oldData, const QByteArray& patch, QByteArray& made)
    {
        const QString newPath = folder.filePath("new");
        // A file left by an earlier call would make the check for existence meaningless.
        QFile::remove(newPath);
        const int code = bspatchFile(write("patch", patch), write("old", oldData), newPath);
        EXPECT_EQ(QFile::exists(newPath), code == BsPatchDone);

        // The marker must survive a failed call, which shows that the output is assigned only on
        // success.
        made = "unchanged";
        int stringCode = 5;
        EXPECT_EQ(bspatchString(oldData, patch, made, &stringCode), code == BsPatchDone);
        EXPECT_EQ(stringCode, code);
        EXPECT_EQ(made, code == BsPatchDone ? read("new") : QByteArray("unchanged"));

        char* buffer = nullptr;
        qint64 length = 0;
        EXPECT_EQ(bspatchBuffer(patch.constData(), patch.size(), oldData.constData(), oldData.size(), &buffer,
                                &length),
                  code);
        if (code == BsPatchDone) {
            EXPECT_EQ(QByteArray(buffer, int(length)), made);
        } else {
            EXPECT_EQ(buffer, nullptr);
        }
        // The function allocates the result and the caller releases it with free. After a failure
        // the pointer is null, which free accepts.
        std::free(buffer);
        return code;
    }

    QTemporaryDir folder;
    QByteArray old;
    QByteArray fresh;
};

} // namespace

TEST_F(BsPatch, AppliesPatchesOfBothTools)
{
    QStringList paths{write("old", old), write("fresh", fresh), folder.filePath("made")};
    // Needs the bsdiff program on the machine; its arguments are the old file, the new file and
    // the patch to write, in this order.
    ASSERT_EQ(QProcess::execute("bsdiff", paths), 0);
    QByteArray made;
    EXPECT_EQ(apply(old, read("made"), made), BsPatchDone);
    // Comparing inside EXPECT_TRUE keeps a failure from printing hundreds of kilobytes.
    EXPECT_TRUE(made == fresh);

    const QByteArray patch = updates::makePatch(old, fresh);
    // Random bytes can't be compressed, so a patch this small is possible only if the moved parts
    // were found in the old data.
    EXPECT_LT(patch.size(), 30'000);
    EXPECT_EQ(apply(old, patch, made), BsPatchDone);
    EXPECT_TRUE(made == fresh);
    EXPECT_EQ(apply(old, updates::makePatch(old, ""), made), BsPatchDone);
    EXPECT_EQ(made, "");
}

TEST_F(BsPatch, ReportsProgressAndKeepsTheOldFileOnFailure)
{
    const QString oldPath = write("old", old);
    const QString newPath = write("new", "earlier");
    std::vector<int> reports;
    const auto report = [&](const QString& path, int percent) {
        EXPECT_EQ(path, newPath);
        reports.push_back(percent);
    };
    const QByteArray patch = updates::makePatch(old, fresh);
    // Cutting off the last third leaves a valid beginning, so the damage shows only while the data
    // is being read. The earlier content must still be there afterwards.
    EXPECT_EQ(bspatchFile(write("patch", patch.chopped(patch.size() / 3)), oldPath, newPath, report),
              BsPatchDamaged);
    EXPECT_EQ(read("new"), "earlier");

    // The failed run may have reported some progress already, which would spoil the order checked
    // next.
    reports.clear();
    EXPECT_EQ(bspatchFile(write("patch", patch), oldPath, newPath, report), BsPatchDone);
    EXPECT_TRUE(std::is_sorted(reports.begin(), reports.end()));
    EXPECT_GT(reports.size(), 5u);
    EXPECT_EQ(reports.front(), 0);
    EXPECT_EQ(reports.back(), 100);

    reports.clear();
    EXPECT_EQ(bspatchFile(write("patch", updates::makePatch(old, "")), oldPath, newPath, report),
              BsPatchDone);
    // An empty result has no steps in between, but the beginning and the end are still reported.
    EXPECT_THAT(reports, ElementsAre(0, 100));
}

// The sizes in a patch can't be believed before they are checked. Two lengths of 0x7fffffff add up
// to 4294967294, which is -2 in signed 32 bits and would pass a comparison with a size of 4.
TEST_F(BsPatch, PatchesThatWouldLeadOutsideAreRefused)
{
    using updates::packPatch;
    // Overwrites bytes without changing the patch's length. The 32-byte header has the format's
    // name first, then the control length at 8, the difference length at 16 and the new size at
    // 24, lowest byte first. A sign bit is therefore set in byte 15, 23 or 31.
    const auto changed = [](QByteArray patch, int position, const QByteArray& bytes) {
        return patch.replace(position, bytes.size(), bytes);
    };
    // The control numbers come in threes: bytes to add to old data, bytes to copy, and a step
    // within the old data. With "ab" as old data, two differences of 1 give "bc", and the copied
    // "xy" completes "bcxy".
    const QByteArray sound = packPatch({2, 2, 0}, "\1\1", "xy", 4);
    // In the third case the old position runs from 0 to 2, steps back 3 to -1, and later jumps
    // ahead to 10. Positions outside the old data count as zero, so adding 1 gives the bytes \1 in
    // "bc\1b\1".
    const struct
    {
        const char* what;
        QByteArray patch;
        int code;
        // Compared only when the patch is expected to succeed.
        QByteArray made;
    } cases[] = {
        {"sound", sound, BsPatchDone, "bcxy"},
        {"only the lower half of a length counts", changed(sound, 28, {"\1\0\0\0", 4}), BsPatchDone, "bcxy"},
        {"old data is missing before and behind the old",
         packPatch({2, 0, -3, 2, 0, 9, 1, 0, 0}, "\1\1\1\1\1", "", 5), BsPatchDone, "bc\1b\1"},
        {"short header", sound.left(31), BsPatchDamaged, {}},
        {"another format", changed(sound, 7, "1"), BsPatchDamaged, {}},
        {"negative control length", changed(sound, 15, "\x80"), BsPatchDamaged, {}},
        {"negative difference length", changed(sound, 23, "\x80"), BsPatchDamaged, {}},
        {"negative size", changed(sound, 31, "\x80"), BsPatchDamaged, {}},
        {"size of 3 GiB", changed(sound, 27, "\xc0"), BsPatchDamaged, {}},
        {"streams beyond the end", changed(sound, 18, "\1"), BsPatchDamaged, {}},
        {"no stream", changed(sound, 32, "x"), BsPatchDamaged, {}},
        {"difference too long", packPatch({5, 0, 0}, "12345", "", 4), BsPatchDamaged, {}},
        {"extra too long", packPatch({2, 3, 0}, "12", "345", 4), BsPatchDamaged, {}},
        {"negative difference", packPatch({-1, 5, 0}, "", "12345", 4), BsPatchDamaged, {}},
        {"negative extra", packPatch({4, -2, 0, 2, 0, 0}, "123456", "", 4), BsPatchDamaged, {}},
        {"sums that leave 32 bits",
         packPatch({0x7fffffff, 0x7fffffff, 0, 0x7fffffff, 0, 0}, "1234", "5678", 4),
         BsPatchDamaged,
         {}},
        {"too few numbers", packPatch({2, 1, 0}, "12", "3", 4), BsPatchDamaged, {}},
        {"too little data", packPatch({4, 0, 0}, "12", "", 4), BsPatchDamaged, {}},
        {"steps that make nothing", packPatch(QVector<qint64>(3000, 0), "", "", 4), BsPatchDamaged, {}},
    };
    for (const auto& [what, patch, code, expected] : cases) {
        SCOPED_TRACE(what);
        QByteArray made;
        EXPECT_EQ(apply("ab", patch, made), code);
        if (code == BsPatchDone) {
            EXPECT_EQ(made, expected);
        }
    }
}

TEST_F(BsPatch, SaysWhatIsMissing)
{
    const QString patch = write("patch", updates::makePatch(old, fresh));
    const QString oldPath = write("old", old);
    const QString missing = folder.filePath("missing");
    EXPECT_EQ(bspatchFile(missing, oldPath, folder.filePath("new")), BsPatchNoPatch);
    EXPECT_EQ(bspatchFile(patch, missing, folder.filePath("new")), BsPatchOldUnreadable);
    EXPECT_EQ(bspatchFile(patch, folder.path(), folder.filePath("new")), BsPatchOldUnreadable);
    // The patch is a file, so nothing can be created below it.
    EXPECT_EQ(bspatchFile(patch, oldPath, patch + "/new"), BsPatchNotWritten);

    int code = 0;
    QByteArray made;
    // Both inputs are empty here, and the code shows that the old data is checked first.
    EXPECT_FALSE(bspatchString("", "", made, &code));
    EXPECT_EQ(code, BsPatchNoOldData);
    EXPECT_FALSE(bspatchString("old", "", made, &code));
    EXPECT_EQ(code, BsPatchNoPatch);
    // The address sanitiser ends a program that requests so much memory.
    if (!support::IsSanitized) {
        // The header announces a result of 2147483647 bytes, which is within the permitted range
        // but can't be allocated here.
        EXPECT_FALSE(bspatchString("old", updates::packPatch({1, 0, 0}, "1", "", 0x7fffffff), made, &code));
        EXPECT_EQ(code, BsPatchNoMemory);
    }
    // The null output pointers are allowed only because empty input is refused before anything is
    // written through them.
    EXPECT_EQ(bspatchBuffer(nullptr, 0, "old", 3, nullptr, nullptr), BsPatchNoPatch);
    EXPECT_EQ(bspatchBuffer("patch", 5, "", 0, nullptr, nullptr), BsPatchNoOldData);
}
