#pragma once

#include <QtCore/qglobal.h>

// Marks what programs may use of the library, also plain data and interfaces; everything else stays inside
// it. Headers that say it are installed, with those that they include.
#if defined(CORVANE_LIBRARY)
#define CORVANE_EXPORT Q_DECL_EXPORT
#else
#define CORVANE_EXPORT Q_DECL_IMPORT
#endif

// Marks what only this tree's tests, benchmarks and fuzzers use from outside the library. A header that
// says nothing else isn't installed, unless an installed header includes it.
#define CORVANE_TEST_EXPORT CORVANE_EXPORT
