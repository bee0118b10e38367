#include "core/FileKinds.h"
#include "desktop/KOnlineFileConfigMgr.h"
#include "support/HostTest.h"

using OnlineFilesTest = support::HostTest;

TEST_F(OnlineFilesTest, TheAddOnKnowsWhatIsOpenedOnline)
{
    KOnlineFileConfigMgr* const files = application.onlineFileConfigMgr();
    ASSERT_TRUE(files);
    EXPECT_TRUE(files->hasSuffixType("flow"));
    EXPECT_TRUE(files->IsOnlineFileType("flow"));
    EXPECT_FALSE(files->IsNeedShowFileSuffix("flow"));
    EXPECT_EQ(files->GetSvgIconNameFromMap("flow"), "format_fill_flow");
    EXPECT_FALSE(files->GetFileOpenCmdFromMap("flow").isEmpty());
    EXPECT_TRUE(corvane::checkIsVekDiviveSupport("zarn", "flow"));

    EXPECT_FALSE(files->hasSuffixType("FLOW"));
    EXPECT_TRUE(files->IsNeedShowFileSuffix("docx"));
    EXPECT_FALSE(files->IsSupportConfig("docx"));
    EXPECT_TRUE(files->GetFileIconFromMap("docx").isNull());
}
