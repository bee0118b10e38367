#pragma once

// One line of the table that "make bench" prints: the name of the work, the benchmark that does it with this
// library, the name of the alternative, and the benchmark that uses it. Declare it in the file that contains
// both benchmarks:
//     const Beside scrolling("Scroll a tree", "scroll<NuvoTreeWidget>", "QTreeWidget",
//     "scroll<QTreeWidget>");
// Both benchmarks are run with the same arguments. Benchmarks without such a line are listed without an
// alternative.
class Beside
{
public:
    Beside(const char* work, const char* ours, const char* peer, const char* peers);
};
