#pragma once

#include <QString>

// Returns whether the signed list "md5.ini" beside a library contains the library's name with its current
// digest. The list vouches for libraries without a signature of their own; "sign libraries" writes it.
bool isInLibraryList(const QString& libraryPath);
