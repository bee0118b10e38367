#include "runtime/patching/EnsemblePatch.h"

#include "runtime/patching/FilePatcher.h"
#include "support/Files.h"
#include "updates/UpdateMaker.h"

#include <gmock/gmock.h>

#include <QTemporaryDir>

#include <random>

using namespace patching;

namespace {

class EnsemblePatch : public testing::Test
{
protected:
    EnsemblePatch()
    {
        std::mt19937 random(7);
        for (int i = 0; i < 100'000; ++i)
            old += char(random());
        fresh = old.mid(60'000) + old.left(50'000) + QByteArray(5'000, 'n');
        for (int i = 0; i < fresh.size(); i += 97)
            fresh[i] = char(fresh[i] + 3);
        patch = updates::makeEnsemblePatch(old, fresh);
    }

    QString write(const QString& name, const QByteArray& content) const
    {
        return support::writeFile(folder.filePath(name), content);
    }

    QTemporaryDir folder;
    QByteArray old;
    QByteArray fresh;
    QByteArray patch;
};

} // namespace

TEST_F(EnsemblePatch, IsAppliedInItsModeLikePatchesOfTheOtherFormat)
{
    const QString oldPath = write("old", old);
    const QString newPath = folder.filePath("new");
    const QString patchPath = write("patch", patch);
    int code = 0;
    std::vector<int> reports;
    const auto report = [&](const PatchProgress* progress) {
        reports.push_back(progress->status);
        return 0;
    };
    EXPECT_EQ(patchFile(oldPath, newPath, patchPath, 0, {}, code), PatchFailed);
    ASSERT_EQ(patchFile(oldPath, newPath, patchPath, 1, report, code), PatchDone);
    EXPECT_THAT(reports, testing::ElementsAre(100));
    EXPECT_TRUE(support::contentOf(newPath) == fresh);

    write("patch", updates::makePatch(old, fresh + 'x'));
    ASSERT_EQ(patchFile(oldPath, newPath, patchPath, 1, {}, code), PatchDone);
    EXPECT_TRUE(support::contentOf(newPath) == fresh + 'x');
}

TEST_F(EnsemblePatch, SaysWhatIsWrong)
{
    const QByteArray difference = "GBSDIF42";
    const int first = patch.indexOf(difference);
    const int last = patch.lastIndexOf(difference);
    const struct
    {
        int position;
        int code;
    } cases[] = {
        {0, EnsembleWrongMagic},
        {4, EnsembleWrongVersion},
        {8, EnsembleWrongChecksum},
        {first - 1, EnsembleWrongHeader}, // changes the number of transformed elements
        {first, EnsembleWrongHeader},
        {last, EnsembleDamaged},
        {last + 8, EnsembleOfOtherFile},
        {patch.size() - 1, EnsembleWrongChecksum},
    };
    for (const auto& [position, code] : cases) {
        QByteArray damaged = patch;
        damaged[position] = char(damaged[position] ^ 1);
        QByteArray made = "unchanged";
        EXPECT_EQ(ensemblePatchBytes(damaged, old, made), code) << position;
        EXPECT_EQ(made, "unchanged");
    }
    QByteArray made;
    EXPECT_EQ(ensemblePatchBytes(patch.chopped(1), old, made), EnsembleWrongHeader);
    EXPECT_EQ(ensemblePatchBytes(patch, old + 'x', made), EnsembleWrongChecksum);
    EXPECT_EQ(ensemblePatchBytes("", old, made), EnsembleWrongMagic);
}
