#pragma once

#include "ImportTables.h"

// What takes the place of the functions that start programs: the same, for those that may start.
std::vector<Redirection> programStarts();
