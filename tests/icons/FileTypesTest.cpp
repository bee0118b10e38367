/*
 * Checks what the program knows about file suffixes: which program opens them, which patterns the
 * dialogs offer, and which kind and icon they have. Each test begins with one call of types(),
 * which writes the product file and then fetches the shared KFileFilter, and queries that object
 * from there on. The last test also loads a skin and compares the names of the icons actually
 * loaded with the suffixes and kinds asked for.
 */
#include "support/GuiTest.h"
#include "support/ProductFile.h"
#include "support/ShippedSkin.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileFilter.h"
#include "ui/theme/IKResourceLoader.h"

using namespace KDrawHelper;

namespace {

class FileTypesTest : public support::GuiTest
{
protected:
    // Writes the product file and returns the file types, which read its switches at the first call.
    static KFileFilter& types(const QByteArray& product = QByteArray())
    {
        // Has to come before instance(), or the switches would be read without this text. An empty
        // text stands for a product without switches.
        support::writeProductFile(product);
        return *KFileFilter::instance();
    }
};

TEST_F(FileTypesTest, EachProgramHasItsSuffixes)
{
    const KFileFilter& files = types();
    // Upper and lower case are the same, but only a bare suffix counts: ".docx" and "a.docx" find
    // nothing. Without product switches "vsd", "opg" and "ceb" belong to no program.
    const QHash<QString, KFileFilterType> cases = {
        {"DOCX", FilterWriter},     {"txt", FilterWriter},       {"uof", FilterWriter},
        {"csv", FilterSpreadsheet}, {"ppt", FilterPresentation}, {"epub", FilterPdf},
        {"ofd", FilterOfd},         {"pos", FilterFlow},         {"rez", FilterMind},
        {"vsd", FilterNone},        {"opg", FilterNone},         {"ceb", FilterNone},
        {".docx", FilterNone},      {"a.docx", FilterNone},      {"", FilterNone},
        {"png", FilterNone}};
    for (auto check = cases.begin(); check != cases.end(); ++check) {
        EXPECT_EQ(files.getFileFilterType(check.key()), *check) << check.key().toStdString();
        EXPECT_EQ(files.isSupportExt(check.key()), *check != FilterNone) << check.key().toStdString();
    }
    // A suffix has one main program but others may open it too: "txt" belongs to FilterWriter and
    // is accepted for spreadsheets as well.
    EXPECT_TRUE(files.isSupportExt(FilterSpreadsheet, "txt"));
    EXPECT_TRUE(files.isSupportExt(FilterAll, "pdf"));
    // FilterAll does not cover everything: "ofd" has its own type and is left out.
    EXPECT_FALSE(files.isSupportExt(FilterAll, "ofd"));
    EXPECT_FALSE(files.isSupportExt(FilterNone, "pdf"));
    // A value outside the enumeration must be answered with false and not be used as an index.
    EXPECT_FALSE(files.isSupportExt(KFileFilterType(-1), "pdf"));
    EXPECT_TRUE(files.isOdfExt("ODS"));
    EXPECT_FALSE(files.isOdfExt("odg"));
}

TEST_F(FileTypesTest, DialogsOfferEachProgramsFiles)
{
    const KFileFilter& files = types();
    EXPECT_EQ(files.getFileFilter(FilterOfd), "OFD Files(*.ofd)|*.ofd|");
    EXPECT_EQ(files.getFileFilter(FilterNone), "");
    // Each entry is a description and its patterns, both ended by a bar, so 15 entries have 30
    // bars.
    EXPECT_EQ(files.getFileFilter(FilterWriter).count('|'), 2 * 15);
    const QStringList all = files.getAllFileFilter();
    EXPECT_EQ(all.first(), "All Files(*.*)");
    // Entry 0 is for all files and 1 to 15 are FilterWriter's, so the spreadsheet entries begin at
    // 16.
    EXPECT_TRUE(all[16].startsWith("Common Files(*.plix"));
    // The sum follows the order of the list: all files, 15 for FilterWriter, 20 for spreadsheets
    // and then the remaining groups, 53 in total.
    EXPECT_EQ(all.size(), 1 + 15 + 20 + 9 + 5 + 1 + 1 + 1);
    // A program can open all types that its dialog offers.
    for (int type = FilterWriter; type <= FilterOfd; ++type) {
        const QStringList parts = files.getFileFilter(KFileFilterType(type)).split('|');
        // Patterns stand at the odd places. For FilterOfd the parts are the description, "*.ofd"
        // and an empty string after the last bar, which the step of two skips.
        for (int i = 1; i < parts.size(); i += 2) {
            // One entry can hold several patterns. Each is trimmed and loses its "*.", so "*.ofd"
            // is looked up as "ofd".
            for (const QString& pattern : parts[i].split(';'))
                EXPECT_TRUE(files.isSupportExt(KFileFilterType(type), pattern.trimmed().mid(2)))
                    << pattern.toStdString();
        }
    }
}

TEST_F(FileTypesTest, ProductsAddTheirOwn)
{
    const KFileFilter& files = types("[Support]\nVisioReadOnly=true\nOfdOpenCeb=true\nOpenUpPlixUof=true\n"
                                     "[Value/OfdSecDoc]\nopg=true\n");
    EXPECT_EQ(files.getFileFilterType("vsd"), FilterFlow);
    EXPECT_EQ(files.getFileFilterType("xmind"), FilterMind);
    // Switches can also take a suffix away: without them "pos" belongs to FilterFlow.
    EXPECT_EQ(files.getFileFilterType("pos"), FilterNone);
    EXPECT_EQ(files.getFileFilterType("ceb"), FilterOfd);
    // The dialog of FilterOfd offers "opg" below, yet the lookup by suffix still gives no program
    // for it.
    EXPECT_EQ(files.getFileFilterType("opg"), FilterNone);
    // 22 entries, against the 20 counted for a product without switches.
    EXPECT_EQ(files.getFileFilter(FilterSpreadsheet).count('|'), 2 * 22);
    EXPECT_EQ(files.getFileFilter(FilterOfd),
              "OFD Files(*.ofd)|*.ofd|OPG Files(*.opg)|*.opg|CEB Files(*.ceb)|*.ceb|");
}

TEST_F(FileTypesTest, SuffixesTellTheKind)
{
    const KFileFilter& files = types();
    // The kind is independent of the program: "txt" is a kind of its own although FilterWriter
    // opens it, and "opg" has a kind although no program takes it here. Unknown suffixes and those
    // with a dot give an empty string.
    const QHash<QString, QString> cases = {
        {"JPG", "pic"},      {"docx", "vek"}, {"csv", "plix"}, {"txt", "txt"},   {"epub", "ebook"},
        {"vsdx", "flow"},    {"pos", "pos"},  {"msi", "msi"},  {"exe", ""},      {"", ""},
        {".doc", ""},        {"ofd", "ofd"},  {"opg", "opg"},  {"dppt", "vorn"}, {"uof", "uof"},
        {"step", "3dmodel"}, {"fdf", "pdf"},  {"tsv", "plix"}};
    for (auto check = cases.begin(); check != cases.end(); ++check)
        EXPECT_EQ(files.getAppTypeFromExt(check.key()), *check) << check.key().toStdString();
    for (const char* kind : {"FOLDER", "linkfolder", "resh"})
        EXPECT_TRUE(files.isSupportedAppType(kind)) << kind;
    for (const char* kind : {"normalfolder", "ceb", ""})
        EXPECT_FALSE(files.isSupportedAppType(kind)) << kind;
}

TEST_F(FileTypesTest, PagesLearnWhatHasAnIcon)
{
    const KFileFilter& files = types();
    struct Case
    {
        const char* suffix;
        const char* kind;
        bool online;
        bool expected;
    };
    // An empty suffix leaves the decision to the kind, and "vek" then has an icon only online. A
    // suffix that is given decides by itself: "unknown" fails even with the kind "other", which
    // succeeds alone.
    for (const Case& check :
         {Case{"", "groupfolder", false, true}, Case{"", "folder", false, false},
          Case{"", "vek", false, false}, Case{"", "vek", true, true}, Case{"", "other", false, true},
          Case{"", "", true, false}, Case{"EXE", "", false, true}, Case{"eml", "", false, false},
          Case{"pos", "", false, false}, Case{"uot", "", false, true},
          Case{"unknown", "other", false, false}})
        EXPECT_EQ(files.hasFileTypeIcon(check.suffix, check.kind, check.online), check.expected)
            << check.suffix << ' ' << check.kind;
    EXPECT_EQ(files.getFileTypeIconExtMap(KFileFilter::GroupFolder).value("format_fill_folder"),
              QStringList("normalfolder"));
    // Lists are compared in order, so the sequence of the suffixes is part of the expectation.
    EXPECT_EQ(files.getFileTypeIconExtMap(KFileFilter::GroupFormat).value("format_fill_vek"),
              QString("docx;doc;rtf;dot;dotx;docm;dotm;vek;odt;vekt").split(';'));
    // A number outside the known groups gives an empty map.
    EXPECT_TRUE(files.getFileTypeIconExtMap(KFileFilter::FileTypeGroup(3)).isEmpty());
}

TEST_F(FileTypesTest, EveryFileTypeShowsItsIcon)
{
    // Semicolons separate the groups and commas the suffixes within one. "yl" is in the first
    // group and gets "ylnk", "pdf" is in the fourth and gets "flnk". Case is ignored on both
    // sides.
    const KFileFilter& files =
        types("[Support]\nSecdocCloudLink=true\n[Value/CustomFileAsso]\nvalue=\"wl,yl;el,x;pl;PDF\"\n");
    const support::ShippedSkin skin;
    const auto name = [&skin](const QIcon& icon) {
        const QString found = skin.getResourceLoader()->getIconName(icon);
        // An icon must have a name exactly when it has pictures, which is checked for each icon
        // that passes through here.
        EXPECT_EQ(found.isEmpty(), icon.availableSizes().isEmpty()) << found.toStdString();
        // Cuts off the common prefix, so "format_fill_vek_online" is returned as "vek_online". A
        // missing icon gives an empty string.
        return found.mid(int(qstrlen("format_fill_"))).toStdString();
    };
    EXPECT_EQ(name(loadFileIconBySuffix("docx", false, false)), "vek");
    EXPECT_EQ(name(loadFileIconBySuffix("DOCX", true, false)), "vek_online");
    EXPECT_EQ(name(loadFileIconBySuffix("png", false, false)), "");
    // The last argument widens the choice: "png" has no icon without it and "pic" with it, while
    // "exe" has none either way.
    EXPECT_EQ(name(loadFileIconBySuffix("png", false, true)), "pic");
    EXPECT_EQ(name(loadFileIconBySuffix("exe", false, true)), "");
    EXPECT_EQ(name(loadFileIconBySuffix("pos", false, true)), "other");
    EXPECT_EQ(name(loadFileIconBySuffix("YL", false, true)), "ylnk");
    EXPECT_EQ(name(loadFileIconBySuffix("pdf", false, true)), "flnk");
    EXPECT_EQ(name(loadFileIconByType("LinkFolder", false, true)), "folder");
    EXPECT_EQ(name(loadFileIconByType("normalfolder", false, true)), "");
    const QIcon unseen = loadIcon(QFileInfo("//server/share/a.zip"), false, false);
    // Asks the loader directly, because "FileMiss" is shorter than the prefix that name() cuts off
    // and would come out empty.
    EXPECT_EQ(skin.getResourceLoader()->getIconName(unseen), "FileMiss");
    EXPECT_FALSE(unseen.pixmap(16).isNull());
    for (const QString& kind : files.getSupportedAppTypeList())
        EXPECT_NE(name(loadFileIconByType(kind, false, true)), "") << kind.toStdString();
    // Goes through the groups by number, including -1, and loads each icon that their maps name. A
    // map entry without a picture in the skin fails here.
    for (const int group : {-1, 0, 1, 2}) {
        for (const QString& icon : files.getFileTypeIconExtMap(KFileFilter::FileTypeGroup(group)).keys())
            EXPECT_NE(name(loadIcon(icon)), "") << icon.toStdString();
    }
}

} // namespace
