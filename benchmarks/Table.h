#pragma once

#include <benchmark/benchmark.h>

#include <map>

// Prints the benchmarks as one table: the work, this library's time, the alternative's time, and their ratio.
class Table : public benchmark::BenchmarkReporter
{
public:
    bool ReportContext(const Context& context) override;
    void ReportRuns(const std::vector<Run>& runs) override;

private:
    std::map<std::string, double> m_figures; // keyed by the benchmark's name and arguments
};
