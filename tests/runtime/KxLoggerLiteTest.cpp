/*
 * Checks the log from the calls that write it to the lines in its files. Each process writes a
 * file of its own, which logFiles and loggedLines find again, and many tests compare exact line
 * counts, so they depend on starting without earlier logs. The first write also starts the log: it
 * brings in messages the platform has kept and takes over Qt's message handler. Whatever
 * influences that start has to be set up before it, in a child process where needed.
 */
#include "runtime/KxLoggerLite.h"
#include "platform/Diagnostics.h"
#include "platform/krt/settings.h"
#include "support/ChildProcess.h"
#include "support/LoggedLines.h"
#include "support/ProductFile.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QDateTime>
#include <QDir>
#include <QRegularExpression>
#include <QTimer>

#include <functional>
#include <map>
#include <thread>

#include <csignal>

using support::logFiles;
using support::loggedLines;
using ::testing::ContainsRegex;
using ::testing::HasSubstr;

TEST(KxLoggerLite, WritesOneLineWithTimeProcessThreadLevelTagAndMessage)
{
    // The emoji is one wchar_t here but a surrogate pair in the QString below; both have to come
    // out as the same UTF-8.
    KxLoggerLite::writeWarning(L"KThemeLoader", L"kein Stil: schön 😀");
    _mav_log_msg(L"Fixed", L"corvane", L"started");
    KxLoggerLite::writeError("Größe", QStringLiteral("zu groß 😀"));

    const auto lines = loggedLines();
    ASSERT_EQ(lines.size(), 3u);
    // [0-9:]{8} covers the hh:mm:ss part; the process and thread numbers follow the milliseconds.
    EXPECT_THAT(lines[0],
                ContainsRegex("^[0-9]{4}-[0-9]{2}-[0-9]{2} [0-9:]{8}\\.[0-9]{3} " + std::to_string(getpid()) +
                              ":[0-9]+ Warning KThemeLoader: kein Stil: schön 😀\n$"));
    EXPECT_THAT(lines[1], HasSubstr(" Fixed corvane: started\n"));
    EXPECT_THAT(lines[2], HasSubstr(" Error Größe: zu groß 😀\n"));
}

TEST(KxLoggerLite, ControlCharactersCannotForgeALine)
{
    // Written raw, the text after the line break would pass for a Fatal entry of its own. The
    // escape sequence, the line separator U+2028 and the direction override U+202E could likewise
    // change what a reader sees.
    KxLoggerLite::writeInfo(L"a\nb", L"x\r\n2026-01-01 00:00:00.000 1:1 Fatal y: z\x1b[2J\x2028\x202e");

    const auto lines = loggedLines();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_THAT(lines[0], HasSubstr("Info a\\nb: x\\r\\n2026"));
    EXPECT_THAT(lines[0], HasSubstr("z\\u001b[2J\\u2028\\u202e\n"));
}

TEST(KxLoggerLite, WritesWhatThePlatformKeptBeforeTheLogStarted)
{
    // Reported before the log has started, so it must be kept and then written ahead of the line
    // that starts the log.
    platform::report(platform::Severity::Warning, "settings", "line 3 is malformed");
    KxLoggerLite::writeInfo(L"corvane", L"first");
    platform::report(platform::Severity::Error, "settings", "denied");

    const auto lines = loggedLines();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_THAT(lines[0], HasSubstr("Warning settings: line 3 is malformed"));
    EXPECT_THAT(lines[1], HasSubstr("Info corvane: first"));
    EXPECT_THAT(lines[2], HasSubstr("Error settings: denied"));
}

