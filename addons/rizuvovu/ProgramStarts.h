#pragma once

#include "ImportTables.h"

// Returns replacements for the functions that start programs. They start only programs that are allowed.
std::vector<Redirection> programStarts();
