#pragma once

#include <QtCore/qglobal.h>

// Marks what programs may use of the library; everything else stays inside it.
#if defined(CORVANE_LIBRARY)
#define CORVANE_EXPORT Q_DECL_EXPORT
#else
#define CORVANE_EXPORT Q_DECL_IMPORT
#endif
