/*
 * Measures how much processor time waiting animations need while nothing else happens. Each
 * benchmark passes a function that creates one kind of indicator; a hundred of them are shown in a
 * grid while the event loop runs for a fixed time. The duration of a round therefore says nothing,
 * and the result is the "core" counter.
 */
#include "Beside.h"
#include "ui/controls/NuvoProgressBar.h"
#include "ui/controls/NuvoProgressRing.h"

#include "support/ShippedSkin.h"

#include <benchmark/benchmark.h>

#include <QElapsedTimer>
#include <QEventLoop>
#include <QGridLayout>
#include <QProgressBar>
#include <QStyleFactory>
#include <QTimer>

#include <ctime>

// Shows a hundred animated indicators, compared with QProgressBar in the Fusion style. "core" is the share of
// one processor core that they use.

namespace {

QWidget* busyFusionBar()
{
    // A widget doesn't own the style set on it, so all bars share one that is never deleted.
    static QStyle* const fusion = QStyleFactory::create("Fusion");
    auto* bar = new QProgressBar;
    bar->setStyle(fusion);
    // A range from 0 to 0 makes QProgressBar show its busy animation.
    bar->setRange(0, 0);
    return bar;
}

QWidget* waitingBar()
{
    auto* bar = new NuvoProgressBar;
    bar->setWaitingAnimation(NuvoProgressBar::WA_LinearRoaming);
    bar->setWaitingTailStyle(true);
    return bar;
}

QWidget* waitingRing()
{
    auto* ring = new NuvoProgressRing(nullptr, true);
    ring->setWaitingTailStyle(true);
    return ring;
}

QWidget* spinner()
{
    auto* ring = static_cast<NuvoProgressRing*>(waitingRing());
    ring->setRadius(8);
    ring->setBorderWidth(2);
    return ring;
}

} // namespace

static void HundredWaitingIndicators(benchmark::State& state, QWidget* (*create)())
{
    // Declared before the window, so the skin is still there when the indicators are destroyed.
    const support::ShippedSkin skin;
    QWidget window;
    auto* layout = new QGridLayout(&window);
    // Index 37 goes to row 3, column 7. The layout makes the window the parent, which deletes the
    // indicators.
    for (int index = 0; index < 100; ++index)
        layout->addWidget(create(), index / 10, index % 10);
    window.resize(1100, 760);
    window.show();
    // Handles the events of showing the window before the clocks start.
    QCoreApplication::processEvents();

    const std::clock_t start = std::clock();
    QElapsedTimer elapsed;
    elapsed.start();
    for (auto _ : state) {
        QEventLoop loop;
        QTimer::singleShot(100, &loop, &QEventLoop::quit);
        loop.exec();
    }
    // clock() counts the processor time of all threads of the process. For example, 0.5 s of it
    // during 2 s, which is about what 20 rounds of 100 ms take, gives 0.25. Several busy threads
    // can bring it above 1.
    state.counters["core"] = double(std::clock() - start) / CLOCKS_PER_SEC / (elapsed.elapsed() / 1000.0);
}
BENCHMARK_CAPTURE(HundredWaitingIndicators, FusionBars, busyFusionBar)->Iterations(20)->UseRealTime();
BENCHMARK_CAPTURE(HundredWaitingIndicators, Bars, waitingBar)->Iterations(20)->UseRealTime();
BENCHMARK_CAPTURE(HundredWaitingIndicators, Rings, waitingRing)->Iterations(20)->UseRealTime();
BENCHMARK_CAPTURE(HundredWaitingIndicators, SmallRings, spinner)->Iterations(20)->UseRealTime();

static const Beside besides[] = {
    {"A hundred waiting bars", "HundredWaitingIndicators/Bars", "QProgressBar in Fusion",
     "HundredWaitingIndicators/FusionBars"},
    {"A hundred waiting rings", "HundredWaitingIndicators/Rings", "QProgressBar in Fusion",
     "HundredWaitingIndicators/FusionBars"},
    {"A hundred small waiting rings", "HundredWaitingIndicators/SmallRings", "QProgressBar in Fusion",
     "HundredWaitingIndicators/FusionBars"},
};
