// Reads a switch that programs share, and measures how soon another program is notified of a change, compared
// with a program that watches the file. A watcher is notified of each write to the file.

#include "Beside.h"
#include "services/remoteconfig/KicSettings.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>
#include <QSettings>

#include <chrono>

namespace {

const QString Name = QStringLiteral("bench.switch");

KicSettings& switches()
{
    static KicSettings all;
    return all;
}

void SwitchAsked(benchmark::State& state)
{
    if (state.thread_index() == 0)
        switches().setSwitch(Name, true);
    for (auto _ : state)
        benchmark::DoNotOptimize(switches().querySwitch(Name, false));
}
BENCHMARK(SwitchAsked)->Threads(1)->Threads(8)->UseRealTime();

void QSettingsAsked(benchmark::State& state)
{
    QSettings settings("Halvane", "SwitchPeer");
    if (state.thread_index() == 0)
        settings.setValue(Name, true);
    for (auto _ : state)
        benchmark::DoNotOptimize(settings.value(Name, false).toBool());
}
BENCHMARK(QSettingsAsked)->Threads(1)->Threads(8)->UseRealTime();

// Starts another program, which reports each notification.
void hear(benchmark::State& state, const char* how)
{
    QProcess program;
    program.start(QCoreApplication::applicationDirPath() + "/switch-probe", {how});
    const auto nextTime = [&program] {
        while (!program.canReadLine() && program.waitForReadyRead(10000)) {
        }
        return program.readLine().trimmed().toLongLong();
    };
    bool isOn = false;
    // The program's first line reports that it is ready.
    bool isThere = nextTime() > 0;
    for (auto _ : state) {
        const qint64 start = std::chrono::steady_clock::now().time_since_epoch().count();
        switches().setSwitch(Name, isOn = !isOn);
        const qint64 heard = nextTime();
        isThere = isThere && heard > 0;
        state.SetIterationTime(double(heard - start) / 1e9);
        // Further notifications of the same change are ignored.
        program.waitForReadyRead(5);
        program.readAll();
    }
    if (!isThere)
        state.SkipWithError("the other program doesn't hear");
    program.kill();
    program.waitForFinished();
}
BENCHMARK_CAPTURE(hear, KicSettings, "switches")
    ->Iterations(200)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(hear, QFileSystemWatcher, "file")
    ->Iterations(200)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);

const Beside besides[] = {
    {"Ask for a switch again", "SwitchAsked", "QSettings", "QSettingsAsked"},
    {"Hear that another program has flipped a switch", "hear/KicSettings", "QFileSystemWatcher",
     "hear/QFileSystemWatcher"},
};

} // namespace
