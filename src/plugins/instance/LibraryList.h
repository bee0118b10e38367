#pragma once

#include "platform/Export.h"

#include <QString>

// Whether the signed list "md5.ini" beside a library names the library with the digest that it has. The list
// is how libraries are vouched for that have no signature in them; "sign libraries" writes it.
CORVANE_EXPORT bool isInLibraryList(const QString& libraryPath);
