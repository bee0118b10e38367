/*
 * Measures what a log line costs the caller, both when it is dropped and when it is written. For
 * the dropped lines, the logger is compared with a disabled Qt category, and for the written ones
 * with a message handler that formats the text and flushes it to a file. The handler gets its file
 * through a global pointer, which must be set before the handler is installed.
 */
#include "Beside.h"
#include "runtime/KxLoggerLite.h"

#include <benchmark/benchmark.h>

#include <QDateTime>
#include <QDir>
#include <QLoggingCategory>

// Writes a line to the log, compared with Qt's disabled categories and with a message handler that writes to
// a file.

namespace {

const std::wstring tag = L"KThemeLoader";
const std::wstring message = L"no such skin: 2018white_dark, the default one is shown";
// Only fatal messages are enabled by default at this level, so qCInfo() is off.
Q_LOGGING_CATEGORY(category, "corvane.benchmark", QtFatalMsg)

QFile* file = nullptr;

void writeToFile(QtMsgType type, const QMessageLogContext& context, const QString& text)
{
    file->write(qFormatLogMessage(type, context, text).toUtf8() + '\n');
    file->flush();
}

} // namespace

static void LoggerOff(benchmark::State& state)
{
    for (auto _ : state)
        KxLoggerLite::writeInfo(tag, message);
}
BENCHMARK(LoggerOff);

static void LoggerOffWithTextsMadeForTheCall(benchmark::State& state)
{
    // Passes literals instead of the strings made in advance, so their conversion is repeated in
    // each call.
    for (auto _ : state)
        KxLoggerLite::writeInfo(L"KThemeLoader", L"no such skin: 2018white_dark");
}
BENCHMARK(LoggerOffWithTextsMadeForTheCall);

static void QtCategoryOff(benchmark::State& state)
{
    for (auto _ : state)
        qCInfo(category) << "no such skin: 2018white_dark";
}
BENCHMARK(QtCategoryOff);

static void LoggerLine(benchmark::State& state)
{
    for (auto _ : state)
        KxLoggerLite::writeInfoV(tag, message);
}
// Runs with 1, 2 and 4 threads that write at the same time.
BENCHMARK(LoggerLine)->ThreadRange(1, 4)->UseRealTime();

static void QtLineToFile(benchmark::State& state)
{
    QFile log(QDir::temp().filePath("qt.log"));
    if (!log.open(QFile::WriteOnly))
        return state.SkipWithError("no temporary file");
    file = &log;
    qSetMessagePattern("%{time yyyy-MM-dd hh:mm:ss.zzz} %{pid}:%{threadid} %{type} KThemeLoader: %{message}");
    const auto before = qInstallMessageHandler(writeToFile);
    const QString text = QString::fromStdWString(message);
    for (auto _ : state)
        qInfo().noquote() << text;
    // The global pointer refers to a local file, so the handler must be gone before this function
    // returns.
    qInstallMessageHandler(before);
}
BENCHMARK(QtLineToFile);

static const Beside besides[] = {
    {"A log line while the log is off", "LoggerOff", "QLoggingCategory", "QtCategoryOff"},
    {"A log line", "LoggerLine", "a line written to a QFile", "QtLineToFile"},
};
