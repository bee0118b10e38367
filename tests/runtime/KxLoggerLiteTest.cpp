#include "runtime/KxLoggerLite.h"
#include "platform/Diagnostics.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QDir>

#include <thread>

using ::testing::ContainsRegex;
using ::testing::HasSubstr;

namespace {

// Everything that this process and its children have logged.
std::vector<std::string> loggedLines()
{
    std::vector<std::string> lines;
    const QDir folder(QString::fromStdWString(KxLoggerLite::getMavLogSavePath()));
    for (const QFileInfo& entry : folder.entryInfoList({"*.log"}, QDir::Files, QDir::Time | QDir::Reversed)) {
        QFile file(entry.filePath());
        EXPECT_TRUE(file.open(QFile::ReadOnly));
        while (!file.atEnd())
            lines.push_back(file.readLine().toStdString());
    }
    return lines;
}

} // namespace

TEST(KxLoggerLite, WritesOneLineWithTimeProcessThreadLevelTagAndMessage)
{
    KxLoggerLite::writeWarning(L"KThemeLoader", L"kein Stil: schön 😀");
    _mav_log_msg(L"Fixed", L"corvane", L"started");

    const auto lines = loggedLines();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_THAT(lines[0],
                ContainsRegex("^[0-9]{4}-[0-9]{2}-[0-9]{2} [0-9:]{8}\\.[0-9]{3} " + std::to_string(getpid()) +
                              ":[0-9]+ Warning KThemeLoader: kein Stil: schön 😀\n$"));
    EXPECT_THAT(lines[1], HasSubstr(" Fixed corvane: started\n"));
}

TEST(KxLoggerLite, ControlCharactersCannotForgeALine)
{
    KxLoggerLite::writeInfo(L"a\nb", L"x\r\n2026-01-01 00:00:00.000 1:1 Fatal y: z\x1b[2J\x2028\x202e");

    const auto lines = loggedLines();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_THAT(lines[0], HasSubstr("Info a\\nb: x\\r\\n2026"));
    EXPECT_THAT(lines[0], HasSubstr("z\\u001b[2J\\u2028\\u202e\n"));
}

TEST(KxLoggerLite, WritesWhatThePlatformKeptBeforeTheLogStarted)
{
    platform::report(platform::Severity::Warning, "settings", "line 3 is malformed");
    KxLoggerLite::writeInfo(L"corvane", L"first");
    platform::report(platform::Severity::Error, "settings", "denied");

    const auto lines = loggedLines();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_THAT(lines[0], HasSubstr("Warning settings: line 3 is malformed"));
    EXPECT_THAT(lines[1], HasSubstr("Info corvane: first"));
    EXPECT_THAT(lines[2], HasSubstr("Error settings: denied"));
}
