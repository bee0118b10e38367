// Measures a call with a message to the cloud service's process and its response, compared with the same
// bytes sent through a QLocalSocket between two processes.

#include "Beside.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>

static void CloudCall(benchmark::State& state, const QString& way)
{
    for (auto _ : state) {
        QProcess program;
        program.start(QCoreApplication::applicationDirPath() + "/cloud-call-probe", {way});
        program.waitForFinished(-1);
        const double microseconds = program.readAllStandardOutput().toDouble();
        if (microseconds <= 0) {
            state.SkipWithError("the program ended without an answer");
            return;
        }
        state.SetIterationTime(microseconds / 1e6);
    }
}
BENCHMARK_CAPTURE(CloudCall, toTheService, QString("service"))
    ->Iterations(5)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(CloudCall, overASocket, QString("socket"))
    ->Iterations(5)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);

static const Beside besides[] = {
    {"Call the cloud service", "CloudCall/toTheService", "QLocalSocket", "CloudCall/overASocket"},
};
