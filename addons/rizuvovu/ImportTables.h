#pragma once

#include <vector>

// Replaces a function for all libraries of this process and the program itself.
struct Redirection
{
    const char* name;
    void* replacement;
};

// Installs the redirections, including those for libraries that are loaded later. Only this library still
// calls the original functions. Call once per process.
void redirectImports(const std::vector<Redirection>& redirections);
// Returns whether all redirections are still in place.
bool areImportsRedirected();
