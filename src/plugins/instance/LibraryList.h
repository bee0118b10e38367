#pragma once

#include <QString>

// Whether the signed list "md5.ini" beside a library names the library with the digest that it has. The list
// is how libraries are vouched for that have no signature in them; "sign libraries" writes it.
bool isInLibraryList(const QString& libraryPath);
