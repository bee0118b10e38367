// Measures the time from the start of a small program of the suite until its window is painted, and its
// memory, compared with a program that shows the same window with Qt alone.

#include "Beside.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QProcess>
#include <QTemporaryDir>

#include <algorithm>
#include <vector>

namespace {

void UntilPainted(benchmark::State& state, const QString& name)
{
    // The settings of a new user.
    const QTemporaryDir settings;
    QProcess program;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("XDG_CONFIG_HOME", settings.path());
    program.setProcessEnvironment(environment);
    program.setProgram(QCoreApplication::applicationDirPath() + '/' + name);

    std::vector<double> times;
    qint64 memory = 0;
    for (auto _ : state) {
        QElapsedTimer time;
        time.start();
        program.start();
        if (!program.waitForReadyRead(-1)) {
            state.SkipWithError("the program ended without a window");
            break;
        }
        times.push_back(double(time.nsecsElapsed()) / 1e9);
        state.SetIterationTime(times.back());
        memory = program.readAllStandardOutput().trimmed().toLongLong();
        program.waitForFinished(-1);
    }
    if (times.empty())
        return;
    std::sort(times.begin(), times.end());
    state.counters["median_ms"] = times[times.size() / 2] * 1000;
    state.counters["own_MB"] = double(memory) / 1024;
}

} // namespace

BENCHMARK_CAPTURE(UntilPainted, ofTheSuite, QString("startup-hello"))
    ->Iterations(31)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(UntilPainted, plainQt, QString("startup-plain"))
    ->Iterations(31)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

static const Beside besides[] = {
    {"A program until its window is painted", "UntilPainted/ofTheSuite", "a plain Qt program",
     "UntilPainted/plainQt"},
};
