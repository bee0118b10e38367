/*
 * Checks how KSecDocUtilsEx finds the mode that forces documents into the cloud, from a product
 * file and an encrypted policy in the settings, and how it describes and replaces suffixes. The
 * product file has to be written before the first question, and tests with different product files
 * need separate processes.
 */
#include "services/security/KSecDocUtilsEx.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "runtime/ciphers/ConfigurationCipher.h"
#include "support/ProductFile.h"

namespace {

void storePolicy(const char* json)
{
    const QByteArray text = QByteArray::fromStdString(encryptConfigData(json)).toBase64();
    krt::KCommonSettings().setValue("secdoc/secdoc_forcedtocloudpolicysettings", text);
}

// A process reads the product's values only once, so one test checks everything.
TEST(KSecDocUtilsEx, APolicyForcesDocumentsIntoTheCloud)
{
    support::writeProductFile("[Value/ForcedToCloudMode]\nvalue=63\n");
    EXPECT_EQ(KSecDocUtilsEx::GetForcedToCloudMode(), 63) << "no policy is there yet";
    // enable must be a boolean and mode a number. With 1 for enable or "1" for mode the policy is
    // void, and the product's 63 remains.
    for (const char* const nonsense :
         {"", "[]", R"({"enable":1,"mode":1})", R"({"enable":true,"mode":"1"})"}) {
        storePolicy(nonsense);
        EXPECT_EQ(KSecDocUtilsEx::GetForcedToCloudMode(), 63) << nonsense;
    }
    storePolicy(R"({"enable":true,"mode":1})");
    EXPECT_EQ(KSecDocUtilsEx::GetForcedToCloudMode(), 0x0D);
    storePolicy(R"({"enable":false})");
    EXPECT_EQ(KSecDocUtilsEx::GetForcedToCloudMode(), 0x0D) << "it stays for the life of the process";
    // Unlike the stored policy, each call replaces the mode of the last one. Numbers outside 0 to
    // 4 give -1.
    const std::pair<int, int> policies[] = {{0, 0}, {2, 0x0B}, {3, 0x19}, {4, 0x29}, {5, -1}, {-1, -1}};
    for (const auto& [policy, mode] : policies) {
        KSecDocUtilsEx::SetForcedToCloudCloudPolicy(policy);
        EXPECT_EQ(KSecDocUtilsEx::s_ForcedToCloudCloudPolicy, mode) << policy;
    }
}

TEST(KSecDocUtilsEx, AProductWithoutTheCloudForcesNobody)
{
    support::writeProductFile("[Value/ForcedToCloudMode]\nvalue=-1\n");
    // The same policy gives 0x0D in the first test, but a product value of -1 overrules it.
    storePolicy(R"({"enable":true,"mode":1})");
    EXPECT_EQ(KSecDocUtilsEx::GetForcedToCloudMode(), 0);
}

TEST(KSecDocUtilsEx, DescribesSuffixesInTheWordsOfTheEdition)
{
    support::writeProductFile("[Value/CustomFileAsso]\nvalue=\"a,b;c;d;e\"\n");
    QDir folder(krt::dirs::resources("../oem"));
    // Only the first matching key directly below the root counts, not the other element, the
    // nested key or the later duplicate. \374 is ü in ISO-8859-1, so the declared encoding
    // matters.
    support::writeFile(
        folder.filePath("config.xml"),
        "<?xml version='1.0' encoding='ISO-8859-1'?><config><other id='CustomFileAsso_b' _Text='1'/>"
        "<key id='CustomFileAsso_a' _Text='2'><key id='CustomFileAsso_b' _Text='3'/></key>"
        "<key id='CustomFileAsso_b' _Text='B\374cher &amp; more'/>"
        "<key id='CustomFileAsso_b' _Text='4'/></config>");
    EXPECT_EQ(KSecDocUtilsEx::GetCustomSuffixsDesc("b"), QString::fromUtf8("Bücher & more"));
    EXPECT_EQ(KSecDocUtilsEx::GetCustomSuffixsDesc("c"), "");
    folder.removeRecursively();
}

TEST(KSecDocUtilsEx, PutsASuffixIntoAFilter)
{
    EXPECT_EQ(KSecDocUtilsEx::ReplaceSuffix("Text (*.txt)|*.txt", "*.abc"), "Text (*.abc)|*.abc");
    // All patterns collapse into the new one. Its \1 must arrive literally and not act as a back
    // reference.
    EXPECT_EQ(KSecDocUtilsEx::ReplaceSuffix("All (*.a;*.b) (*.c)|*.a;*.b|*.c", "*.x\\1"),
              "All (*.x\\1)|*.x\\1");
}

} // namespace
