/*
 * Throws a list of 10,000 rows with a simulated finger and reports the frames per second and the
 * processor time per frame for the half second after the swipe. The function that installs the
 * gesture is a template argument, so both scrollers go through the same steps. In each round the
 * list returns to its top, is swiped upwards by 400 pixels, counts its own paint events while an
 * event loop runs, and is tapped at the end.
 */
#include "Beside.h"
#include "support/ShippedSkin.h"
#include "support/TouchScreen.h"
#include "ui/gestures/KScrollAreaScroller.h"

#include <benchmark/benchmark.h>

#include <QApplication>
#include <QElapsedTimer>
#include <QListWidget>
#include <QScrollBar>
#include <QScroller>
#include <QTimer>

#include <ctime>

// Scrolls a list of 10,000 rows with a finger until it comes to rest, compared with QScroller. Measures the
// processor time of each painted frame.

namespace {

class List : public QListWidget
{
public:
    int frames = 0;

protected:
    void paintEvent(QPaintEvent* event) override
    {
        ++frames;
        QListWidget::paintEvent(event);
    }
};

// Counts only the time in which this thread works, so waiting in the event loop adds nothing.
double processorTime()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec + time.tv_nsec * 1e-9;
}

void grabWithToolkit(QListWidget& list)
{
    KScrollAreaScroller::grabGesture(&list);
}

void grabWithQt(QListWidget& list)
{
    // By default, the list would scroll by whole rows and couldn't follow the finger smoothly.
    list.setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
    QScroller::grabGesture(list.viewport(), QScroller::TouchGesture);
}

template<void (*grab)(QListWidget&)>
void throwList(benchmark::State& state)
{
    const support::ShippedSkin skin;
    support::TouchScreen screen;
    List list;
    for (int row = 0; row < 10000; ++row)
        list.addItem(QStringLiteral("Paragraph %1").arg(row));
    grab(list);
    list.resize(400, 600);
    list.show();
    QCoreApplication::processEvents();

    int frames = 0;
    double work = 0;
    double time = 0;
    for (auto _ : state) {
        list.verticalScrollBar()->setValue(0);
        QCoreApplication::processEvents();
        screen.swipe(list.viewport(), {200, 500}, {200, 100});
        // Set back after the swipe, so paint events during the drag don't count.
        list.frames = 0;
        const double start = processorTime();
        QElapsedTimer timer;
        timer.start();
        // Measures only the fast part, because the two slow down differently.
        QEventLoop loop;
        QTimer::singleShot(500, &loop, &QEventLoop::quit);
        loop.exec();
        work += processorTime() - start;
        time += timer.nsecsElapsed() * 1e-9;
        frames += list.frames;
        screen.tap(list.viewport(), {200, 300});
    }
    // With 120 frames in 2 s and 0.24 s of work, this gives 60 frames/s and, below, 2000 us/frame.
    state.counters["frames/s"] = frames / time;
    state.counters["us/frame"] = work / frames * 1e6;
}

BENCHMARK_TEMPLATE(throwList, grabWithToolkit)->Name("Gestures/thrown list")->Iterations(4)->UseRealTime();
BENCHMARK_TEMPLATE(throwList, grabWithQt)
    ->Name("Gestures/thrown list, QScroller")
    ->Iterations(4)
    ->UseRealTime();

const Beside besides[] = {
    {"A list thrown by a finger", "Gestures/thrown list", "QScroller", "Gestures/thrown list, QScroller"},
};

} // namespace
