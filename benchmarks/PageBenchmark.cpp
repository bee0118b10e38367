// Measures the time until a local page is painted, for the first page of a program and for later ones, and
// the memory of a second view, compared with QWebEngineView.

#include "Beside.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>

#include <algorithm>
#include <vector>

namespace {

// Runs the probe and returns the numbers that it prints. The first one is the time.
QList<QByteArray> probe(benchmark::State& state, const QStringList& arguments)
{
    // Each call starts a new process, so no engine is left running from an earlier page. The probe
    // must be in the same folder as this program, and there is no limit to the wait.
    QProcess program;
    program.start(QCoreApplication::applicationDirPath() + "/page-probe", arguments);
    program.waitForFinished(-1);
    // Splitting an empty output still gives one empty item, so the first item can be read even if
    // the probe has printed nothing.
    const QList<QByteArray> numbers = program.readAllStandardOutput().trimmed().split(' ');
    // Converts milliseconds to the seconds that the library expects: 250 becomes 0.25. An empty
    // text counts as 0 and is reported as an error below.
    state.SetIterationTime(numbers[0].toDouble() / 1000);
    if (numbers[0].isEmpty())
        state.SkipWithError("the program ended without a page");
    return numbers;
}

void PageUntilPainted(benchmark::State& state, const QString& side)
{
    for (auto _ : state)
        probe(state, {side});
}

// With "next", the probe's second number is used too. If it is missing, value(1) gives an empty
// text, which counts as 0 instead of reading past the end.
void NextPageUntilPainted(benchmark::State& state, const QString& side)
{
    std::vector<double> sizes;
    for (auto _ : state)
        sizes.push_back(probe(state, {side, "next"}).value(1).toDouble() / 1024);
    std::sort(sizes.begin(), sizes.end());
    // The median, which a single unusual run hardly changes. Of 7 sorted sizes, it is the one at
    // index 3.
    state.counters["second_view_MB"] = sizes[sizes.size() / 2];
}

} // namespace

// The number of runs is fixed, so the library doesn't start further processes to find a suitable
// one.
BENCHMARK_CAPTURE(PageUntilPainted, ofTheSuite, QString("suite"))
    ->Iterations(31)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PageUntilPainted, inAContainer, QString("container"))
    ->Iterations(31)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PageUntilPainted, inADialog, QString("dialog"))
    ->Iterations(31)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PageUntilPainted, bareView, QString("plain"))
    ->Iterations(31)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
// Uses fewer runs than the benchmarks above, but still an odd number, so the median is a size that
// was really measured.
BENCHMARK_CAPTURE(NextPageUntilPainted, inADialog, QString("dialog"))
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

// The name of a captured benchmark is its function and its case joined by a slash. The bare view
// is the counterpart in several rows.
static const Beside besides[] = {
    {"A page in a view until it is painted", "PageUntilPainted/ofTheSuite", "QWebEngineView",
     "PageUntilPainted/bareView"},
    {"A page in a container until it is painted", "PageUntilPainted/inAContainer", "QWebEngineView",
     "PageUntilPainted/bareView"},
    {"A page in a web dialog until it is painted", "PageUntilPainted/inADialog", "QWebEngineView",
     "PageUntilPainted/bareView"},
    {"The next page in a web dialog", "NextPageUntilPainted/inADialog", "QWebEngineView",
     "NextPageUntilPainted/bareView"},
    {"A page that a window had before, from the pool", "NextPageUntilPainted/fromThePool", "QWebEngineView",
     "NextPageUntilPainted/bareView"},
};
