#pragma once

#include <QtCore/qglobal.h>

// Marks what programs may use of the library, also plain data and interfaces; everything else stays inside
// it. Headers that say it are installed, with those that they include.
#if defined(CORVANE_LIBRARY)
#define CORVANE_EXPORT Q_DECL_EXPORT
#else
#define CORVANE_EXPORT Q_DECL_IMPORT
#endif
