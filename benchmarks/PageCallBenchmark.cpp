// Measures a page's call to a native function and its response, compared with QWebChannel: a call for which
// the script waits, one with a later response, and a thousand calls together.

#include "Beside.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>

namespace {

void PageCall(benchmark::State& state, const QString& side)
{
    const char* const names[] = {"synchronous_us", "asynchronous_us", "pipelined_us"};
    for (auto _ : state) {
        QProcess program;
        program.start(QCoreApplication::applicationDirPath() + "/page-call-probe", {side});
        program.waitForFinished(-1);
        const QList<QByteArray> times = program.readAllStandardOutput().trimmed().split(' ');
        if (times.size() != 3) {
            state.SkipWithError("the program ended without an answer");
            return;
        }
        for (int i = 0; i < 3; ++i) {
            benchmark::Counter& least = state.counters[names[i]];
            const double time = times[i].toDouble();
            least = least > 0 ? std::min<double>(least, time) : time;
        }
        state.SetIterationTime(times[0].toDouble() / 1e6);
    }
}

} // namespace

BENCHMARK_CAPTURE(PageCall, ofTheSuite, QString("suite"))
    ->Iterations(3)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PageCall, overAChannel, QString("channel"))
    ->Iterations(3)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);

static const Beside besides[] = {
    {"A page calls the program", "PageCall/ofTheSuite", "QWebChannel", "PageCall/overAChannel"},
};
