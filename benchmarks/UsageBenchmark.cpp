// Measures the time of reporting a usage event, with the reports switched off and on.

#include "core/UsageEvents.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>

namespace {

const corvane::UsageValues values{{"action", "open"}, {"type", "text"}, {"result", "success"}};

void benchSilent(benchmark::State& state)
{
    for (auto _ : state)
        corvane::postUsageEvent("document_open", values);
}
BENCHMARK(benchSilent)->Name("UsageEvent/off")->Unit(benchmark::kMicrosecond);

// Reports are collected in a program of their own.
void benchCollecting(benchmark::State& state)
{
    for (auto _ : state) {
        QProcess program;
        program.start(QCoreApplication::applicationDirPath() + "/usage-probe", QStringList());
        program.waitForFinished(-1);
        bool isNumber = false;
        state.SetIterationTime(program.readAllStandardOutput().trimmed().toDouble(&isNumber) / 1e6);
        if (!isNumber)
            state.SkipWithError("the collection didn't start");
    }
}
BENCHMARK(benchCollecting)
    ->Name("UsageEvent/on")
    ->Iterations(5)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);

} // namespace
