#include "FileDialogTest.h"

namespace {

TEST_F(FileDialogTest, opensWhatIsTypedOrClicked)
{
    EXPECT_EQ(open([this] {
                  type("Notes.txt");
                  press(Qt::Key_Return);
              }),
              "Notes.txt");
    EXPECT_EQ(open([this] { clickFile("Letter.docx", true); }), "Letter.docx");
    EXPECT_EQ(open([this] {
                  clickFile("Letter.docx");
                  click(part(8010));
              }),
              "Letter.docx");
    EXPECT_EQ(output.value("LastFolder"), folder.path());
    EXPECT_EQ(output.value("GetFileExtendSel"), "3");
    EXPECT_EQ(open([this] { press(Qt::Key_Escape); }), "");
}

} // namespace
