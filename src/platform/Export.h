#pragma once

#include <QtCore/qglobal.h>

// Exports a class, function or value that programs may use. Headers that contain this macro are installed,
// with the headers that they include.
#if defined(CORVANE_LIBRARY)
#define CORVANE_EXPORT Q_DECL_EXPORT
#else
#define CORVANE_EXPORT Q_DECL_IMPORT
#endif

// Distinguishes an exported class from one of the same name in the libraries that a desktop loads into Qt
// programs. Without it, the loader would join the two, and the desktop's code would call our class. It is
// part of each declaration of the class, so include the class's header instead of declaring the class.
#if defined(Q_MOC_RUN)
#define CORVANE_OWN_NAME
#else
#define CORVANE_OWN_NAME __attribute__((abi_tag("corvane")))
#endif

// Exports a name that only this project's tests, benchmarks and fuzzers use from outside the library. A
// header that contains only this macro isn't installed, unless an installed header includes it.
#define CORVANE_TEST_EXPORT CORVANE_EXPORT

// Exports a name that only the other libraries of this project use. A header that contains only this macro isn't
// installed, unless an installed header includes it.
#define CORVANE_PART_EXPORT CORVANE_EXPORT
