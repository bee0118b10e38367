/*
 * Checks that a theme loaded from its prepared binary form behaves like one parsed from the theme
 * files, and that a prepared file is refused when it no longer fits. The first suite compares the
 * shipped skins value by value between both ways of loading. The second prepares a theme of two
 * small files in a temporary folder, then changes the sources, the arguments or the prepared bytes
 * and tries to load it again. Preparing always comes after parsing: setupXml reads the sources,
 * savePrepared writes the result, and setupPrepared reads it back.
 */
#include "ThemeTest.h"
#include "platform/krt/checksum.h"
#include "support/ShippedSkin.h"
#include "ui/theme/IKResourceLoader.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/PreparedThemeFormat.h"

#include <QRegularExpression>

#include <cstddef>
#include <cstring>

namespace {

// Collects the first captured group of each match in the theme files of 2018white. Names that
// occur several times stay in the list several times, which only repeats comparisons.
QStringList namesInThemes(const char* pattern)
{
    QStringList names;
    const QDir folder(krt::dirs::resources("skins/2018white"));
    for (const QString& file : folder.entryList({"*.kuip"})) {
        auto match = QRegularExpression(pattern).globalMatch(support::contentOf(folder.filePath(file)));
        while (match.hasNext())
            names.append(match.next().captured(1));
    }
    return names;
}

class PreparedSkinTest : public support::GuiTest, public ::testing::WithParamInterface<const char*>
{};

TEST_P(PreparedSkinTest, GivesTheSameValuesAsTheThemeFiles)
{
    // Fonts without a family have the application's, which the first skin would set.
    QApplication::setFont(QFont(QFontInfo(QApplication::font()).family()));
    support::ShippedSkin prepared(GetParam());
    // The cast to a reference throws if the loader has another type, so the test can't go on with
    // a wrong one.
    ASSERT_TRUE(dynamic_cast<const KThemeLoader&>(*prepared.getTheme()).isPrepared());

    // The same files at another path have to be parsed.
    QTemporaryDir folder;
    ASSERT_TRUE(QFile::link(krt::dirs::resources("skins"), folder.filePath("skins")));
    NuvoSkin parsed;
    // Both skins get the same value here, so that differences can only come from the way of
    // loading.
    parsed.setDiviveInfo(prepared.diviveInfo());
    NuvoSkinInfo base;
    ASSERT_TRUE(parsed.tryBuildSkin("2018white", folder.filePath("skins/2018white"), base));
    // The base has to be set before the tested skin is built on it. For 2018white, base and skin
    // are the same folder.
    parsed.setDefaultBaseSkinInfo(base);
    NuvoSkinInfo info;
    ASSERT_TRUE(parsed.tryBuildSkin(GetParam(), folder.filePath("skins/") + GetParam(), info));
    parsed.setupThemeXml(info);

    IKThememLoader& left = *prepared.getTheme();
    IKThememLoader& right = *parsed.getTheme();
    const QStringList classes = namesInThemes("class=\"([^\"]+)\"");
    const QStringList gradients = namesInThemes("Gradient name=\"([^\"]+)\"");
    const QLinearGradient none;
    // Without these lower limits, a pattern that matches nothing would let the loop pass without
    // comparing anything.
    EXPECT_GT(classes.size(), 200);
    EXPECT_GT(gradients.size(), 4);
    for (const QString& name : classes) {
        SCOPED_TRACE(name.toStdString());
        EXPECT_TRUE(left.hasThemeClass(name));
        EXPECT_EQ(left.getPropColorsMap(name), right.getPropColorsMap(name));
        EXPECT_EQ(left.getPropHintsMap(name), right.getPropHintsMap(name));
        EXPECT_EQ(left.getPropFontsMap(name), right.getPropFontsMap(name));
        EXPECT_EQ(left.getRefBaseStyleClassName(name), right.getRefBaseStyleClassName(name));
        EXPECT_EQ(left.getRefEssenceStyleClassName(name), right.getRefEssenceStyleClassName(name));
        // Asks each class for each gradient, also where it has none. Both loaders must then return
        // the same thing.
        for (const QString& gradient : gradients)
            EXPECT_EQ(left.getGradient(name, gradient, none), right.getGradient(name, gradient, none));
    }
    // This is only the beginning of real class names such as NuvoButton, and a partial match must
    // not count.
    EXPECT_FALSE(left.hasThemeClass("Nuvo"));
    EXPECT_TRUE(prepared.getResourceLoader()->hasIconSearchDir(IconTypeSvg, ":/shared/icons"));
}

INSTANTIATE_TEST_SUITE_P(, PreparedSkinTest, ::testing::Values("2018white", "2018white_dark"),
                         [](const auto& info) { return std::string(info.param + 4); });

// Tests with a theme of two files that is prepared in a folder beside them.
class PreparedThemeTest : public ThemeTest
{
protected:
    PreparedThemeTest()
    {
        writeTheme("skin/palette.kuip",
                   "<style class='Palette'><color name='text' value='#112233'/></style>");
        main = writeTheme("skin/main.kuip", "<style class='A'><hint name='size' value='4'/></style>",
                          "<import path='palette.kuip'/>");
        // The order matters: the sources are parsed, the target folder is made, and only then is
        // the result saved. The reset leaves the loader empty, so that a test starts without
        // parsed classes.
        theme.setupXml(main, {}, false, false);
        QDir(folder.path()).mkdir("themes");
        QString error;
        EXPECT_TRUE(theme.savePrepared(prepared(), error)) << error.toStdString();
        theme.resetXml(true);
    }

