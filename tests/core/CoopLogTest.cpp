/*
 * Checks that the log is written only if a flag file in the runtime folder enables it and the log
 * folder already exists. Each test therefore writes the flag before its first log call.
 */
#include "core/CoopLog.h"
#include "platform/RuntimeFolder.h"
#include "support/Files.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QFile>

using ::testing::MatchesRegex;

namespace {

void writeFlag(const char* text)
{
    support::writeFile(platform::runtimeFolder() + "/coop_web_divive.flag", text);
}

QString logPath()
{
    return platform::runtimeFolder() + "/klog/coop/000000000000_global.log";
}

} // namespace

TEST(CoopLog, WritesLinesOnceItsFolderExists)
{
    writeFlag("{\"write_log\": true, \"note\": \"schön\"}");
    // This line is dropped, not kept for later: the expected content begins with "joined".
    corvane::coopLogGlobalInfo("lost");
    EXPECT_FALSE(QFile::exists(logPath()));
    ASSERT_TRUE(QDir().mkpath(platform::runtimeFolder() + "/klog/coop"));
    corvane::coopLogGlobalInfo("joined");
    corvane::coopLogGlobalInfo("left");

    EXPECT_THAT(support::contentOf(logPath()).toStdString(),
                MatchesRegex("\\[....-..-.. ..:..:..\\]joined\n\\[.*\\]left\n"));
    EXPECT_TRUE(corvane::coopGetDebugInfo().contains("schön"));
}

TEST(CoopLog, StaysOffUnlessTheFlagSaysSoAsABoolean)
{
    // The text "true" is not the JSON boolean, so logging stays off even though the folder exists.
    writeFlag("{\"write_log\": \"true\"}");
    ASSERT_TRUE(QDir().mkpath(platform::runtimeFolder() + "/klog/coop"));
    corvane::coopLogGlobalInfo("nothing");
    EXPECT_FALSE(QFile::exists(logPath()));
}
