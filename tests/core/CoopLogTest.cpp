#include "core/CoopLog.h"
#include "platform/RuntimeFolder.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QFile>

using ::testing::MatchesRegex;

namespace {

void writeFlag(const char* text)
{
    QFile flag(platform::runtimeFolder() + "/coop_web_divive.flag");
    ASSERT_TRUE(flag.open(QFile::WriteOnly));
    flag.write(text);
}

QString logPath()
{
    return platform::runtimeFolder() + "/klog/coop/000000000000_global.log";
}

} // namespace

TEST(CoopLog, WritesLinesOnceItsFolderExists)
{
    writeFlag("{\"write_log\": true, \"note\": \"schön\"}");
    corvane::coopLogGlobalInfo("lost");
    EXPECT_FALSE(QFile::exists(logPath()));
    ASSERT_TRUE(QDir().mkpath(platform::runtimeFolder() + "/klog/coop"));
    corvane::coopLogGlobalInfo("joined");
    corvane::coopLogGlobalInfo("left");

    QFile log(logPath());
    ASSERT_TRUE(log.open(QFile::ReadOnly));
    EXPECT_THAT(log.readAll().toStdString(), MatchesRegex("\\[....-..-.. ..:..:..\\]joined\n\\[.*\\]left\n"));
    EXPECT_TRUE(corvane::coopGetDebugInfo().contains("schön"));
}

TEST(CoopLog, StaysOffUnlessTheFlagSaysSoAsABoolean)
{
    writeFlag("{\"write_log\": \"true\"}");
    ASSERT_TRUE(QDir().mkpath(platform::runtimeFolder() + "/klog/coop"));
    corvane::coopLogGlobalInfo("nothing");
    EXPECT_FALSE(QFile::exists(logPath()));
}
