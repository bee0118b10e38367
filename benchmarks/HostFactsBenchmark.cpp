// Measures the processor time of the GUI thread for all information about the computer and its screens,
// compared with the part that Qt provides. Time in which other threads work doesn't count.

#include "Beside.h"
#include "core/KHostSysInfoUtils.h"

#include <benchmark/benchmark.h>

#include <QDir>
#include <QEventLoop>
#include <QStorageInfo>
#include <QSysInfo>
#include <QTimeZone>

#include <ctime>

namespace {

double processorSeconds()
{
    timespec time = {};
    ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

void HostFacts(benchmark::State& state)
{
    for (auto _ : state) {
        const double start = processorSeconds();
        KHostSysInfoUtils host;
        host.setExtraDriveName(QDir::homePath());
        QEventLoop loop;
        QObject::connect(&host, &KHostSysInfoUtils::detailInfoRequired, &loop, &QEventLoop::quit);
        host.requireScreenInfo(0, true);
        host.requireDetailInfo(0, true);
        loop.exec();
        state.SetIterationTime(processorSeconds() - start);
    }
}
BENCHMARK(HostFacts)->UseManualTime()->Unit(benchmark::kMicrosecond);

void HostFactsOfQt(benchmark::State& state)
{
    for (auto _ : state) {
        const double start = processorSeconds();
        benchmark::DoNotOptimize(QSysInfo::prettyProductName());
        benchmark::DoNotOptimize(QTimeZone::systemTimeZone().displayName(QTimeZone::StandardTime));
        for (const QString& drive : {QDir::rootPath(), QDir::homePath()})
            benchmark::DoNotOptimize(QStorageInfo(drive).bytesFree());
        state.SetIterationTime(processorSeconds() - start);
    }
}
BENCHMARK(HostFactsOfQt)->UseManualTime()->Unit(benchmark::kMicrosecond);

const Beside besides[] = {
    {"All facts about the machine", "HostFacts", "what Qt knows of them", "HostFactsOfQt"},
};

} // namespace
