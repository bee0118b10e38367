/*
 * Runs two templates with each box class, so both classes go through identical steps. The first
 * times everything from adding the items to the shown popup, but not construction and destruction.
 * The second keeps one box, changes its items in each pass so that completion starts anew, and
 * types by key events.
 */
#include "Beside.h"
#include "support/ShippedSkin.h"
#include "ui/editors/NuvoComboBox.h"

#include <benchmark/benchmark.h>

#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>

// Fills and opens a combo box with 10,000 items and completes typed text, compared with QComboBox in the same
// skin.

namespace {

constexpr int itemCount = 10000;

QStringList items()
{
    QStringList texts;
    // Each text begins with its number, so "9987" is the beginning of exactly one of them.
    for (int number = 0; number < itemCount; ++number)
        texts << QStringLiteral("%1 is a number with a name").arg(number);
    return texts;
}

// Showing only queues part of the work. Handling the events here brings layout and painting into
// the measured time.
void processEvents()
{
    QCoreApplication::sendPostedEvents();
    QCoreApplication::processEvents();
}

template<typename Box>
void open(benchmark::State& state)
{
    // Declared before the box, so it is destroyed after it.
    const support::ShippedSkin skin;
    const QStringList texts = items();
    for (auto _ : state) {
        state.PauseTiming();
        auto box = std::make_unique<Box>();
        state.ResumeTiming();
        box->addItems(texts);
        box->show();
        box->showPopup();
        processEvents();
        // Closing and destroying aren't timed, but the clock must run again before the pass ends.
        state.PauseTiming();
        box->hidePopup();
        box.reset();
        state.ResumeTiming();
    }
}

template<typename Box>
void complete(benchmark::State& state)
{
    const support::ShippedSkin skin;
    Box box;
    box.setEditable(true);
    box.addItems(items());
    box.show();
    box.activateWindow();
    box.setFocus();
    processEvents();
    for (auto _ : state) {
        // The completer remembers its results until the items change.
        box.removeItem(box.count() - 1);
        // The count stays at 10,000: the first pass removes the entry 9999, later ones remove the
        // "one more" of the pass before. The entry to be found is never touched.
        box.addItem(QStringLiteral("one more"));
        box.clearEditText();
        for (const char letter : {'9', '9', '8', '7'}) {
            // The key code is 0, so the text alone says what is typed.
            QKeyEvent key(QEvent::KeyPress, 0, Qt::NoModifier, QString(QLatin1Char(letter)));
            QApplication::sendEvent(&box, &key);
        }
        processEvents();
        // The typed digits alone would not contain " is", so this fails unless the completion has
        // really filled in the rest.
        if (!box.currentText().startsWith(QLatin1String("9987 is")))
            state.SkipWithError("nothing was completed");
    }
}

BENCHMARK_TEMPLATE(open, NuvoComboBox)->Name("ComboBox/10000 items open")->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(open, QComboBox)
    ->Name("ComboBox/QComboBox, 10000 items open")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(complete, NuvoComboBox)
    ->Name("ComboBox/10000 items, complete a text")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(complete, QComboBox)
    ->Name("ComboBox/QComboBox, 10000 items, complete a text")
    ->Unit(benchmark::kMillisecond);

const Beside besides[] = {
    {"Open a combo box of 10,000 entries", "ComboBox/10000 items open", "QComboBox",
     "ComboBox/QComboBox, 10000 items open"},
    {"Complete a text in it", "ComboBox/10000 items, complete a text", "QComboBox",
     "ComboBox/QComboBox, 10000 items, complete a text"},
};

} // namespace
