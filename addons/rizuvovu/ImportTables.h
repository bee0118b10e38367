#pragma once

#include <vector>

// Where the libraries of this process, and the program itself, look up functions of others.
struct Redirection
{
    const char* name;
    void* replacement;
};

// Has all of them call the replacements, also those that are loaded later. This library alone still calls the
// functions themselves. Once a process.
void redirectImports(const std::vector<Redirection>& redirections);
// Whether they still do.
bool areImportsRedirected();