TEST(KxLoggerLite, LosesAndMixesNothingWhenManyThreadsWrite)
{
    constexpr int Threads = 8;
    constexpr int LinesEach = 500;
    std::vector<std::thread> threads;
    for (int t = 0; t < Threads; ++t) {
        threads.emplace_back([t] {
            for (int i = 0; i < LinesEach; ++i)
                KxLoggerLite::writeInfo(L"t" + std::to_wstring(t), std::to_wstring(i) + L" end");
        });
    }
    for (std::thread& thread : threads)
        thread.join();

    const QRegularExpression whole(" Info (t[0-9]): ([0-9]+) end\n$");
    std::map<QString, int> next;
    for (const std::string& line : loggedLines()) {
        const auto match = whole.match(QString::fromStdString(line));
        ASSERT_TRUE(match.hasMatch()) << line;
        // Counts per thread from 0: after "0 end" from t3 the next line of t3 must say 1. Lines of
        // different threads may interleave, but those of one thread stay in order.
        EXPECT_EQ(match.captured(2).toInt(), next[match.captured(1)]++);
    }
    ASSERT_EQ(next.size(), size_t(Threads));
    for (const auto& [thread, count] : next)
        EXPECT_EQ(count, LinesEach) << thread.toStdString();
}

TEST(KxLoggerLite, AKilledProcessLeavesEveryLineItWrote)
{
    KxLoggerLite::writeInfo(L"parent", L"before");
    const pid_t child = support::inProcess([] {
        for (int i = 0; i < 100; ++i)
            KxLoggerLite::writeInfo(L"child", std::to_wstring(i));
        // SIGKILL runs no exit handlers and flushes no buffers, so each line must have left the
        // process by the time its write call returned.
        raise(SIGKILL);
    });
    EXPECT_EQ(support::wait(child), -1);
    EXPECT_EQ(logFiles().size(), 2) << "a file for each process";
    // One line from the parent and 100 from the child.
    EXPECT_EQ(loggedLines().size(), 101u);
}

TEST(KxLoggerLite, KeepsFilesBoundedInSizeAndNumber)
{
    const QString folder = QString::fromStdWString(KxLoggerLite::getMavLogSavePath());
    // Nothing has been logged yet, so the folder may not exist, and the old files need it.
    QDir().mkpath(folder);
    for (int i = 0; i < 60; ++i) {
        QFile old(folder + QStringLiteral("/old-%1.log").arg(i));
        ASSERT_TRUE(old.open(QFile::WriteOnly));
        // old-0 becomes 100 days old and old-59 only 41, which makes old-59 the last of them to
        // go.
        old.setFileTime(QDateTime::currentDateTime().addDays(i - 100), QFile::FileModificationTime);
    }
    const std::wstring message(100'000, L'x');
    // 400 lines of 100,000 characters are about 40 MB, nearly ten times the 4 MiB allowed below,
    // so older content has to be dropped during the run.
    for (int i = 0; i < 400; ++i)
        KxLoggerLite::writeInfo(L"big", message);
    KxLoggerLite::writeInfo(L"big", L"last");

    const QFileInfoList files = logFiles();
    EXPECT_LE(files.size(), 20);
    qint64 size = 0;
    for (const QFileInfo& file : files)
        size += file.size();
    // A lower bound as well, so that the limit isn't kept by throwing away nearly everything.
    EXPECT_GT(size, 2 * 1024 * 1024);
    EXPECT_LE(size, 4 * 1024 * 1024);
    EXPECT_THAT(loggedLines().back(), HasSubstr("big: last"));
    EXPECT_TRUE(QFile::exists(folder + "/old-59.log")) << "the oldest go first";
}

TEST(KxLoggerLite, FormattedLinesTakeWideArgumentsOfAnyLength)
{
    const std::wstring name(3000, L'ü');
    // Level 3 comes out as Warning and "open" as the ending " in open". The 3000 characters of the
    // name must neither be cut nor push out the text after them.
    KxLoggerLite::writeLevelV(3, "", 0, "open", L"ipcevent", L"no section %ls, error %d", name.c_str(), 183);

    const auto lines = loggedLines();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_THAT(lines[0], HasSubstr(" Warning ipcevent: no section üü"));
    EXPECT_THAT(lines[0], HasSubstr("ü, error 183 in open\n"));
}

TEST(KxLoggerLite, IsOffByTheSettingOrTheProduct)
{
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"the setting as text", [] { krt::KCommonSettings().setValue("disablemavlog", "1"); }},
        {"the product file", [] { support::writeProductFile("[Support]\nWriteLog=false\n"); }},
    };
    for (const auto& [way, switchOff] : ways) {
        SCOPED_TRACE(way);
        // A process decides only once whether logging is on, so another process is needed.
        const pid_t child = support::inProcess([switchOff = switchOff] {
            // Has to come before the first write, which fixes the decision for this process.
            switchOff();
            KxLoggerLite::writeError(L"corvane", L"dropped");
            const bool isDropped = logFiles().isEmpty();
            // Written even though logging is off, so exactly one line is expected in the end.
            KxLoggerLite::writeInfoV(L"corvane", L"written all the same");
            return isDropped && loggedLines().size() == 1 ? 0 : 1;
        });
        EXPECT_EQ(support::wait(child), 0);
        // The setting outlasts the child. Left in place, it would switch off the log for the next
        // way too and hide whether the product file works.
        krt::KCommonSettings().remove("disablemavlog");
        for (const QFileInfo& file : logFiles())
            QFile::remove(file.filePath());
    }
}

