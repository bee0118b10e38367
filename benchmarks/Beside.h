#pragma once

// A line of the table that "make bench" prints: what is done, the benchmark that does it with this library,
// and the one that does it with what a user would pick instead. A file that has both declares it beside them:
//   const Beside scrolling("Scroll a tree", "scroll<NuvoTreeWidget>", "QTreeWidget", "scroll<QTreeWidget>");
// Both are run with the same arguments. Benchmarks that no line names are listed without a peer.
class Beside
{
public:
    Beside(const char* work, const char* ours, const char* peer, const char* peers);
};
