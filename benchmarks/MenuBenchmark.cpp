/*
 * Measures the time from popup() until the events that are pending after it have been handled, for
 * the suite's menu and for QMenu. Each iteration uses a new menu, so nothing is left from an
 * earlier opening, and the timer is paused while the menu is filled and destroyed.
 */
#include "Beside.h"
#include "support/ShippedSkin.h"
#include "ui/popups/NuvoMenu.h"

#include <benchmark/benchmark.h>

#include <QApplication>

// Opens a menu of 100 items with its shadow, compared with QMenu in the same skin.

namespace {

class QtMenu : public QMenu
{};

class ToolkitMenu : public NuvoMenu
{
public:
    ToolkitMenu()
        : NuvoMenu(nullptr, EffectDropShadow)
    {}
};

template<typename Menu>
void openMenu(benchmark::State& state)
{
    const support::ShippedSkin skin;
    constexpr int itemCount = 100;
    for (auto _ : state) {
        state.PauseTiming();
        auto menu = std::make_unique<Menu>();
        for (int index = 0; index < itemCount; ++index)
            menu->addAction(QStringLiteral("Item %1").arg(index));
        state.ResumeTiming();
        menu->popup(QPoint(100, 100));
        // popup() returns without waiting for the menu to be closed, so its pending events have to
        // be handled here to be measured.
        QCoreApplication::sendPostedEvents();
        QCoreApplication::processEvents();
        state.PauseTiming();
        menu.reset();
        // The library stops the timer itself after the last iteration, so it must be running again
        // by then.
        state.ResumeTiming();
    }
}

BENCHMARK_TEMPLATE(openMenu, ToolkitMenu)->Name("Menu/100 items open")->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(openMenu, QtMenu)->Name("Menu/QMenu, 100 items open")->Unit(benchmark::kMillisecond);

const Beside besides[] = {
    {"Open a menu of 100 entries", "Menu/100 items open", "QMenu", "Menu/QMenu, 100 items open"},
};

} // namespace
