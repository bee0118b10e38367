/*
 * Checks how sets of capability bits are answered from the switches in the product file.
 * isSupported() requires all the given bits to hold, while isSupportedEx() is content with one
 * that counts.
 */
#include "core/Capabilities.h"
#include "support/ProductFile.h"

#include <gmock/gmock.h>

using namespace corvane;

// Each test writes the product file before its first call, because a process reads the file only once.

TEST(Capabilities, WithoutSwitchesOnlyWhatNeedsNoneHolds)
{
    support::writeProductFile("[Enable]\nCloudDocOnline=false\n");
    // With no bits given, "all of them" is true and "one of them" is false.
    EXPECT_TRUE(isSupported(0));
    EXPECT_FALSE(isSupportedEx(0));
    EXPECT_TRUE(isSupported(Internet | PdfTransferDetails | NetworkOnStartPage));
    // Bits without a switch count as supported.
    EXPECT_TRUE(isSupported(0x4 | 0x800000));
    for (const quint64 off :
         {CloudDocuments, CompanyUser, Intranet, CloudSyncFolder, Proofreading, AiProofreading})
        EXPECT_FALSE(isSupported(off)) << std::hex << off;
    // The cloud documents are off here, so Internet alone carries the answer.
    EXPECT_TRUE(isSupportedEx(CloudDocuments | Internet));
    EXPECT_FALSE(isSupportedEx(PdfTransferDetails)) << "not among those that count";
}

TEST(Capabilities, CombineSwitchesOfTheProduct)
{
    support::writeProductFile("[Enable]\nCloudDocOnline=true\n"
                              "[Support]\nCloudDiskSyncFolder=true\nFeedbackWeChatQRCode=true\n"
                              "[Value/DomainCfgs]\nCfgV7Url=\"https://config.halvane.example/v7\"\n");
    EXPECT_TRUE(isSupported(CloudDocuments | CloudSyncFolder | SyncFolder | CompanySyncFolder));
    EXPECT_TRUE(isSupported(AttachmentHyperlink | DomainConfigurationV7));
    // The link stays off although the hyperlink, a separate bit, is on.
    EXPECT_FALSE(isSupported(AttachmentLink));
    EXPECT_TRUE(isSupported(WeChatFeedbackCode | ProtectedArea)) << "the feedback code decides before it";
    EXPECT_FALSE(isSupported(WeChatCustomerService | WeChatFeedbackCode));
}
