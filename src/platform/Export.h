#pragma once

#include <QtCore/qglobal.h>

// Exports a class, function or value that programs may use. Headers that contain this macro are installed,
// with the headers that they include.
#if defined(CORVANE_LIBRARY)
#define CORVANE_EXPORT Q_DECL_EXPORT
#else
#define CORVANE_EXPORT Q_DECL_IMPORT
#endif

// Exports a name that only this project's tests, benchmarks and fuzzers use from outside the library. A
// header that contains only this macro isn't installed, unless an installed header includes it.
#define CORVANE_TEST_EXPORT CORVANE_EXPORT

// Exports a name that only the other libraries of this project use. A header that contains only this macro isn't
// installed, unless an installed header includes it.
#define CORVANE_PART_EXPORT CORVANE_EXPORT
