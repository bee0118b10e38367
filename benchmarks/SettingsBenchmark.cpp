// Reads and writes one of a thousand settings, compared with QSettings, and measures a performance span while
// nothing records it.

#include "Beside.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"

#include <benchmark/benchmark.h>

#include <QSettings>

namespace {

constexpr int OtherKeys = 1000;

template<typename Settings>
void fill(Settings& settings)
{
    for (int i = 0; i < OtherKeys; ++i)
        settings.setValue(QString("group%1/key%2").arg(i / 20).arg(i), i);
}

void SettingsRead(benchmark::State& state)
{
    krt::KCommonSettings settings;
    fill(settings);
    for (auto _ : state)
        benchmark::DoNotOptimize(settings.value("group7/key140").toInt());
}
BENCHMARK(SettingsRead);

void QSettingsRead(benchmark::State& state)
{
    QSettings settings("Halvane", "Peer");
    fill(settings);
    for (auto _ : state)
        benchmark::DoNotOptimize(settings.value("group7/key140").toInt());
}
BENCHMARK(QSettingsRead);

// Reads one setting with a temporary object, as most callers do. Neither the user nor the computer has a
// value.
void SettingsAskedOnce(benchmark::State& state)
{
    krt::KCommonSettings settings;
    fill(settings);
    for (auto _ : state)
        benchmark::DoNotOptimize(krt::KCommonSettings().value("neverHeardOf", 7).toInt());
}
BENCHMARK(SettingsAskedOnce);

void Language(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(krt::i18n::uiLanguage(true));
}
BENCHMARK(Language);

void ProductSwitch(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(krt::kcmc::support("EntryControlEnable"));
}
BENCHMARK(ProductSwitch);

// Reads a product value that the user can override.
void FunctionSwitch(benchmark::State& state)
{
    const krt::product::KRTRegInfo place;
    for (auto _ : state)
        benchmark::DoNotOptimize(krt::product::getFuncSwitchState("EntryControlEnable", false, place));
}
BENCHMARK(FunctionSwitch);

// The setting is in the file when the call returns. QSettings must be told to write.
void SettingsWrite(benchmark::State& state)
{
    krt::KCommonSettings settings;
    fill(settings);
    int value = 0;
    for (auto _ : state)
        settings.setValue("group7/key140", ++value);
}
BENCHMARK(SettingsWrite);

void QSettingsWrite(benchmark::State& state)
{
    QSettings settings("Halvane", "Peer");
    fill(settings);
    int value = 0;
    for (auto _ : state) {
        settings.setValue("group7/key140", ++value);
        settings.sync();
    }
}
BENCHMARK(QSettingsWrite);

void PerfSpanOff(benchmark::State& state)
{
    for (auto _ : state) {
        const krt::PerfStepSpan span("step");
        benchmark::ClobberMemory();
    }
}
BENCHMARK(PerfSpanOff);

const Beside besides[] = {
    {"Read a setting", "SettingsRead", "QSettings", "QSettingsRead"},
    {"Ask for a setting once", "SettingsAskedOnce", "QSettings", "QSettingsRead"},
    {"Write a setting", "SettingsWrite", "QSettings", "QSettingsWrite"},
};

} // namespace
