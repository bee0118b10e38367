// How long it takes from asking for a local page until its content is painted, for the first page of a
// program and for later ones, and what memory a second view needs, beside a bare QWebEngineView.

#include "Beside.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>

#include <algorithm>
#include <vector>

namespace {

// The least time counts: everything above it is other programs' doing.
void measure(benchmark::State& state, const QString& side, bool isNext)
{
    std::vector<double> first;
    std::vector<double> next;
    std::vector<double> sizes;
    for (auto _ : state) {
        QProcess program;
        program.start(QCoreApplication::applicationDirPath() + "/page-probe", {side});
        program.waitForFinished(-1);
        const QList<QByteArray> numbers = program.readAllStandardOutput().trimmed().split(' ');
        if (numbers.size() != 3) {
            state.SkipWithError("the program ended without a page");
            return;
        }
        first.push_back(numbers[0].toDouble());
        next.push_back(numbers[1].toDouble());
        sizes.push_back(numbers[2].toDouble() / 1024);
        state.SetIterationTime((isNext ? next : first).back() / 1000);
    }
    std::sort(sizes.begin(), sizes.end());
    state.counters["first_ms"] = *std::min_element(first.begin(), first.end());
    state.counters["next_ms"] = *std::min_element(next.begin(), next.end());
    state.counters["second_view_MB"] = sizes[sizes.size() / 2];
}

void PageUntilPainted(benchmark::State& state, const QString& side)
{
    measure(state, side, false);
}

void NextPageUntilPainted(benchmark::State& state, const QString& side)
{
    measure(state, side, true);
}

} // namespace

BENCHMARK_CAPTURE(PageUntilPainted, ofTheSuite, QString("suite"))
    ->Iterations(7)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PageUntilPainted, inAContainer, QString("container"))
    ->Iterations(7)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PageUntilPainted, inADialog, QString("dialog"))
    ->Iterations(7)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PageUntilPainted, bareView, QString("plain"))
    ->Iterations(7)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(NextPageUntilPainted, fromThePool, QString("pool"))
    ->Iterations(7)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(NextPageUntilPainted, bareView, QString("plain"))
    ->Iterations(7)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

static const Beside besides[] = {
    {"A page in a view until it is painted", "PageUntilPainted/ofTheSuite", "QWebEngineView",
     "PageUntilPainted/bareView"},
    {"A page in a container until it is painted", "PageUntilPainted/inAContainer", "QWebEngineView",
     "PageUntilPainted/bareView"},
    {"A page in a web dialog until it is painted", "PageUntilPainted/inADialog", "QWebEngineView",
     "PageUntilPainted/bareView"},
    {"A page that a window had before, from the pool", "NextPageUntilPainted/fromThePool", "QWebEngineView",
     "NextPageUntilPainted/bareView"},
};
