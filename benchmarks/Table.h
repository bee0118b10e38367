#pragma once

#include <benchmark/benchmark.h>

#include <map>

// Prints the benchmarks as one table: the work, this library's time, the other's, and how many times the
// other's ours is.
class Table : public benchmark::BenchmarkReporter
{
public:
    bool ReportContext(const Context& context) override;
    void ReportRuns(const std::vector<Run>& runs) override;

private:
    std::map<std::string, double> m_figures; // by the benchmark's name and arguments
};
