#include "FakeFace.h"
#include "support/ProductFile.h"

#include "gtest/gtest.h"

namespace {

constexpr char filters[] = "Writer (*.vek)|*.vek|Document (*.docx)|*.docx|Official (*.uot)|*.uot";

class SaveFormatsTest : public ::testing::Test
{
protected:
    SaveFormatsTest() { support::writeProductFile("[Support]\nCheckExtData=true\nVEKUof=true\n"); }

    // The chosen filter and the name that the dialog suggests.
    std::pair<int, QString> suggestionFor(const QString& name, int objects, const QString& programFormat = {})
    {
        KFileDialogEx dialog;
        dialog.setAppName("vek");
        dialog.setAppDefExt(programFormat);
        dialog.setExtObjects(objects);
        FileDialogRequest request;
        request.isOpenDialog = false;
        request.filters = filters;
        request.fileName = name;
        request.defaultExtension = "vek";
        dialog.prepare(request);
        return {dialog.requestedFilterIndex(), dialog.initialName()};
    }
};

} // namespace

TEST_F(SaveFormatsTest, suggestsAFormatThatKeepsEverything)
{
    EXPECT_EQ(suggestionFor("Plan.vek", 0), std::make_pair(1, QString("Plan.vek")));
    EXPECT_EQ(suggestionFor("Plan.vek", 2), std::make_pair(2, QString("Plan.docx")));
    EXPECT_EQ(suggestionFor("Plan 2.0", 2), std::make_pair(2, QString("Plan 2.0.docx")));
    EXPECT_EQ(suggestionFor("Plan.vek", 2, "UOF30"), std::make_pair(3, QString("Plan.uot")));
}

TEST_F(SaveFormatsTest, knowsWhatTypesKeep)
{
    EXPECT_TRUE(KFileDialogEx::keepsExtensionData("Document (*.docx)", "vek"));
    EXPECT_TRUE(KFileDialogEx::keepsExtensionData("Official (*.uot)", "vek"));
    EXPECT_FALSE(KFileDialogEx::keepsExtensionData("Text (*.txt)", "vek"));
    EXPECT_FALSE(KFileDialogEx::keepsExtensionData("Official (*.uos)", "plix")); // its switch is off
    EXPECT_TRUE(KFileDialogEx::keepsExtensionData("Anything", "vorn"));
    EXPECT_FALSE(KFileDialogEx::keepsExtensionData("Document (*.docx)", "notes"));
}

TEST_F(SaveFormatsTest, knowsTemplatesOfTheProgram)
{
    KFileDialogEx dialog;
    dialog.setAppName("Vek");
    EXPECT_TRUE(dialog.isTemplateFileName("Letter.DOTX"));
    EXPECT_FALSE(dialog.isTemplateFileName("Letter.docx"));
    EXPECT_FALSE(dialog.isTemplateFileName("Table.xltx"));
    dialog.setAppName("pdf");
    EXPECT_FALSE(dialog.isTemplateFileName("Letter.dotx"));
}