    QString prepared() const { return path("themes/main"); }
    // Uses a new loader for each try, so nothing from an earlier one can influence the answer.
    bool canUse() const { return KThemeLoader().setupPrepared(prepared(), {main}, {}); }

    QString main;
};

TEST_F(PreparedThemeTest, IsOnlyUsedWithUnchangedFiles)
{
    EXPECT_TRUE(canUse());
    const QString palette = path("skin/palette.kuip");
    const QByteArray text = support::contentOf(palette);

    // The new colour has the same length, so the size of the file can't give the change away.
    support::writeFile(palette, QByteArray(text).replace("#112233", "#112234"));
    EXPECT_FALSE(canUse());
    support::writeFile(palette, text);
    EXPECT_TRUE(canUse()) << "only the file's time has changed";
    QFile::remove(palette);
    EXPECT_FALSE(canUse());
    support::writeFile(palette, text);

    // The list of theme files must be the one that was prepared, without repetitions or other
    // files.
    EXPECT_FALSE(KThemeLoader().setupPrepared(prepared(), {main, main}, {}));
    EXPECT_FALSE(KThemeLoader().setupPrepared(prepared(), {palette}, {}));
    // A replaced import or a user's colour isn't contained in the prepared data, so using it would
    // lose them.
    theme.setXmlOverridedFilePath("palette.kuip", main);
    EXPECT_FALSE(theme.setupPrepared(prepared(), {main}, {}));
    theme.resetXml(true);
    theme.setUserColor("Palette", "text", Qt::red);
    EXPECT_FALSE(theme.setupPrepared(prepared(), {main}, {}));
}

TEST_F(PreparedThemeTest, IsNotUsedIfItIsDamaged)
{
    const QByteArray bytes = support::contentOf(prepared());
    // Steps of five reach all four byte positions of the 32-bit words in turn. One bit is flipped,
    // then the file is cut off at the same place; at 0 it is empty.
    for (int i = 0; i < bytes.size(); i += 5) {
        QByteArray damaged = bytes;
        damaged[i] = char(damaged[i] ^ 1);
        support::writeFile(prepared(), damaged);
        EXPECT_FALSE(canUse()) << i;
        support::writeFile(prepared(), bytes.left(i));
        EXPECT_FALSE(canUse()) << i;
    }
    // With the original bytes it loads again, so the refusals above were due to the damage.
    support::writeFile(prepared(), bytes);
    EXPECT_TRUE(canUse());
}

TEST_F(PreparedThemeTest, StaysInsideItsFileWhateverTheFileSays)
{
    main = writeTheme("skin/main.kuip",
                      "<style class='A'><font name='text' family='Any'/></style>"
                      "<style class='B' base='A'><linearGradient name='back' start='0,0' end='0,1'>"
                      "<color position='0' value='#112233'/></linearGradient></style>");
    ASSERT_TRUE(theme.setupXml(main, {}, false, false));
    QString error;
    ASSERT_TRUE(theme.savePrepared(prepared(), error)) << error.toStdString();
    const QByteArray bytes = support::contentOf(prepared());
    // The first byte after the checksum field. The checksum is calculated from here to the end of
    // the file.
    constexpr int Checked = offsetof(preparedtheme::Header, checksum) + sizeof(quint32);
    int usedCount = 0;
    for (int i = Checked; i + int(sizeof(quint32)) <= bytes.size(); i += sizeof(quint32)) {
        // Zero, one, and values close to the signed and unsigned limits. Added to an offset of 16,
        // 0xfffffff0 wraps round to 0 in 32 bits and would pass a careless range check.
        for (const quint32 value : {0u, 1u, 0x7ffffff0u, 0xfffffff0u}) {
            QByteArray hostile = bytes;
            std::memcpy(hostile.data() + i, &value, sizeof value);
            // The checksum is made to fit the changed bytes; otherwise it would stop them before
            // the checks behind it are reached.
            const quint32 checksum =
                krt::checksum::checksum32_safe(hostile.constData() + Checked, hostile.size() - Checked);
            std::memcpy(hostile.data() + Checked - sizeof checksum, &checksum, sizeof checksum);
            support::writeFile(prepared(), hostile);
            KThemeLoader loader;
            if (!loader.setupPrepared(prepared(), {main}, {}))
                continue;
            // Refusing the file is fine. If it is accepted, the reads below must stay inside it;
            // their values don't matter.
            ++usedCount;
            loader.getFont("B", "text", QFont());
            loader.getGradient("B", "back", QGradient());
            loader.setupXml(main, {}, false, false); // reads all classes
        }
    }
    // At least one changed file must have been accepted, or the reads above were never tried.
    EXPECT_GT(usedCount, 0);
}

TEST_F(PreparedThemeTest, FilesThatAreReadLaterExtendItsClasses)
{
    ASSERT_TRUE(theme.setupPrepared(prepared(), {main}, {}));
    EXPECT_EQ(hint("A", "size"), 4);
    // The second file adds a colour to Palette and derives B from A. The prepared text colour and
    // size must remain visible through both.
    ASSERT_TRUE(load("<style class='Palette'><color name='line' value='#000001'/></style>"
                     "<style class='B' base='A'/>",
                     "<import path='skin/palette.kuip'/>"));
    EXPECT_EQ(color("Palette", "text"), "#ff112233");
    EXPECT_EQ(color("Palette", "line"), "#ff000001");
    EXPECT_EQ(hint("B", "size"), 4);
}

} // namespace
