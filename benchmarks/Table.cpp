/*
 * Pairs the results of benchmarks and prints a row as soon as both halves are known. Beside
 * objects at namespace scope register the pairs before main(); the benchmark library then calls
 * ReportContext() once for the heading and ReportRuns() again and again with finished runs. The
 * figures stay in m_figures between those calls, because the two halves of a pair arrive in
 * different ones.
 */
#include "Table.h"

#include "Beside.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace {

// Holds only the pointers that Beside was given, so the strings must live as long as the program,
// as literals do.
struct Line
{
    const char* work;
    const char* ours;
    const char* peer;
    const char* peers;
};

// Returns the lines of the table, which are added before main() begins.
std::vector<Line>& lines()
{
    // A static inside the function is constructed on first use. The order in which the files'
    // Beside objects are constructed isn't fixed, so a global vector might not exist yet.
    static std::vector<Line> all;
    return all;
}

std::string readable(double seconds)
{
    // Sorted from large to small, and the first unit that fits is taken: 0.0025 s becomes "2.5
    // ms". The search leaves out the last entry, so times below a nanosecond also get "ns".
    constexpr std::pair<double, const char*> units[] = {{1, "s"}, {1e-3, "ms"}, {1e-6, "µs"}, {1e-9, "ns"}};
    const auto* unit = std::find_if(std::begin(units), std::end(units) - 1,
                                    [=](const auto& next) { return seconds >= next.first; });
    char text[40];
    std::snprintf(text, sizeof text, "%.3g %s", seconds / unit->first, unit->second);
    return text;
}

// Pads the text to width letters. printf() would count bytes, of which some letters have two.
std::string filled(const std::string& text, size_t width)
{
    // In UTF-8 each byte after a letter's first has the form 10xxxxxx and isn't counted: "µs" has
    // three bytes but two letters.
    const size_t letters =
        size_t(std::count_if(text.begin(), text.end(), [](char byte) { return (byte & 0xC0) != 0x80; }));
    // Text that is too long stays unpadded; the subtraction would wrap around, as size_t has no
    // negative values.
    return text + std::string(letters < width ? width - letters : 0, ' ');
}

void print(const std::string& work, const std::string& ours, const std::string& peer,
           const std::string& ratio)
{
    std::printf("%s  %s  %s  %s\n", filled(work, 44).c_str(), filled(ours, 9).c_str(),
                filled(peer, 34).c_str(), ratio.c_str());
    std::fflush(stdout);
}

// Returns whether the benchmark measures the share of a processor core and not a time.
bool isShare(const benchmark::BenchmarkReporter::Run& run)
{
    return run.counters.count("core") != 0;
}

std::string readable(const benchmark::BenchmarkReporter::Run& run, double figure)
{
    return isShare(run) ? std::to_string(int(std::lround(figure * 100))) + " %" : readable(figure);
}

double figureOf(const benchmark::BenchmarkReporter::Run& run)
{
    if (isShare(run))
        return run.counters.at("core");
    const bool isProcessorTime = run.run_name.time_type == "process_time";
    const double time = isProcessorTime ? run.GetAdjustedCPUTime() : run.GetAdjustedRealTime();
    // The time is per iteration in the benchmark's own unit, and the multiplier is the number of
    // such units in a second: 2.5 ms / 1000 = 0.0025 s. Pairs with different units thus remain
    // comparable.
    return time / benchmark::GetTimeUnitMultiplier(run.time_unit);
}

} // namespace

Beside::Beside(const char* work, const char* ours, const char* peer, const char* peers)
{
    lines().push_back({work, ours, peer, peers});
}

bool Table::ReportContext(const Context&)
{
    print("work", "ours", "the other's", "ratio");
    // The library runs no benchmarks if this returns false.
    return true;
}

void Table::ReportRuns(const std::vector<Run>& runs)
{
    for (const Run& run : runs) {
        const std::string& name = run.run_name.function_name;
        // The suffix is part of the key, as in "PostToStart<OwnPool>: 8", so only runs with equal
        // arguments and thread counts are paired.
        const std::string arguments =
            (run.run_name.args.empty() ? "" : ": " + run.run_name.args) +
            (run.threads > 1 ? ", " + std::to_string(run.threads) + " threads" : "");
        if (run.error_occurred) {
            print(name + arguments, "failed", run.error_message, "");
            continue;
        }
        // With repetitions, the mean and the like arrive under the same name and would overwrite
        // the measured figure.
        if (run.run_type == Run::RT_Aggregate)
            continue;
        m_figures[name + arguments] = figureOf(run);
        bool isNamed = false;
        for (const Line& line : lines()) {
            if (name != line.ours && name != line.peers)
                continue;
            isNamed = true;
            // Whichever half finishes last prints the row; until then nothing is printed for the
            // pair.
            const auto ours = m_figures.find(line.ours + arguments);
            const auto peers = m_figures.find(line.peers + arguments);
            if (ours == m_figures.end() || peers == m_figures.end())
                continue;
            char ratio[20];
            // Below 1 this library needs less: 2 ms against 4 ms gives 0.50.
            std::snprintf(ratio, sizeof ratio, "%.2f", ours->second / peers->second);
            print(line.work + arguments, readable(run, ours->second),
                  readable(run, peers->second) + "  " + line.peer, ratio);
        }
        // Only a benchmark that no line mentions gets a row of its own.
        if (!isNamed)
            print(name + arguments, readable(run, m_figures[name + arguments]), "", "");
    }
}