TEST(KxLoggerLite, TakesQtsCriticalMessagesUntilTheApplicationHasQuit)
{
    int argumentCount = 1;
    char name[] = "painter";
    char* arguments[] = {name, nullptr};
    auto application = std::make_unique<QCoreApplication>(argumentCount, arguments);
    // Starts the log and with it the handling of Qt's messages; from here on warnings are dropped
    // and critical messages logged.
    KxLoggerLite::writeInfo(L"corvane", L"started");
    qWarning("dropped");
    qCritical("kept");
    // Slots run in the order they were connected. This one comes after the log's start, so a
    // handler given back directly on this signal would miss the message.
    QObject::connect(application.get(), &QCoreApplication::aboutToQuit, [] { qCritical("while quitting"); });
    QTimer::singleShot(0, application.get(), &QCoreApplication::quit);
    application->exec();
    testing::internal::CaptureStderr();
    qCritical("to the terminal again");

    EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("to the terminal again"));
    const auto lines = loggedLines();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_THAT(lines[1], HasSubstr(" Error QtCriticalMsg: kept"));
    EXPECT_THAT(lines[2], HasSubstr(" Error QtCriticalMsg: while quitting"));
    EXPECT_TRUE(logFiles().first().fileName().startsWith("painter-"));

    application.reset();
    const QCoreApplication next(argumentCount, arguments);
    // Logged again without another call to KxLoggerLite: a new application is enough to resume.
    qCritical("in the next one");
    EXPECT_THAT(loggedLines().back(), HasSubstr(" Error QtCriticalMsg: in the next one"));
}

TEST(KxLoggerLite, AProgramsOwnMessageHandlerStays)
{
    // Static because a Qt message handler is a plain function pointer, so the lambda can't capture
    // anything.
    static int messages = 0;
    const auto install = [] {
        qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString&) { ++messages; });
    };
    for (const bool isEarly : {true, false}) {
        if (isEarly)
            install();
        int argumentCount = 1;
        char name[] = "painter";
        char* arguments[] = {name, nullptr};
        QCoreApplication application(argumentCount, arguments);
        KxLoggerLite::writeInfo(L"corvane", L"started");
        if (!isEarly)
            install();
        // Only the two messages below count, one before the application quits and one after. The
        // log may neither replace the program's handler nor put another in its place when it lets
        // go.
        messages = 0;
        qCritical("for the program");
        QTimer::singleShot(0, &application, &QCoreApplication::quit);
        application.exec();
        qCritical("also for the program");
        EXPECT_EQ(messages, 2) << isEarly;
        // Restores Qt's own handler so that the second pass starts without the program's.
        qInstallMessageHandler(nullptr);
    }
}

TEST(KxLoggerLite, LeavesQtsMessagesAloneWhenToldSo)
{
    krt::KCommonSettings().setValue("enableqmsghandler", false);
    KxLoggerLite::writeInfo(L"corvane", L"started");
    testing::internal::CaptureStderr();
    // A log that handled Qt's messages would drop this warning, so seeing it on stderr shows that
    // it doesn't.
    qWarning("still printed");
    EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("still printed"));
}
